#include "platform/sync/unsent_changes.h"

#include "engine/loop/frame_loop.h"

namespace Quenvel {

UnsentChanges::UnsentChanges(const SyncedPlayer& syncedPlayer) : player(syncedPlayer) {
    CloudTree::Get().Changed.Connect(this, &UnsentChanges::OnTreeChanged);
    FrameLoop::Get().PauseChanged.Connect(this, [this](bool) { refused.clear(); });
}

void UnsentChanges::OnTreeChanged(const CloudTree::Change& change) {
    const CloudTree::Path& path = change.path;
    if (!isTracking || player.id.empty() || path.size() < 2 || path[0] != "users" || path[1] != player.id) return;
    const CloudTree::Values before = player.ValuesIn(change.before, path), after = player.ValuesIn(change.after, path);
    for (const auto& [value, text] : before)
        if (const auto now = after.find(value); now == after.end() || now->second != text) Add(value, false);
    for (const auto& [value, text] : after)
        if (!before.contains(value)) Add(value, true);
}

void UnsentChanges::WithoutTracking(const std::function<void()>& write) {
    isTracking = false;
    write();
    isTracking = true;
}

// On disk, a change is stored as its number, negated if the value is new.
std::vector<UnsentChanges::Change> UnsentChanges::All() const {
    std::vector<Change> changes;
    for (const auto& [path, stored] : player.ReadLocal<json::object>("unsent")) {
        const std::int64_t number = TryFromJson<std::int64_t>(stored, "an unsent change").value_or(0);
        changes.push_back({path, std::abs(number), number < 0});
    }
    return changes;
}

void UnsentChanges::Add(std::string_view path, bool isNew) {
    constexpr double gatherTime = 3;  // seconds
    const CloudNode stored = player.Local("unsent").Child(path);
    const std::optional<json::value> old = stored.Read();
    const bool wasNew = old && TryFromJson<std::int64_t>(*old, "an unsent change").value_or(0) < 0;
    ++lastNumber;
    stored.Write(isNew || wasNew ? -lastNumber : lastNumber);
    sendAt = std::min(sendAt, FrameLoop::Get().RealTime() + gatherTime);
    if (const auto known = refused.find(path); known != refused.end()) refused.erase(known);
}

void UnsentChanges::Confirm(std::int64_t upTo) {
    maxBatch = unlimited;
    json::object left;
    for (const Change& change : All())
        if (change.number > upTo) left[change.path] = change.isNew ? -change.number : change.number;
    player.Local("unsent").Write(left.empty() ? json::value() : json::value(std::move(left)));
}

void UnsentChanges::ContinueAfter(std::int64_t number) {
    lastNumber = number;
    for (const Change& change : All()) lastNumber = std::max(lastNumber, change.number);
}

std::vector<UnsentChanges::Change> UnsentChanges::NextBatch(const CloudTree::Values& values) {
    constexpr std::size_t maxRequestSize = 500'000;  // bytes; larger values stay on the device
    constexpr std::size_t nameSize = 200;            // roughly; the server accepts 10'000 names in a request
    std::vector<Change> changes = All(), byAge = changes;
    std::ranges::stable_sort(byAge, {}, &Change::number);
    std::int64_t upTo = 0;
    std::size_t count = 0, bytes = 0;
    bool isComplete = true;
    for (const Change& change : byAge) {
        const auto value = values.find(change.path);
        const std::size_t size = value == values.end() ? 0 : value->second.size();
        if (size > maxRequestSize && refused.insert(change.path).second)
            spdlog::error("A value is too large for the server ({} bytes), and stays on the device", size);
        if (refused.contains(change.path)) {
            Add(change.path, change.isNew);  // a new number, which the response to this batch won't confirm
            refused.insert(change.path);
            continue;
        }
        bytes += nameSize + size;
        isComplete = count < maxBatch && (bytes <= maxRequestSize || count == 0);
        if (!isComplete) break;
        ++count;
        upTo = change.number;
    }
    sendAt = isComplete ? std::numeric_limits<double>::infinity() : FrameLoop::Get().RealTime();
    std::erase_if(changes, [&](const Change& one) { return one.number > upTo || refused.contains(one.path); });
    return changes;
}

void UnsentChanges::HandleRefusal(const std::vector<Change>& batch, std::int64_t revision) {
    // The first refusal may be due to a write of another device. A second one at the same revision rules that out.
    if (std::exchange(refusedRevision, revision) != revision) return;
    maxBatch = batch.size() > 1 ? batch.size() / 2 : unlimited;
    if (batch.size() > 1) return;
    spdlog::error("The server refuses a value, which stays on the device");
    refused.insert(batch.front().path);
}

}  // namespace Quenvel
