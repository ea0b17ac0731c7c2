#include "story/dialogue/dialog_system.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/choices.h"
#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "economy/memberships/vip_daily_windows.h"
#include "economy/offers/offers_waterfall_service.h"
#include "engine/view/stage.h"
#include "library/game_book.h"
#include "story/chapter/game_controller.h"
#include "story/customization/customization_windows_opener.h"
#include "story/dialogue/answer_actions.h"
#include "story/dialogue/choice_rules.h"
#include "story/dialogue/go_back_window.h"
#include "story/phone/new_message_window.h"
#include "story/phone/smartphone_window.h"
#include "story/phone/telephone_behaviour.h"
#include "story/script/line_text.h"
#include "story/stage/characters_behaviour.h"
#include "story/stage/custom_stage.h"
#include "ui/localization/localization.h"
#include "userdata/sections/reader_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

constexpr int remLines = 5;
constexpr double remSeconds = 5;

void CountLine() {
    Stored<int>& read = UserData::Get().readerData.dialoguesReadCount;
    read.Assign(Sum(*read, 1));
}

}  // namespace

void DialogSystem::OnCreated() {
    Object().Add<CharactersBehaviour>();
    Object().Add<TelephoneBehaviour>().FreeChosenOverPaid.Connect(this, &DialogSystem::OnFreeChosenOverPaid);
    menu->FreeChosenOverPaid.Connect(this, &DialogSystem::OnFreeChosenOverPaid);
    menu->AnswerChosen.Connect(this, [this] { SetDiamondsBadgeVisible(false, false); });
    menu->Left.Connect(this, [this] { GlideBox([this] { menu->Hide(); }); });
    EventsManager::Get().Subscribe<DialogLineShownEvent>(this, &DialogSystem::OnLineShown);

    diamondsBadge->Tapped.Connect(this, [this] { OffersWaterfallService::Get().RestartWaterfall(menu->Wanted()); });
}

// Offers the day's free answers before the player needs the first one.
void DialogSystem::OnChapterStarted() {
    floatingButtons->CreateFloatingButtons();
    Run(GiveDailyChoices());
}

// --- Lines -----------------------------------------------------------------------------------------------------------

Task<> DialogSystem::ShowLine(DialogLine line) {
    CountLine();
    line.TakeAltDialogMarker();
    if (ShouldSkip(line)) co_return;

    const bool isOnPhone = line.TakePhoneMarker();
    DialogLine lineWithNames = line;  // for the screen only: analytics must not contain names that players chose
    lineWithNames.text = FillNames(line.text, CurrentBook().Saves());
    Task<> shown = isOnPhone ? ShowPhoneLine(std::move(lineWithNames)) : Speak(std::move(lineWithNames));
    co_await shown;
    ReportLine(line);
    EventsManager::Get().Publish(DialogLineShownEvent());
}

Task<> DialogSystem::UntilAnswered() {
    co_await Until([this] { return !menu->IsOpen(); });
}

bool DialogSystem::ShouldSkip(const DialogLine& line) {
    if (!line.IsChoice()) return ChoiceRules::JumpsToChoices();
    if (!ChoiceRules::JumpsToPaidChoices()) return false;
    const std::vector<AnswerOption> answers = ToOptions(line.options, line.choiceSeconds > 0);
    if (answers.empty() || ChoiceRules::HasPaidOptions(answers)) return false;
    menu->ChooseOption(answers.front());
    return true;
}

Task<> DialogSystem::Speak(DialogLine line) {
    // The wardrobe stays open for a moment, and the hero would be visible twice.
    co_await Until([] { return !CustomizationWindowsOpener::CanReuseWardrobe(); });
    CloseTelephone();
    if (line.position != DialogSide::Left) floatingButtons->HideFloatingButtons();
    MoveTo(line.position);
    // A speaker without pictures is reported and stays invisible, but the player can read the line.
    co_await CharactersBehaviour::Get().SelectAndShow(line.speakerId, line.emotion, line.position);
    CustomStage::Get().SetBackFade(line.HasDimMarker());
    if (line.IsChoice() && line.choiceSeconds > 0) GlideBox([&] { menu->AnnounceTimer(line.choiceSeconds); });
    co_await say->Say(line, *input);
    if (line.IsChoice()) ShowOptions(line);
}

void DialogSystem::MoveTo(DialogSide position) {
    if (std::exchange(lastPosition, position) == position) return;
    say->Hide();
    CustomStage::Get().ShiftBackground(position);
}

Task<> DialogSystem::ShowMiddleLine(std::string text) {
    CountLine();
    HideCharacters();
    CloseTelephone();
    floatingButtons->HideFloatingButtons();
    MoveTo(DialogSide::Middle);
    Report(text, "middle");
    if (ChoiceRules::JumpsToChoices()) co_return;
    CustomStage::Get().SetBackFade(false);
    co_await say->SayMiddle(FillNames(text, CurrentBook().Saves()), *input);
    EventsManager::Get().Publish(DialogLineShownEvent());
}

// --- Choices ---------------------------------------------------------------------------------------------------------

void DialogSystem::ShowOptions(const DialogLine& line) {
    std::vector<AnswerOption> answers = ToOptions(line.options, line.choiceSeconds > 0);
    const bool isPaid = ChoiceRules::HasPaidOptions(answers);
    if (isPaid) {
        SetDiamondsBadgeVisible(true, true);
        AnswerActions::ReportShown(answers);
        ChoiceRules::TryShowFirstChoiceTutor();
        ShowPremiumButton();
    }
    GlideBox([&] { menu->Show(std::move(answers), line.choiceSeconds); });
    EventsManager::Get().Publish(ChoiceMenuShownEvent{isPaid});
}

