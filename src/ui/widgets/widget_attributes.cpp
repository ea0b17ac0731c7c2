#include "ui/widgets/widget_attributes.h"

#include "core/utils/useful_coroutines.h"
#include "engine/text/strings.h"
#include "engine/view/attributes.h"
#include "engine/view/clipboard.h"
#include "engine/view/panel.h"
#include "engine/view/scroll.h"
#include "engine/view/text.h"
#include "engine/view/toggle.h"
#include "ui/localization/localization.h"
#include "ui/motion/animations_controller.h"
#include "ui/motion/flight_target.h"
#include "ui/motion/scale_animation_preparator.h"
#include "ui/motion/small_loop.h"
#include "ui/widgets/bubbles_list.h"
#include "ui/widgets/counting_progress.h"
#include "ui/widgets/safe_area.h"
#include "ui/widgets/scroll_report.h"
#include "ui/widgets/show_hide_button.h"
#include "ui/widgets/time_filling_slider.h"
#include "ui/widgets/timer_text.h"
#include "ui/widgets/top_panel.h"
#include "ui/windows/notice.h"

namespace Quenvel {

Node* FindNearest(Node& node, std::string_view name) {
    for (Node* place = &node; place; place = place->ParentNode())
        if (Node* const found = place->FindNode(name)) return found;
    return nullptr;
}

namespace {

// --- Buttons ---------------------------------------------------------------------------------------------------------

void CopyOnTap(Node& button, const boost::json::value& element) {
    const std::string notice = Attribute::Text(button.Part()->attributes, "notice");
    button.Tapped.Connect([&button, name = Attribute::Text(element), notice] {
        const Node* const found = FindNearest(button, name);
        const Text* const text = dynamic_cast<const Text*>(found);
        if (!text) return;
        std::string plain = text->GetText();
        for (const auto& [mark, character] : {std::pair{"&lt;", "<"}, {"&gt;", ">"}, {"&amp;", "&"}})
            plain = ReplaceAll(plain, mark, character);
        CopyToClipboard(plain);
        if (Node* const message = notice.empty() ? nullptr : FindNearest(button, notice)) As<Notice>(*message)->Show();
    });
}

// --- Fitting ---------------------------------------------------------------------------------------------------------

class TextGroup : public Component {
  public:
    explicit TextGroup(const boost::json::value& groupName) : name(Attribute::Text(groupName)) {}

  private:
    void OnCreated() override {
        defaultSize = Label().Style().size;
        ConnectWhileRunning(Localization::Get().Localized, &TextGroup::AlignNextFrame);
    }
    void OnEnabled() override { AlignNextFrame(); }
    void AlignNextFrame() {
        Run(UsefulCoroutines::DoOnNextFrame([this] { Align(); }));
    }
    // Each member aligns the whole group, so the order in which they run doesn't matter.
    void Align() {
        Node* window = &Label();
        while (window->ParentNode() && window->ParentNode()->ParentNode()) window = window->ParentNode();
        float share = 1;
        const auto eachMember = [&](const std::function<void(TextGroup&)>& visit) {
            window->ForEachInChildren<TextGroup>([&](TextGroup& member) {
                if (member.name == name && member.IsRunning()) visit(member);
            });
        };
        eachMember([&share](TextGroup& member) { share = std::min(share, member.FittingShare()); });
        eachMember([share](TextGroup& member) { member.SetSize(std::floor(member.defaultSize * share)); });
    }
    float FittingShare() {
        SetSize(defaultSize);
        const Node& place = *Label().ParentNode();
        float space = place.Place().w - place.Rules().left - place.Rules().right;
        if (place.Rules().flow == Flow::Row)
            for (const Node* const other : place.Nodes())
                if (other != &Label() && other->IsActive()) space -= other->Place().w + place.Rules().gap.x;
        const float needed = Label().NaturalSize().x;
        return space > 0 && needed > space ? space / needed : 1;
    }
    void SetSize(float size) {
        if (Label().Style().size != size) Label().ChangeStyle().size = size;
    }
    Text& Label() const { return dynamic_cast<Text&>(Object()); }

