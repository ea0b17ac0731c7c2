#include "story/phone/smartphone_window.h"

#include <algorithm>

#include "economy/offers/offers_waterfall_service.h"
#include "library/game_book.h"
#include "story/chapter/game_controller.h"
#include "story/dialogue/choice_rules.h"
#include "story/dialogue/dialog_system.h"
#include "story/phone/glide_to_end.h"
#include "story/phone/smartphone_choice_rules.h"
#include "story/stage/top_panel_dialog.h"
#include "ui/sound/sound_manager.h"
#include "ui/widgets/safe_area.h"

namespace Quenvel {

namespace {

constexpr float typingSeconds = 2;

// Received pictures have the sound of sent messages, too.
void PlayCue(bool isOutgoing) {
    SoundManager::Get().Player.PlaySfx(isOutgoing ? "phone_message_out" : "phone_message_in");
}

}  // namespace

void SmartphoneWindow::Close() {
    typing.Stop();  // so that the message doesn't arrive after the phone has closed
    DefaultAnimatedWindow::Close();
}

void SmartphoneWindow::OnCreated() {
    back->Tapped.Connect(this, &SmartphoneWindow::OnBackKey);
    scroll->Tapped.Connect(this, &SmartphoneWindow::OnTapped);
    choices->AnswerChosen.Connect(this, &SmartphoneWindow::OnAnswerChosen);
    SafeArea::Get().ResolutionChanged.Connect(this, [this] { GlideToEnd(*scroll, *messageList, [] {}); });
    diamondsBadge->Tapped.Connect(this, [this] { OffersWaterfallService::Get().RestartWaterfall(choices->Wanted()); });

    chat = SmartphoneMessageHistory::GetCurrentChat(CurrentBook(), GameController::Get().Script());
    if (chat.ownerId.empty()) chat.ownerId = SmartphoneChoiceRules::GetChapterHero(CurrentBook());
    messages = SmartphoneMessageHistory::Load(CurrentBook(), chat);
    interlocutor->Show(chat.interlocutorId);
    for (const ChatMessage& message : messages) AddView(message);
    if (std::ranges::any_of(messages, &ChatMessage::HasPicture)) PlayCue(true);
}

// Opens the pause menu of the story in front of the phone.
void SmartphoneWindow::OnBackKey() {
    if (auto* const panel = TopPanelDialog::Find()) panel->TogglePanel(*back);
}

// --- Messages --------------------------------------------------------------------------------------------------------

void SmartphoneWindow::ShowLine(const DialogLine& line) {
    const GameBook& book = CurrentBook();
    const ChatMessage message{line.text, line.speakerId, line.photo, book.ChapterProgress(),
                              ToIntProgress(book.Saves().CurrentProgress())};
    if (chat.interlocutorId.empty() && !IsMine(message)) {
        chat.interlocutorId = message.speakerId;
        SmartphoneMessageHistory::SetCurrentChat(book.Id(), chat.ownerId, chat.interlocutorId);
        interlocutor->Show(chat.interlocutorId);
    }
    currentText = line.text;
    RemoveLeftOver(message);
    messages.push_back(message);
    SmartphoneMessageHistory::Save(book.Id(), chat, messages);
    answers = line.IsChoice() ? ToOptions(line.options, false) : std::vector<AnswerOption>();

    const bool isTyped = !IsMine(message) && !message.HasPicture();
    GlideToEnd(*scroll, *messageList, [&] {
        messageList->ShowState("line");  // the answers are disappearing
        MessageItemView& view = AddView(message);
        view.SetTyping(isTyped);
        Animate(view.Root(), {Property::Opacity, 0.f, 1, glideSeconds});
    });
    if (isTyped)
        typing = Sequence(this).Wait(typingSeconds).Play([this] {
            GlideToEnd(*scroll, *messageList, [this] { views[views.Count() - 1].SetTyping(false); });
            OnMessageArrived();
        });
    else
        OnMessageArrived();
}

void SmartphoneWindow::OnMessageArrived() {
    PlayCue(IsMine(messages.back()) || messages.back().HasPicture());
    isWaiting = answers.empty();
    next->SetVisible(isWaiting);
    if (isWaiting) {
        Animate(*next, {Property::Opacity, 0.f, 1, glideSeconds, Ease::In});  // a message is still rising past it
        return;
    }
    const bool isPaid = ChoiceRules::HasPaidOptions(answers);
    diamondsBadge->SetActive(isPaid);
    call->SetActive(!isPaid);
    GlideToEnd(*scroll, *messageList, [this] {
        constexpr float gap = 28;
        choices->Show(std::move(answers));
        messageList->ChangeRules().bottom = choices->Root().Place().h + gap;
    });
}

void SmartphoneWindow::OnTapped() {
    if (typing.IsPlaying()) return typing.Finish();
    if (!std::exchange(isWaiting, false)) return DialogSystem::Get().OnPhoneTapped();
    next->SetVisible(false);
    LineRead.Raise();
}

void SmartphoneWindow::OnAnswerChosen() {
    diamondsBadge->SetActive(false);
    call->SetActive(true);
}

MessageItemView& SmartphoneWindow::AddView(const ChatMessage& message) {
    MessageItemView& view = views.Add();
    view.Fill(message, IsMine(message));
    if (!IsMine(message) && InterlocutorView::IsGroup(chat.interlocutorId)) view.ShowPortrait();
    return view;
}

// Removes a photo that stayed when the player went back, because the story now sends it again.
void SmartphoneWindow::RemoveLeftOver(ChatMessage message) {
    message.isLeftOver = true;
    const auto photo = std::ranges::find(messages, message);
    if (photo == messages.end()) return;
    views[static_cast<std::size_t>(photo - messages.begin())].Root().Destroy();
    views.Count();  // drops the view that was destroyed
    messages.erase(photo);
}

// --- Wallpaper -------------------------------------------------------------------------------------------------------

void SmartphoneWindow::SwitchBackground(std::string_view wallpaper) {
    Animate(*secondWallpaper, {Property::Opacity, {}, wallpaper == "second" ? 1.f : 0.f, 0.5f});
}

}  // namespace Quenvel
