#include "story/phone/smartphone_window.h"

#include <algorithm>

#include "economy/offers/offers_waterfall_service.h"
#include "library/game_book.h"
#include "story/chapter/game_controller.h"
#include "story/dialogue/choice_rules.h"
#include "story/dialogue/dialog_system.h"
#include "story/phone/glide.h"
#include "story/phone/smartphone_choice_rules.h"
#include "story/stage/top_panel_dialog.h"
#include "ui/sound/sound_manager.h"
#include "ui/widgets/safe_area.h"

namespace Quenvel {

namespace {

constexpr float typingSeconds = 2;

GameBook& OpenBook() { return GameController::Get().Book(); }

}  // namespace

void SmartphoneWindow::Close() {
    typing.Stop();  // nobody is there to answer
    DefaultAnimatedWindow::Close();
}

void SmartphoneWindow::OnCreated() {
    back->Tapped.Connect(this, &SmartphoneWindow::OnBackKey);
    scroll->Tapped.Connect(this, &SmartphoneWindow::OnTapped);
    choices->Taken.Connect(this, &SmartphoneWindow::OnChoiceTaken);
    SafeArea::Get().ResolutionChanged.Connect(this, [this] { GlideToEnd(*scroll, *list, [] {}); });
    diamondsBadge->Tapped.Connect(this, [] { GameServices::Get<OffersWaterfallService>().RestartWaterfall(); });

    chat = SmartphoneMessageHistory::GetCurrentChat(OpenBook(), GameController::Get().Script());
    if (chat.ownerId.empty()) chat.ownerId = SmartphoneChoiceRules::GetChapterHero(OpenBook());
    messages = SmartphoneMessageHistory::Load(OpenBook(), chat);
    std::ranges::copy_if(messages, std::back_inserter(photosAhead), [](const ChatMessage& message) {
        return SmartphoneMessageHistory::IsAhead(OpenBook(), message);
    });
    interlocutor->Show(chat.interlocutorId);
    for (const ChatMessage& message : messages) AddView(message);
}

// The story's own menu, which lies in front of the phone.
void SmartphoneWindow::OnBackKey() {
    if (auto* const panel = TopPanelDialog::Find()) panel->TogglePanel(*back);
}

// --- Messages --------------------------------------------------------------------------------------------------------

void SmartphoneWindow::ShowLine(const DialogLine& line) {
    const GameBook& book = OpenBook();
    const ChatMessage message{line.text, line.speakerId, line.photo, book.ChapterProgress(),
                              ToIntProgress(book.Saves().CurrentProgress())};
    if (chat.interlocutorId.empty() && !IsMine(message)) {
        chat.interlocutorId = message.speakerId;
        SmartphoneMessageHistory::SetCurrentChat(book.Id(), chat.ownerId, chat.interlocutorId);
        interlocutor->Show(chat.interlocutorId);
    }
    currentText = line.text;
    Forget(message);
    messages.push_back(message);
    SmartphoneMessageHistory::Save(book.Id(), chat, messages);
    answers = line.IsChoice() ? ToOptions(line.options, false) : std::vector<AnswerOption>();

    const bool isTyped = !IsMine(message) && (!message.photo || message.photo->TextOnly);
    GlideToEnd(*scroll, *list, [&] {
        MessageItemView& view = AddView(message);
        view.SetTyping(isTyped);
        Animate(view.Root(), {Property::Opacity, 0.f, 1, glideSeconds});
    });
    if (isTyped)
        typing = Sequence(this).Wait(typingSeconds).Play([this] {
            GlideToEnd(*scroll, *list, [this] { views[views.Count() - 1].SetTyping(false); });
            OnMessageArrived();
        });
    else
        OnMessageArrived();
}

void SmartphoneWindow::OnMessageArrived() {
    Game::The<SoundManager>().Player.PlaySfx(IsMine(messages.back()) ? "phone_message_out" : "phone_message_in");
    isWaiting = answers.empty();
    next->SetVisible(isWaiting);
    if (isWaiting) return;
    const bool isPaid = ChoiceRules::HasPaidOptions(answers);
    diamondsBadge->SetActive(isPaid);
    call->SetActive(!isPaid);
    GlideToEnd(*scroll, *list, [this] {
        constexpr float gap = 28;
        choices->Show(std::move(answers));
        list->ChangeRules().bottom = choices->Root().Place().h + gap;
    });
}

void SmartphoneWindow::OnTapped() {
    if (typing.IsPlaying()) return typing.Finish();
    if (!std::exchange(isWaiting, false)) return DialogSystem::Get().OnPhoneTapped();
    next->SetVisible(false);
    LineRead.Raise();
}

void SmartphoneWindow::OnChoiceTaken() {
    diamondsBadge->SetActive(false);
    call->SetActive(true);
    GlideToEnd(*scroll, *list, [this] { list->ShowState("line"); });
}

MessageItemView& SmartphoneWindow::AddView(const ChatMessage& message) {
    MessageItemView& view = views.Add();
    view.Fill(message, IsMine(message));
    if (!IsMine(message) && InterlocutorView::IsGroup(chat.interlocutorId)) view.ShowSender();
    return view;
}

// A photo that stayed here when the reader went back is sent anew.
void SmartphoneWindow::Forget(const ChatMessage& message) {
    const auto ahead = std::ranges::find(photosAhead, message);
    if (ahead == photosAhead.end()) return;
    photosAhead.erase(ahead);
    const auto found = std::ranges::find(messages, message);
    views[static_cast<std::size_t>(found - messages.begin())].Root().Destroy();
    views.Count();
    messages.erase(found);
}

// --- Looks -----------------------------------------------------------------------------------------------------------

void SmartphoneWindow::SwitchBackground(std::string_view wallpaper) {
    Animate(*second, {Property::Opacity, {}, wallpaper == "second" ? 1.f : 0.f, 0.5f});
}

}  // namespace Quenvel