    const std::string name;
    float defaultSize = 0;
};

class EdgeShades : public Component {
  public:
    explicit EdgeShades(const boost::json::value& range) : fadeOffset(std::max(0.001f, Attribute::Number(range))) {}

  private:
    void OnUpdate(double) override {
        const Scroll& scroll = dynamic_cast<const Scroll&>(Object());
        const float before = scroll.Limit() > 0 ? scroll.Offset() / scroll.Limit() : 0;
        const float after = scroll.Limit() > 0 ? 1 - before : 0;
        for (const auto& [name, share] : {std::pair{"before", before}, {"after", after}})
            if (Node* const shade = FindNearest(static_cast<Node&>(Object()), name))
                shade->SetOpacity(std::clamp(share / fadeOffset, 0.f, 1.f));
    }
    const float fadeOffset;
};

class ScrollHandle : public Component {
  public:
    explicit ScrollHandle(const boost::json::value& length) : size(Attribute::Number(length)) {}

  private:
    void OnUpdate(double) override {
        const Scroll& scroll = dynamic_cast<const Scroll&>(Object());
        Node* const handle = FindNearest(static_cast<Node&>(Object()), "handle");
        if (!handle || !handle->ParentNode()) return;
        const bool isSideways = scroll.Rules().flow == Flow::Row;
        const Rect track = handle->ParentNode()->Place();
        const float part = scroll.Limit() > 0 ? std::clamp(scroll.Offset() / scroll.Limit(), 0.f, 1.f) : 0;
        const float offset = part * ((isSideways ? track.w : track.h) - size);
        handle->ChangePose().offset = isSideways ? Vec{offset, 0} : Vec{0, offset};
        const Length& length = isSideways ? handle->Rules().w : handle->Rules().h;
        if (length.units != size) (isSideways ? handle->ChangeRules().w : handle->ChangeRules().h) = size;
    }
    const float size;
};

void HideWhileOn(Node& node, const boost::json::value& element) {
    Toggle& toggle = dynamic_cast<Toggle&>(node);
    toggle.Changed.Connect([&toggle, name = Attribute::Text(element)](bool isOn) {
        if (Node* const hidden = FindNearest(toggle, name)) hidden->SetActive(!isOn);
    });
}

// Scales a node down around its anchor until it fits into its parent. A node that fills the parent's width still does
// so afterwards. The scale is set only when the sizes change, so that motions can animate it.
class ShrinkInto : public Component {
  public:
    explicit ShrinkInto(const boost::json::value& reserved)
        : reservedHeight(reserved.is_number() ? Attribute::Number(reserved) : 0) {}

  private:
    void OnCreated() override {
        fillsWidth = Self().Rules().w.kind == Length::Fill;
        maxWidth = Self().Rules().max.x;
    }
    void OnUpdate(double) override {
        const Node* const parent = Self().ParentNode();
        if (!parent || Self().Place().h <= 0) return;
        const LayoutRules& own = Self().Rules();
        const float padding = own.absolute ? 0 : parent->Rules().top + parent->Rules().bottom;
        const Vec space{std::min(maxWidth, parent->Place().w),
                        parent->Place().h - padding - reservedHeight + own.shift.y * (own.anchor.y * 2 - 1)};
        const float height = HeightAt(space.x);
        if (height == lastHeight && space == lastSpace) return;
        lastHeight = height;
        lastSpace = space;
        float scale = std::clamp(space.y / height, 0.1f, 1.f);
        if (fillsWidth && scale < 1)  // a wider node needs fewer lines of text and so less scaling
            for (scale = 0.98f; scale > 0.5f && HeightAt(space.x / scale) * scale > space.y;) scale -= 0.02f;
        if (scale == lastScale) return;
        lastScale = scale;
        if (fillsWidth) {
            Self().ChangeRules().w = scale < 1 ? Length(space.x / scale) : Length(Length::Fill);
            Self().ChangeRules().max.x = scale < 1 ? space.x / scale : maxWidth;
        }
        Self().ChangePose().scale = {scale, scale};
        Self().ChangePose().offset.y = HeightAt(space.x / scale) * (1 - scale) * (own.anchor.y - 0.5f);
    }
    float HeightAt(float width) const {
        return fillsWidth ? Self().Measure({width, Node::Free}, {width, Node::Free}).y : Self().Place().h;
    }
    Node& Self() const { return static_cast<Node&>(Object()); }
    const float reservedHeight;
    bool fillsWidth = false;
    float maxWidth = 0;
    Vec lastSpace;
    float lastHeight = 0;
    float lastScale = 1;
};

// Keeps the content of a node clear of the covered strips, or makes the node as high as one of them.
class SafeAreaFollower : public Component {
  public:
    SafeAreaFollower(const std::string& side, bool isStrip)
        : atTop(side != "bottom"), atBottom(side != "top"), isBar(isStrip) {}