// Moves the text box and the answers smoothly to their new positions after `change` has shown or hidden answers.
void DialogSystem::GlideBox(const std::function<void()>& change) {
    Stage::Get().LayOut();
    const float before = say->Root().OnStage().y;
    change();
    Stage::Get().LayOut();
    const float after = say->Root().OnStage().y - textAndAnswers->GetPose().offset.y;
    Animate(*textAndAnswers, {Property::OffsetY, before - after, 0, 0.22f});
}

Task<> DialogSystem::OfferSupport(ScriptClosure next) {
    co_await UntilAnswered();
    CloseTelephone();
    SetDiamondsBadgeVisible(true, false);
    GlideBox([&] { menu->ShowSupportUs(std::move(next)); });
}

void DialogSystem::OnFreeChosenOverPaid() {
    floatingButtons->OnFreeChosenOverPaid({CurrentBook().Saves().CurrentProgress(), CurrentBook().Remember()});
}

Task<> DialogSystem::UntilWindowsAreClosed() {
    co_await Until([] {
        const DefaultWindow* const top = WindowsManager::GetTopWindow();
        return !top || dynamic_cast<const SmartphoneWindow*>(top);
    });
}

// --- Phone and characters --------------------------------------------------------------------------------------------

Task<> DialogSystem::ShowPhoneLine(DialogLine line) {
    HideCharacters();
    CustomStage::Get().SetBackFade(false);
    return TelephoneBehaviour::Get().ShowPhoneLine(std::move(line));
}

Task<> DialogSystem::ShowNewMessage(std::string interlocutorId) {
    co_await UntilWindowsAreClosed();
    const Promise<bool> closed;
    WindowsManager::OpenWindow<NewMessageWindow>(interlocutorId, GameController::Get().Place(),
                                                 [closed] { closed.Set(true); });
    co_await closed;
    EventsManager::Get().Publish(DialogLineShownEvent());
}

void DialogSystem::CloseTelephone() { TelephoneBehaviour::Get().ClosePhone(); }
void DialogSystem::ChangeChatBackground(const std::string& background) {
    TelephoneBehaviour::Get().ChangeBackground(background);
}

bool DialogSystem::HasCharacter(const std::string& heroId) const {
    return CharactersBehaviour::Get().ContainsCharacter(heroId);
}
void DialogSystem::RemoveCharacter(const std::string& heroId) { CharactersBehaviour::Get().RemoveHero(heroId); }
void DialogSystem::HideCharacters() {
    CharactersBehaviour::Get().Hide();
    say->Hide();
}

// --- Badges ----------------------------------------------------------------------------------------------------------

void DialogSystem::SetDiamondsBadgeVisible(bool showBadge, bool showMotivation) {
    diamondsBadge->SetActive(showBadge);
    const std::string& motivation = CurrentBook().Saves().currentMotivationText;
    motivationBadge->SetText(ToMarkup(motivation));
    motivationBadge->SetActive(showMotivation && !motivation.empty());
}

void DialogSystem::ShowRem(const std::string& text) {
    remText = text;
    remLinesLeft = remLines;
    RefreshRemBadge(true);
    hidingRem = HideRemLater();
}

Task<> DialogSystem::HideRemLater() {
    co_await Seconds(remSeconds);
    remLinesLeft = 0;
    RefreshRemBadge(false);
}

void DialogSystem::RefreshRemBadge(bool shown) {
    remBadge->SetText(ToMarkup(remText));
    remBadge->SetActive(shown && remLinesLeft > 0 && !remText.empty());
}

void DialogSystem::OnLineShown() {
    if (remLinesLeft > 0 && --remLinesLeft == 0) RefreshRemBadge(false);
}

// --- Reports ---------------------------------------------------------------------------------------------------------

static SmartphoneWindow* Phone() { return WindowsManager::GetOpenWindow<SmartphoneWindow>(); }

bool DialogSystem::IsWaitingForPlayer() {
    const DefaultWindow* const top = WindowsManager::GetTopWindow();
    if (top && top != Phone()) return true;
    return input->IsWaitingForTap() || (Phone() ? Phone()->IsWaitingForPlayer() : menu->AwaitsAnswer());
}

const std::string& DialogSystem::CurrentText() const { return Phone() ? Phone()->CurrentText() : say->CurrentText(); }
std::vector<std::string> DialogSystem::ShownOptionTexts() const {
    return Phone() ? Phone()->choices->ShownOptionTexts() : menu->ShownOptionTexts();
}

void DialogSystem::ReportLine(DialogLine line) {
    bool isPaid = false;
    if (line.IsChoice()) {
        const std::vector<AnswerOption> answers = ToOptions(line.options, false);
        for (const AnswerOption& answer : answers) line.text += " / " + answer.originalText;
        isPaid = ChoiceRules::HasPaidOptions(answers);
    }
    Report(line.text, line.choiceSeconds > 0 ? "timed" : "line", line.IsChoice(), isPaid);
}

void DialogSystem::Report(std::string_view text, std::string_view kind, bool isChoice, bool isPaid) {
    bool& isReadAgain = GoBackWindow::Replay::Get().isActive;
    AnalyticsSender::SendEvent(events::DialogueShown2({.isChoice = isChoice,
                                                       .text = text,
                                                       .language = Localization::Current().code,
                                                       .sounds = ChoiceRules::GetSoundStateText(),
                                                       .isPaid = isPaid,
                                                       .path = isReadAgain ? "go_back" : "",
                                                       .kind = kind}));
    if (isChoice) isReadAgain = false;
}

}  // namespace Quenvel
