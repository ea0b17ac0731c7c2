// The layout of nodes. Their sizes are measured from the leaves to the root, and their positions are set from the root
// to the leaves. Both steps skip unchanged nodes.
#include <cmath>

#include "engine/view/node.h"

namespace Quenvel {

namespace {

struct WrappedRows {
    float width;
    Vec gap;
    Vec next = {};
    float rowHeight = 0;

    // Returns the element's corner.
    Vec Add(Vec size) {
        if (next.x > 0 && next.x + size.x > width) {
            next = {0, next.y + rowHeight + gap.y};
            rowHeight = 0;
        }
        rowHeight = std::max(rowHeight, size.y);
        return {std::exchange(next.x, next.x + size.x + gap.x), next.y};
    }
};

}  // namespace

Vec Node::Measure(Vec space, Vec fixed) {
    for (unsigned i = 0; i < measuredCount; ++i)
        if (measured[i].space == space && measured[i].fixed == fixed) return measured[i].size;

    const auto given = [](const Length& length, float available, float decided, float min, float max) {
        if (decided >= 0) return decided;
        if (length.kind == Length::Fit || (length.kind == Length::Fill && available < 0)) return Free;
        const float wanted = length.kind == Length::Units ? length.units
                             : length.units > 0           ? available * length.units
                                                          : available;
        return std::clamp(wanted, min, std::max(min, max));
    };
    Vec known{given(rules.w, space.x, fixed.x, rules.min.x, rules.max.x),
              given(rules.h, space.y, fixed.y, rules.min.y, rules.max.y)};
    if (rules.ratio > 0 && known.x >= 0 && known.y < 0) known.y = known.x * rules.ratio;
    if (rules.ratio > 0 && known.y >= 0 && known.x < 0) known.x = known.y / rules.ratio;

    Vec result = known;
    if (known.x < 0 || known.y < 0) {
        const Vec content = MeasureContent(known, {std::min(space.x, rules.max.x), space.y});
        if (known.x < 0) result.x = std::clamp(content.x, rules.min.x, std::max(rules.min.x, rules.max.x));
        if (known.y < 0) result.y = std::clamp(content.y, rules.min.y, std::max(rules.min.y, rules.max.y));
    }
    measured[measuredNext] = {space, fixed, result};
    measuredNext = static_cast<unsigned char>((measuredNext + 1) % measured.size());
    measuredCount = static_cast<unsigned char>(std::min<std::size_t>(measuredCount + 1u, measured.size()));
    return result;
}

Vec Node::MeasureContent(Vec given, Vec space) {
    Sizes sizes;
    return FlowChildren(given, space, sizes);
}

Vec Node::FlowChildren(Vec given, Vec space, Sizes& sizes) const {
    const Vec padding{rules.left + rules.right, rules.top + rules.bottom + look.edgeHeight};
    const Vec inner{std::max(0.f, (given.x >= 0 ? given.x : space.x) - padding.x),
                    given.y >= 0 ? std::max(0.f, given.y - padding.y) : Free};
    sizes.assign(nodes.size(), Vec{});
    int count = 0;
    for (const Node* const node : nodes) count += node->IsInFlow();
    const float gaps = static_cast<float>(std::max(0, count - 1));
    Vec used;
    switch (rules.flow) {
        case Flow::Row: used = FlowRow(inner, rules.gap * gaps, sizes); break;
        case Flow::Column: used = FlowColumn(inner, rules.gap * gaps, sizes); break;
        case Flow::Grid: used = FlowGrid(inner, sizes); break;
        case Flow::Wrap: used = FlowWrap(inner, sizes); break;
        case Flow::Stack: used = FlowStack(inner, sizes); break;
    }
    return used + padding;
}

Vec Node::FlowRow(Vec inner, Vec gaps, Sizes& sizes) const {
    const bool endless = IsEndless(Flow::Row);
    float used = gaps.x;
    float shares = 0;
    for (std::size_t i = 0; i < nodes.size(); ++i) {
        if (!nodes[i]->IsInFlow()) continue;
        if (nodes[i]->rules.grow > 0 && !endless) {
            shares += nodes[i]->rules.grow;
        } else {
            sizes[i] = nodes[i]->Measure({endless ? inner.x : std::max(0.f, inner.x - used), inner.y}, {Free, Free});
            used += sizes[i].x;
        }
    }
    const float rest = std::max(0.f, inner.x - used);
    float highest = 0;
    for (std::size_t i = 0; i < nodes.size(); ++i) {
        if (!nodes[i]->IsInFlow()) continue;
        if (nodes[i]->rules.grow > 0 && !endless) {
            sizes[i] = nodes[i]->Measure({rest, inner.y}, {rest * nodes[i]->rules.grow / shares, Free});
            used += sizes[i].x;
        }
        highest = std::max(highest, sizes[i].y);
    }
    const float height =
        inner.y >= 0 ? inner.y : std::max(highest, rules.min.y - rules.top - rules.bottom - look.edgeHeight);
    for (std::size_t i = 0; i < nodes.size(); ++i)
        if (nodes[i]->IsInFlow() && nodes[i]->rules.h.kind == Length::Fill) sizes[i].y = height;
    return {used, height};
}

Vec Node::FlowColumn(Vec inner, Vec gaps, Sizes& sizes) const {
    const bool mayGrow = inner.y >= 0 && !IsEndless(Flow::Column);
    float used = gaps.y;
    float shares = 0;
    float widest = 0;
    for (std::size_t i = 0; i < nodes.size(); ++i) {
        if (!nodes[i]->IsInFlow()) continue;
        if (nodes[i]->rules.grow > 0 && mayGrow) {
            shares += nodes[i]->rules.grow;
        } else {
            sizes[i] = nodes[i]->Measure(inner, {Free, Free});
            used += sizes[i].y;
        }
    }
    const float rest = std::max(0.f, inner.y - used);
    for (std::size_t i = 0; i < nodes.size(); ++i) {
        if (!nodes[i]->IsInFlow()) continue;
        if (nodes[i]->rules.grow > 0 && mayGrow) {
            sizes[i] = nodes[i]->Measure(inner, {Free, rest * nodes[i]->rules.grow / shares});
            used += sizes[i].y;
        }
        widest = std::max(widest, sizes[i].x);
    }
    return {widest, used};
}

Vec Node::FlowGrid(Vec inner, Sizes& sizes) const {
    const int columns = std::max(1, rules.columns);
    const float cell =
        std::max(0.f, (inner.x - rules.gap.x * static_cast<float>(columns - 1)) / static_cast<float>(columns));
    float height = 0;
    float rowHeight = 0;
    int cellIndex = 0;
    std::size_t rowStart = 0;
    const auto endRow = [&](std::size_t end) {
        for (std::size_t i = rowStart; i < end; ++i)
            if (nodes[i]->IsInFlow() && nodes[i]->rules.h.kind == Length::Fill) sizes[i].y = rowHeight;
        height += rowHeight;
        rowHeight = 0;
        rowStart = end;
    };
    for (std::size_t i = 0; i < nodes.size(); ++i) {
        if (!nodes[i]->IsInFlow()) continue;
        if (cellIndex > 0 && cellIndex % columns == 0) {
            endRow(i);
            height += rules.gap.y;
        }
        sizes[i] = nodes[i]->Measure({cell, Free}, {Free, Free});
        rowHeight = std::max(rowHeight, sizes[i].y);
        ++cellIndex;
    }
    endRow(nodes.size());
    return {inner.x, height};
}

Vec Node::FlowWrap(Vec inner, Sizes& sizes) const {
    WrappedRows rows{inner.x, rules.gap};
    for (std::size_t i = 0; i < nodes.size(); ++i)
        if (nodes[i]->IsInFlow()) rows.Add(sizes[i] = nodes[i]->Measure({inner.x, Free}, {Free, Free}));
    return {inner.x, rows.next.y + rows.rowHeight};
}

Vec Node::FlowStack(Vec inner, Sizes& sizes) const {
    Vec largest;
    for (std::size_t i = 0; i < nodes.size(); ++i) {
        if (!nodes[i]->IsInFlow()) continue;
        sizes[i] = nodes[i]->Measure(inner, {Free, Free});
        largest.x = std::max(largest.x, sizes[i].x);
        if (nodes[i]->rules.h.kind != Length::Fill || inner.y >= 0) largest.y = std::max(largest.y, sizes[i].y);
    }
    for (std::size_t i = 0; i < nodes.size(); ++i)
        if (inner.y < 0 && nodes[i]->IsInFlow() && nodes[i]->rules.h.kind == Length::Fill) sizes[i].y = largest.y;
    return largest;
}

void Node::Arrange(Vec newSize) {
    if (!unarranged && newSize == size) return;
    size = newSize;
    unarranged = false;
    ArrangeContent();
}

void Node::ArrangeContent() {
    if (nodes.empty()) return;
    Sizes sizes;
    FlowChildren(size, size, sizes);
    PlaceChildren(sizes);
}

void Node::PlaceChildren(const Sizes& sizes) {
    const Vec inner{size.x - rules.left - rules.right, size.y - rules.top - rules.bottom - look.edgeHeight};
    const bool isRow = rules.flow == Flow::Row;
    const bool isGrid = rules.flow == Flow::Grid;
    const int columns = std::max(1, rules.columns);
    float sum = 0;
    int count = 0;
    for (std::size_t i = 0; i < nodes.size(); ++i)
        if (nodes[i]->IsInFlow()) {
            sum += isRow ? sizes[i].x : sizes[i].y;
            ++count;
        }

    float gap = isRow ? rules.gap.x : rules.gap.y;
    float at = 0;
    if (!isGrid && !IsEndless(rules.flow)) {
        const float left = (isRow ? inner.x : inner.y) - sum - gap * static_cast<float>(std::max(0, count - 1));
        if (rules.justify == Justify::Center) at = left / 2;
        if (rules.justify == Justify::End) at = left;
        if (rules.justify == Justify::Between && count > 1) gap += left / static_cast<float>(count - 1);
    }

    int cellIndex = 0;
    float rowHeight = 0;
    WrappedRows rows{inner.x, rules.gap};
    for (std::size_t i = 0; i < nodes.size(); ++i) {
        Node& node = *nodes[i];
        if (!node.IsActive()) continue;
        Vec nodeSize = sizes[i];
        Vec position;
        if (node.rules.absolute) {
            nodeSize = node.Measure(size, {Free, Free});
            position = {(size.x - nodeSize.x) * node.rules.anchor.x, (size.y - nodeSize.y) * node.rules.anchor.y};
        } else {
            switch (rules.flow) {
                case Flow::Stack:
                    position = {(inner.x - nodeSize.x) * node.rules.anchor.x,
                                (inner.y - nodeSize.y) * node.rules.anchor.y};
                    break;
                case Flow::Row:
                    position = {at, (inner.y - nodeSize.y) * rules.align};
                    at += nodeSize.x + gap;
                    break;
                case Flow::Column:
                    position = {(inner.x - nodeSize.x) * rules.align, at};
                    at += nodeSize.y + gap;
                    break;
                case Flow::Grid: {
                    if (cellIndex > 0 && cellIndex % columns == 0) {
                        at += rowHeight + gap;
                        rowHeight = 0;
                    }
                    const float cell =
                        (inner.x - rules.gap.x * static_cast<float>(columns - 1)) / static_cast<float>(columns);
                    position = {static_cast<float>(cellIndex % columns) * (cell + rules.gap.x) +
                                    (cell - nodeSize.x) * rules.align,
                                at};
                    rowHeight = std::max(rowHeight, nodeSize.y);
                    ++cellIndex;
                    break;
                }
                case Flow::Wrap: position = rows.Add(nodeSize); break;
            }
            position = position + Vec{rules.left, rules.top};
        }
        node.corner = position + node.rules.shift;
        node.Arrange(nodeSize);
    }
}

}  // namespace Quenvel