  private:
    void OnCreated() override {
        SafeArea::Get().Changed.Connect(this, &SafeAreaFollower::Follow);
        Follow();
    }
    void Follow() {
        const float newTop = atTop ? SafeArea::Get().Top() : 0;
        const float newBottom = atBottom ? SafeArea::Get().Bottom() : 0;
        const float moreAbove = newTop - std::exchange(top, newTop);
        const float moreBelow = newBottom - std::exchange(bottom, newBottom);
        LayoutRules& rules = static_cast<Node&>(Object()).ChangeRules();
        if (isBar) {
            rules.h = top + bottom;
            return;
        }
        rules.top += moreAbove;
        rules.bottom += moreBelow;
        if (rules.h.kind == Length::Units) rules.h.units += moreAbove + moreBelow;
    }
    const bool atTop;
    const bool atBottom;
    const bool isBar;
    float top = 0;
    float bottom = 0;
};

class HideOnDark : public Component {
  private:
    void OnCreated() override {
        Theme::Get().Changed.Connect(this, &HideOnDark::Follow);
        Follow();
    }
    void Follow() { Object().SetActive(!Theme::Get().IsDark()); }
};

}  // namespace

void RegisterWidgetAttributes() {
    RegisterAttribute<TimerText>("countdown");
    RegisterAttribute<TimeFillingSlider>("fillTimer");
    RegisterAttribute<CountingProgress>("counts");
    RegisterAttribute<ShowHideButton>("turnOnClick");
    RegisterAttribute<AnimationsController>("motions");
    RegisterAttribute<ScaleAnimationPreparator>("scaleOn");
    RegisterAttribute<FlightTarget>("flightTarget");
    RegisterAttribute<TextGroup>("textGroup");
    RegisterAttribute<EdgeShades>("edgeShades");
    RegisterAttribute<ScrollHandle>("handleSize");
    RegisterAttribute<ScrollReport>("reportsScroll");
    RegisterAttribute("hides", HideWhileOn);
    RegisterFlagAttribute<BubblesList>("bubbles");
    RegisterDataAttribute("hasTimer");
    RegisterFlagAttribute<TopPanel>("owned");
    RegisterFlagAttribute<Notice>("flashes");
    RegisterAttribute<ShrinkInto>("shrinkInto");
    RegisterFlagAttribute<HideOnDark>("hideOnDark");
    RegisterAttribute("safeArea", [](Node& node, const boost::json::value& side) {
        const bool isInGame = Game::Find();  // false on a stage without a game
        if (side != false && isInGame) node.Add<SafeAreaFollower>(side.is_string() ? Attribute::Text(side) : "", false);
    });
    RegisterAttribute("safeBar", [](Node& node, const boost::json::value& side) {
        node.Add<SafeAreaFollower>(Attribute::Text(side), true);
    });
    RegisterAttribute("copies", CopyOnTap);
    RegisterDataAttribute("notice");
    RegisterAttribute("loop", [](Node& node, const boost::json::value& settings) {
        if (!SmallLoop::Supports(settings)) {
            node.Add<Motion>(settings, true);
            return;
        }
        SmallLoop& loop = node.Add<SmallLoop>(settings);
        if (Attribute::Text(settings, "starts") == "code") loop.Stop();
    });
    RegisterAttribute("platform", [](Node& node, const boost::json::value& name) {
        node.SetActive(Attribute::OneOf<bool>(name, {{"android", true}, {"ios", false}}));
    });
}

}  // namespace Quenvel
