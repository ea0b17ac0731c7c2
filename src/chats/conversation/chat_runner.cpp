#include "chats/conversation/chat_runner.h"

#include <algorithm>

#include "core/time/game_time_service.h"

namespace Quenvel {

namespace {

constexpr int idStep = 100;

int NextId(const ChatDialogNode& node) { return node.nextId > 0 ? node.nextId : Sum(node.id, idStep); }

bool CanBeShown(const ChatDialogNode& node) {
    using enum ChatDialogType;
    if (node.chatType == Voice || node.chatType == Date || node.chatType == Unknown) return false;
    if (node.type == ChatDialogOwner::LoveInterest || node.chatType == End || node.chatType == Default) return true;
    return node.chatType == Choice && !node.choices.empty();
}

}  // namespace

// --- The position in the script --------------------------------------------------------------------------------------

ChatRunner::Position ChatRunner::FindPosition() const {
    if (jump) return FindShownFrom(jump->chapter, jump->id);
    if (History().empty()) return FindShownFrom(1, firstId);
    const ChatMessageData& last = History().back();
    const ChatDialogNode* const node = scripts.Find(last.Chapter, last.Id);
    if (!node) return FindShownFrom(last.Chapter, Sum(last.Id, idStep));
    const ChatDialogChoiceNode* const answer = ChatScripts::FindAnswer(*node, last.ChoiceId);
    return FindShownFrom(last.Chapter, answer && answer->nextId > 0 ? answer->nextId : NextId(*node));
}

// Finds the first message from this ID on that can be shown. IDs may have gaps. Messages that can't be shown are
// skipped; the limit of steps ends a script that has a loop of such messages.
ChatRunner::Position ChatRunner::FindShownFrom(int inChapter, int id) const {
    const ChatDialogs& dialogs = scripts.Chapter(inChapter);
    Position position{inChapter};
    for (std::size_t steps = 0; steps <= dialogs.size(); ++steps) {
        const auto found = dialogs.lower_bound(id);
        if (found == dialogs.end()) break;
        position.skipped += (found->first - id + idStep - 1) / idStep;
        if (CanBeShown(found->second)) {
            position.node = &found->second;
            break;
        }
        ++position.skipped;
        id = NextId(found->second);
    }
    return position;
}

bool ChatRunner::HasEnded() const {
    const Position position = FindPosition();
    return position.IsEnd() && IsLast(position.chapter);
}

// --- The next step ---------------------------------------------------------------------------------------------------

ChatStep ChatRunner::Next() {
    Position position = FindPosition();
    while (position.IsEnd()) {
        progress = 1;
        if (IsLast(position.chapter)) {
            data.SetHasNewMessage(Id(), false);
            if (position.chapter >= scripts.character.ChaptersCount) data.SetCurrentSleep(Id(), "");
            return {};
        }
        if (const std::optional<DateTime> wakes = UpdateSleep(position.node ? position.node->duration : 0))
            return {.kind = ChatStep::Sleep, .wakes = *wakes, .wakePrice = ExtractPrice(position.node->price)};
        position = FindShownFrom(position.chapter + 1, firstId);
    }
    CountProgress(position);
    const ChatDialogNode& node = *position.node;
    const bool isPlayersTurn = node.type == ChatDialogOwner::Player;
    data.SetHasNewMessage(Id(), !isPlayersTurn);
    if (!isPlayersTurn) {
        const bool isPhoto = node.chatType == ChatDialogType::Picture;
        return {.kind = isPhoto ? ChatStep::Photo : ChatStep::Line,
                .node = &node,
                .message = Add(node, ExtractPrice(node.price), "", isPhoto ? node.resourceId : "")};
    }
    question = &node;
    ChatStep step{.kind = ChatStep::Answers, .node = &node, .answers = node.choices};
    if (node.chatType == ChatDialogType::Default) step.answers = {{.content = node.content, .emojis = node.emojis}};
    return step;
}

std::size_t ChatRunner::Answer(const ChatDialogChoiceNode& answer) {
    return Add(*question, ExtractPrice(answer.price), answer.choiceId, "");
}

std::size_t ChatRunner::Add(const ChatDialogNode& node, int price, const std::string& choiceId,
                            const std::string& resourceId) {
    jump.reset();
    data.AddMessage(Id(), node.id, chapter, price, choiceId, resourceId);
    return History().size() - 1;
}

// Saves and returns the time at which the character wakes, or nullopt if the character is awake. A sleep never lasts
// longer than the script says, even if the clock was changed. Less than a second doesn't count as a sleep.
std::optional<DateTime> ChatRunner::UpdateSleep(int minutes) {
    const DateTime now = GameTimeService::Now();
    const DateTime latest = now.PlusSeconds(60. * std::max(minutes, 0));
    const std::string& stored = data.GetChatDataById(Id()).CurrentSleep;
    const DateTime wakes = stored.empty() ? latest : std::min(latest, DateTime::Parse(stored).value_or(DateTime()));
    const bool isAsleep = wakes.SecondsSince(now) >= 1;
    data.SetCurrentSleep(Id(), (isAsleep ? wakes : DateTime()).ToText());
    data.SetHasNewMessage(Id(), !isAsleep);
    return isAsleep ? std::optional(wakes) : std::nullopt;
}

void ChatRunner::CountProgress(const Position& position) {
    if (std::exchange(chapter, position.chapter) != position.chapter) skipped = 0;
    skipped += position.skipped;
    messageId = position.node->id;
    const int messages = static_cast<int>(scripts.Chapter(chapter).size()) - skipped;
    const float number = static_cast<float>(position.node->id) / idStep;
    progress = std::clamp(number / static_cast<float>(std::max(messages, 1)), 0.f, 1.f);
}

// --- The preview -----------------------------------------------------------------------------------------------------

std::string ChatRunner::PreviewText() const {
    std::vector<const ChatMessageData*> shown;  // without messages that the scripts no longer have
    for (const ChatMessageData& message : History())
        if (scripts.Find(message.Chapter, message.Id)) shown.push_back(&message);
    if (shown.empty()) {
        const Position first = FindShownFrom(1, firstId);
        return first.node ? first.node->content : "";
    }
    const bool endsWithPhoto = !shown.back()->ResourceId.empty() && shown.size() > 1;
    const ChatMessageData& last = *shown[shown.size() - (endsWithPhoto ? 2 : 1)];
    const ChatDialogNode& node = *scripts.Find(last.Chapter, last.Id);
    const ChatDialogChoiceNode* const answer = ChatScripts::FindAnswer(node, last.ChoiceId);
    return answer ? answer->content : node.content;
}

}  // namespace Quenvel
