#include "platform/sync/unsent_notes.h"

#include "engine/loop/frame_loop.h"

namespace Quenvel {

UnsentNotes::UnsentNotes(const SyncedPlayer& whose) : player(whose) {
    CloudTree::Get().Changed.Connect(this, &UnsentNotes::Hear);
    FrameLoop::Get().PauseChanged.Connect(this, [this](bool) { refused.clear(); });
}

void UnsentNotes::Hear(const CloudTree::Change& change) {
    const CloudTree::Path& path = change.path;
    if (isComingIn || player.id.empty() || path.size() < 2 || path[0] != "users" || path[1] != player.id) return;
    const CloudTree::Values before = player.ValuesIn(change.before, path), after = player.ValuesIn(change.after, path);
    for (const auto& [value, text] : before)
        if (const auto now = after.find(value); now == after.end() || now->second != text) Add(value, false);
    for (const auto& [value, text] : after)
        if (!before.contains(value)) Add(value, true);
}

void UnsentNotes::WithoutNotes(const std::function<void()>& write) {
    isComingIn = true;
    write();
    isComingIn = false;
}

// On disk a note is its number, below zero when the value is new.
std::vector<UnsentNotes::Note> UnsentNotes::All() const {
    std::vector<Note> notes;
    for (const auto& [path, note] : player.Kept<json::object>("unsent")) {
        const std::int64_t number = TryFromJson<std::int64_t>(note, "a note").value_or(0);
        notes.push_back({path, std::abs(number), number < 0});
    }
    return notes;
}

void UnsentNotes::Add(std::string_view path, bool isNew) {
    constexpr double gatherFor = 3;  // seconds
    const CloudNode note = player.Own("unsent").Child(path);
    const std::optional<json::value> old = note.Read().Take();
    const bool wasNew = old && TryFromJson<std::int64_t>(*old, "a note").value_or(0) < 0;
    ++last;
    note.Write(isNew || wasNew ? -last : last);
    sendAt = std::min(sendAt, FrameLoop::Get().RealTime() + gatherFor);
    if (const auto known = refused.find(path); known != refused.end()) refused.erase(known);
}

void UnsentNotes::Confirm(std::int64_t upTo) {
    mostAtOnce = all;
    json::object left;
    for (const Note& note : All())
        if (note.number > upTo) left[note.path] = note.isNew ? -note.number : note.number;
    player.Own("unsent").Write(left.empty() ? json::value() : json::value(std::move(left)));
}

void UnsentNotes::GoOnAfter(std::int64_t sent) {
    last = sent;
    for (const Note& note : All()) last = std::max(last, note.number);
}

std::vector<UnsentNotes::Note> UnsentNotes::Choose(const CloudTree::Values& values) {
    constexpr std::size_t longest = 200'000;    // a value beyond it stays on the phone
    constexpr std::size_t mostBytes = 500'000;  // in one request
    constexpr std::size_t removal = 5'000;      // costs the server as much; it takes no more than 150 at once
    std::vector<Note> notes = All(), byAge = notes;
    std::ranges::stable_sort(byAge, {}, &Note::number);
    std::int64_t upTo = 0;
    std::size_t count = 0, bytes = 0;
    bool isAll = true;
    for (const Note& note : byAge) {
        const auto value = values.find(note.path);
        const std::size_t size = value == values.end() ? removal : value->second.size();
        if (size > longest && refused.insert(note.path).second)
            spdlog::error("A value of {} bytes stays on the phone", size);
        if (refused.contains(note.path)) {
            Add(note.path, note.isNew);  // outlasts this sending
            refused.insert(note.path);
            continue;
        }
        bytes += size;
        isAll = count < mostAtOnce && (bytes <= mostBytes || count == 0);
        if (!isAll) break;
        ++count;
        upTo = note.number;
    }
    sendAt = isAll ? std::numeric_limits<double>::infinity() : FrameLoop::Get().RealTime();
    std::erase_if(notes, [&](const Note& note) { return note.number > upTo || refused.contains(note.path); });
    return notes;
}

// Refused twice, and no other phone has written in between: it always will be. Halves lead to the value.
void UnsentNotes::Blame(const std::vector<Note>& sent, std::int64_t revision) {
    if (std::exchange(refusedAt, revision) != revision) return;
    mostAtOnce = sent.size() > 1 ? sent.size() / 2 : all;
    if (sent.size() > 1) return;
    spdlog::error("The server refuses a value, which stays on the phone");
    refused.insert(sent.front().path);
}

}  // namespace Quenvel
