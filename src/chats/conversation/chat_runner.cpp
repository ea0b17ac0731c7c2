#include "chats/conversation/chat_runner.h"

#include <algorithm>

#include "core/time/game_time_service.h"

namespace Quenvel {

namespace {

constexpr int firstId = 100;
constexpr int idStep = 100;

int Following(const ChatDialogNode& node) { return node.nextId > 0 ? node.nextId : Sum(node.id, idStep); }

bool CanBeShown(const ChatDialogNode& node) {
    using enum ChatDialogType;
    if (node.chatType == Voice || node.chatType == Date || node.chatType == Unknown) return false;
    if (node.type == ChatDialogOwner::LoveInterest || node.chatType == End || node.chatType == Default) return true;
    return node.chatType == Choice && !node.choices.empty();
}

}  // namespace

// --- Where it goes on ------------------------------------------------------------------------------------------------

ChatRunner::Place ChatRunner::FindPlace() const {
    if (jump) return GoOnFrom(jump->chapter, jump->id);
    if (History().empty()) return GoOnFrom(1, firstId);
    const ChatMessageData& last = History().back();
    const ChatDialogNode* const node = scripts.Find(last.Chapter, last.Id);
    if (!node) return GoOnFrom(last.Chapter, Sum(last.Id, idStep));
    const ChatDialogChoiceNode* const answer = ChatScripts::FindAnswer(*node, last.ChoiceId);
    return GoOnFrom(last.Chapter, answer && answer->nextId > 0 ? answer->nextId : Following(*node));
}

// Ids may have gaps, and what nobody can show is passed over. A script that leads in a circle of such messages ends.
ChatRunner::Place ChatRunner::GoOnFrom(int inChapter, int id) const {
    const ChatDialogs& dialogs = scripts.Chapter(inChapter);
    Place place{inChapter};
    for (std::size_t passed = 0; passed <= dialogs.size(); ++passed) {
        const auto found = dialogs.lower_bound(id);
        if (found == dialogs.end()) break;
        place.missed += (found->first - id + idStep - 1) / idStep;
        if (CanBeShown(found->second)) {
            place.node = &found->second;
            break;
        }
        ++place.missed;
        id = Following(found->second);
    }
    return place;
}

bool ChatRunner::HasEnded() const {
    const Place place = FindPlace();
    return place.IsEnd() && IsLast(place.chapter);
}

// --- Going on --------------------------------------------------------------------------------------------------------

ChatStep ChatRunner::Next() {
    Place place = FindPlace();
    while (place.IsEnd()) {
        progress = 1;
        if (IsLast(place.chapter)) {
            data.SetHasNewMessage(Id(), false);
            if (place.chapter >= scripts.character.ChaptersCount) data.SetCurrentSleep(Id(), "");
            return {};
        }
        if (const std::optional<DateTime> wakes = FindSleep(place.node ? place.node->duration : 0))
            return {.kind = ChatStep::Sleep, .wakes = *wakes, .wakePrice = ExtractPrice(place.node->price)};
        place = GoOnFrom(place.chapter + 1, firstId);
    }
    CountProgress(place);
    const ChatDialogNode& node = *place.node;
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

std::size_t ChatRunner::Take(const ChatDialogChoiceNode& answer) {
    return Add(*question, ExtractPrice(answer.price), answer.choiceId, "");
}

std::size_t ChatRunner::Add(const ChatDialogNode& node, int price, const std::string& choiceId,
                            const std::string& resourceId) {
    jump.reset();
    data.AddMessage(Id(), node.id, chapter, price, choiceId, resourceId);
    known = History().size();
    return known - 1;
}

// Nobody sleeps longer than the script says, whatever the clock has done. Less than a second is no sleep.
std::optional<DateTime> ChatRunner::FindSleep(int minutes) {
    const DateTime now = GameTimeService::Now();
    const DateTime latest = now.PlusSeconds(60. * std::max(minutes, 0));
    const std::string& stored = data.GetChatDataById(Id()).CurrentSleep;
    const DateTime wakes = stored.empty() ? latest : std::min(latest, DateTime::Parse(stored).value_or(DateTime()));
    const bool isAsleep = wakes.SecondsSince(now) >= 1;
    data.SetCurrentSleep(Id(), (isAsleep ? wakes : DateTime()).ToText());
    data.SetHasNewMessage(Id(), !isAsleep);
    return isAsleep ? std::optional(wakes) : std::nullopt;
}

void ChatRunner::CountProgress(const Place& place) {
    if (std::exchange(chapter, place.chapter) != place.chapter) missed = 0;
    missed += place.missed;
    messageId = place.node->id;
    const int messages = static_cast<int>(scripts.Chapter(chapter).size()) - missed;
    const float number = static_cast<float>(place.node->id) / idStep;
    progress = std::clamp(number / static_cast<float>(std::max(messages, 1)), 0.f, 1.f);
}

// --- The list --------------------------------------------------------------------------------------------------------

std::string ChatRunner::LastWords() const {
    const std::vector<ChatMessageData>& history = History();
    if (history.empty()) {
        const Place first = GoOnFrom(1, firstId);
        return first.node ? first.node->content : "";
    }
    const bool endsWithPhoto = !history.back().ResourceId.empty() && history.size() > 1;
    const ChatMessageData& last = endsWithPhoto ? history[history.size() - 2] : history.back();
    const ChatDialogNode* const node = scripts.Find(last.Chapter, last.Id);
    if (!node) return "";
    const ChatDialogChoiceNode* const answer = ChatScripts::FindAnswer(*node, last.ChoiceId);
    return answer ? answer->content : node->content;
}

}  // namespace Quenvel
