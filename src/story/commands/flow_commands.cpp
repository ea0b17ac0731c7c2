#include <stdexcept>

#include "analytics/analytics_sender.h"
#include "books/story_texts.h"
#include "core/events/game_events.h"
#include "library/game_book.h"
#include "story/commands/command_listener.h"
#include "story/dialogue/dialog_system.h"
#include "story/script/line_text.h"
#include "ui/localization/localization.h"

namespace Quenvel {

Task<> CommandListener::OpenAndWait(std::function<void(Done)> open, MayCover covered) {
    if (covered == MayCover::Nothing || !CustomizationWindowsOpener::CanReuseWardrobe()) {
        co_await DialogSystem::UntilWindowsAreClosed();
    }
    isWaiting = true;
    open(controller.WhileReading([this] { StopWait(); }));
    co_await Until([this] { return !isWaiting; });
}

Task<> CommandListener::HideAllAndOpen(std::function<void(Done)> open, MayCover covered) {
    HideAll();
    co_await Seconds(0.12);  // until everything has faded out: the window captures the scene as its background
    co_await OpenAndWait(std::move(open), covered);
    ShowVipAndRemBadge();
}

Task<> CommandListener::Wait(bool wait) {
    isWaiting = wait;
    co_await Until([this] { return !isWaiting; });
}

Task<> CommandListener::WaitClick() {
    co_await DialogSystem::Get().WaitForTap();
    StopWait();
}

void CommandListener::StartGame() { DialogSystem::Get().OnChapterStarted(); }

void CommandListener::SaveProgress(std::string block) { controller.SaveProgress(block); }

void CommandListener::EndDialog(EndContentType content, std::string path) { controller.FinishChapter(content, path); }

namespace {

// Numbers and flags keep their types, because analytics sum them up and filter by them.
EventValue ToEventValue(const ScriptValue& value) {
    if (const bool* const flag = std::get_if<bool>(&value)) return json::value(*flag);
    if (const auto* const whole = std::get_if<std::int64_t>(&value)) return *whole;
    if (const double* const number = std::get_if<double>(&value)) return *number;
    return ToText(value);
}

}  // namespace

void CommandListener::SendAnalytics(std::string name, ScriptRecord parameters) {
    AnalyticsEvent event(name, Reach::Product);
    for (const ScriptRecord& part : parameters.Entries())
        for (const auto& [key, value] : part.Fields()) {
            const std::string text = ToText(key);
            if (std::ranges::find(event.parameters, text, &EventParameter::key) != event.parameters.end()) continue;
            event.parameters.emplace_back(text, ToEventValue(value));
        }
    AnalyticsSender::SendEvent(std::move(event));
}

// Continues with the first entry that the story remembers, otherwise with the first entry.
Task<> CommandListener::ShowReferencePath(ScriptRecord options) {
    const std::vector<ScriptRecord> entries = options.Entries();
    if (entries.empty()) throw std::runtime_error("ShowReferencePath has nowhere to go");
    co_await NextFrame();
    const auto remembered =
        std::ranges::find_if(entries, [this](const ScriptRecord& entry) { return book.HasRemData(entry.Text("id")); });
    const bool leadsOn = remembered != entries.end() && remembered->Block("nextBlock");
    const ScriptRecord& taken = leadsOn ? *remembered : entries.front();
    if (!taken.Block("nextBlock")) throw std::runtime_error("ShowReferencePath has nowhere to go");
    controller.RunClosure(taken.Block("nextBlock"));

    std::string consequence = taken.Text("consequence");
    if (consequence.empty() && !taken.Flag("noCons"))
        consequence = Localization::TranslateForBook("TXT_DEFAULT_CONSIQUENCE");
    DialogSystem::Get().ShowRem(FillNames(consequence, save));
}

// Continues with the character who has the most love points: the earlier one in a tie, and the last entry if nobody has
// any.
void CommandListener::ShowLoverPath(ScriptRecord options) {
    ScriptClosure best;
    int maxPoints = 0;
    for (const ScriptRecord& entry : options.Entries()) {
        const int points = book.GetLovePoints(entry.Text("hero"));
        if (points > maxPoints || maxPoints == 0) best = entry.Block("nextBlock");
        maxPoints = std::max(maxPoints, points);
    }
    if (!best) throw std::runtime_error("ShowLoverPath has nowhere to go");
    controller.RunClosure(best);
}

void CommandListener::GiveLovePoints(std::string hero, int points) {
    if (controller.TryRecord(OneTimeChange::LovePoints)) book.AddLovePoints(hero, points);
}

Task<> CommandListener::ChangePov(std::string hero) {
    const bool isSecond = hero != StoryTexts::mainHero;
    const bool isChange = save.selectSecondHero != isSecond;
    save.selectSecondHero.Set(isSecond);
    povName = isSecond ? hero : *save.playerName;
    HideAll();
    co_await NextFrame();
    if (!isChange || !book.CurrentChapter()->Chapter().secondPovLua) co_return;
    controller.ReloadScene();  // the other point of view has its own script, which contains this position, too
    co_await Until([] { return false; });
}

void CommandListener::ShowAttention() {
    if (std::exchange(attentionShown, true)) return;
    const BookChapter& chapter = book.CurrentChapter()->Chapter();
    if (povName.empty()) povName = *save.playerName;
    if (chapter.hasTwoPovs && !chapter.secondPovLua) save.selectSecondHero.Set(povName != *save.playerName);
}

void CommandListener::ShowSupportUs(ScriptClosure next) { DialogSystem::Get().ShowSupportUs(std::move(next)); }

}  // namespace Quenvel
