#include "analytics/analytics_sender.h"
#include "analytics/events/content.h"
#include "books/story_texts.h"
#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "economy/memberships/subscription_service.h"
#include "library/book_list_helper.h"
#include "library/game_book.h"
#include "story/commands/command_listener.h"
#include "story/dialogue/dialog_system.h"
#include "story/effects/story_effects_director.h"
#include "story/phone/smartphone_message_history.h"
#include "story/script/line_text.h"
#include "story/stage/custom_stage.h"
#include "ui/localization/localization.h"
#include "ui/windows/messages/message_windows.h"
#include "ui/windows/windows_manager.h"

namespace Quenvel {

namespace {

constexpr std::string_view explainTimedChoices = "timing choice";

DialogSide ParseSide(const std::string& position) {
    DialogSide side = DialogSide::None;
    if (!boost::describe::enum_from_string(position.c_str(), side))
        AnalyticsSender::SendEvent(events::ContentError("Position " + position + " doesn't exist. ShowDialog"));
    return side;
}

}  // namespace

Task<> CommandListener::ShowDialog(std::string text, std::string speaker, std::string emotion, std::string position,
                                   ScriptValue options) {
    if (speaker.empty()) speaker = StoryTexts::mainHero;
    EventsManager::Get().Publish(SpeakerShownEvent{speaker});
    const auto* const answers = std::get_if<ScriptRecord>(&options);
    StoryEffectsDirector::Get().PlayWithLine(ToText(options));
    return DialogSystem::Get().ShowLine({.text = std::move(text),
                                         .speakerId = std::move(speaker),
                                         .emotion = std::move(emotion),
                                         .position = ParseSide(position),
                                         .options = answers ? *answers : ScriptRecord()});
}

Task<> CommandListener::ShowDialogTime(std::string text, std::string speaker, std::string emotion, std::string position,
                                       int seconds, ScriptRecord answers) {
    if (speaker.empty()) speaker = StoryTexts::mainHero;
    return DialogSystem::Get().ShowLine({.text = std::move(text),
                                         .speakerId = std::move(speaker),
                                         .emotion = std::move(emotion),
                                         .position = ParseSide(position),
                                         .options = std::move(answers),
                                         .choiceSeconds = seconds});
}

Task<> CommandListener::ShowMiddleDialog(std::string text) {
    return DialogSystem::Get().ShowMiddleLine(std::move(text));
}

Task<> CommandListener::ShowImportantDialog(std::string text) {
    ShowAttention();
    text = text == explainTimedChoices ? Localization::TranslateForBook("TXT_TIMED_CHOICES")
                                       : ToMarkup(FillNames(text, save));
    return HideAllAndOpen([this, text](Done done) {
        WindowsManager::OpenWindow<ImportantDialogWindow>(text, BookListHelper::FormatBookReadProgress(&book),
                                                          std::move(done));
    });
}

Task<> CommandListener::ShowBlock() {
    if (!SubscriptionService::Get().HasAccess(AccessKind::PremiumAccess)) DialogSystem::Get().HideCharacters();
    co_return;
}

void CommandListener::ChangeInfoText(std::string text) { save.currentMotivationText.Set(FillNames(text, save)); }

void CommandListener::HideAll() {
    DialogSystem& dialogs = DialogSystem::Get();
    dialogs.HideCharacters();
    CustomStage::Get().FinishMotions();  // the next window captures the scene, without characters who are still leaving
    dialogs.CloseTelephone();
    dialogs.RefreshRemBadge(false);
    dialogs.HidePremiumButton();
}

void CommandListener::HideRemBadge() { DialogSystem::Get().RefreshRemBadge(false); }

void CommandListener::ShowVipAndRemBadge() {
    DialogSystem::Get().ShowPremiumButton();
    DialogSystem::Get().RefreshRemBadge(true);
}

// --- Phone -----------------------------------------------------------------------------------------------------------

Task<> CommandListener::StartChatDialog(std::string owner, std::string interlocutor, bool notice) {
    DialogSystem& dialogs = DialogSystem::Get();
    dialogs.CloseTelephone();
    dialogs.HideCharacters();
    SmartphoneMessageHistory::SetCurrentChat(book.Id(), owner, interlocutor);
    if (!notice) co_return;
    co_await dialogs.ShowNewMessage(interlocutor);
}

static Task<> SendPicture(std::string hero, PhotoMessageData photo) {
    return DialogSystem::Get().ShowLine({.speakerId = std::move(hero), .photo = std::move(photo)});
}

Task<> CommandListener::SendPhoto(std::string hero) { return SendPicture(std::move(hero), {.TextOnly = true}); }

Task<> CommandListener::SendHeroPhoto(std::string hero, std::string background, std::string emotion) {
    return SendPicture(std::move(hero), {.BackgroundName = std::move(background), .Emotion = std::move(emotion)});
}

Task<> CommandListener::SendItemPhoto(std::string hero, std::string background, std::string item) {
    return SendPicture(std::move(hero), {.BackgroundName = std::move(background), .ItemName = std::move(item)});
}

void CommandListener::ChangeChatBackground(std::string background) {
    DialogSystem::Get().ChangeChatBackground(background);
}

}  // namespace Quenvel
