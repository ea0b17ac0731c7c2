#include "chats/menu/chat_swiper_window.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/messages.h"
#include "analytics/screen_path.h"
#include "chats/content/chats_content_loader.h"
#include "chats/menu/chat_previews.h"
#include "core/game_manager.h"
#include "engine/render/text_block.h"
#include "ui/localization/localization.h"
#include "ui/sound/sound_manager.h"
#include "ui/windows/windows_manager.h"
#include "userdata/sections/chats_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

// --- Cards -----------------------------------------------------------------------------------------------------------

void ChatSwiperWindow::OnCreated() {
    ChatsPage::OnCreated();
    cardHolder->Decided.Connect(this, &ChatSwiperWindow::OnDecided);
    for (Element<Button>* const button : {&tutorial, &tutorialCloseButton})
        (*button)->Tapped.Connect(this, [this] { tutorial->SetActive(false); });
    PlayHints();
}

void ChatSwiperWindow::HandleParameters() {
    cardHolder->StartSelection(parameters.Heroes);
    tutorial->SetActive(parameters.ShowTutorial);
}

void ChatSwiperWindow::PlayHints() {
    constexpr float fadeIn = 0.4f;
    constexpr float fadeOut = 0.75f;
    constexpr float distance = 42;
    constexpr float turn = 15;
    Sequence(this)
        .Append(*passCanvasGroup, {Property::Opacity, 0.f, 1, fadeIn})
        .Join(*likeCanvasGroup, {Property::Opacity, 0.f, 1, fadeIn})
        .Append(*passCanvasGroup, {Property::Opacity, 1.f, 0, fadeOut, Ease::In})
        .Join(*likeCanvasGroup, {Property::Opacity, 1.f, 0, fadeOut, Ease::In})
        .Join(*passTransform, {Property::Turn, 0.f, -turn, fadeOut})
        .Join(*likeTransform, {Property::Turn, 0.f, turn, fadeOut})
        .Join(*passTransform, {Property::OffsetX, 0.f, -distance, fadeOut})
        .Join(*likeTransform, {Property::OffsetX, 0.f, distance, fadeOut})
        .Repeat(0)
        .Play();
}

void ChatSwiperWindow::OnDecided(const ChatData& character, bool isLiked) {
    ChatsData& data = UserData::Get().chatsData;
    data.AddUsedChat(character, isLiked);
    if (isLiked && character.ChaptersCount > 0) {
        data.SetHasNewMessage(character.Id, true);
        WindowsManager::OpenWindow<ChatSwiperMatchWindow>(character, source);
        return Leave();
    }
    if (isLiked) SoundManager::Get().Player.PlaySfx("like");
    if (cardHolder->CurrentCard())
        cardHolder->ReportCard();
    else
        ChatsMenu::ShowRewind(source);
}

// --- A match ---------------------------------------------------------------------------------------------------------

void ChatSwiperMatchWindow::OnCreated() {
    startChatButton->Tapped.Connect(this, [this] { ChatsMenu::Get().OpenChat(parameters.Id); });
    closeButton->Tapped.Connect(this, [] { ChatsMenu::Get().ShowCardsAgain(GetScreenPath()); });
}

void ChatSwiperMatchWindow::HandleParameters() {
    const std::string name = EscapeMarkup(parameters.Name);
    Run(ShowWhenLoaded(*avatar, ChatsContentLoader::GetCard(parameters.Id)));
    descriptionText->SetText(Localization::Translate("TXT_LIKES_U_FORM", {name}));
    startChatButton->SetText(Localization::Translate("TXT_WRITE_TO", {name}));
    SoundManager::Get().Player.PlaySfx("chat_match");
    AnalyticsSender::SendEvent(events::MessageShown("It's a match!", "ChatMatchScreen", source, "chat_swipe"));
}

// --- After the last card ---------------------------------------------------------------------------------------------

void ChatSwiperRewindWindow::OnCreated() {
    ChatsPage::OnCreated();
    const bool canRewind = !RetrieveSwipableCharacters().empty();
    rewindButton->SetText(Localization::Translate(canRewind ? "TXT_REWIND" : "TXT_GO_CHATTING"));
    descriptionText->SetText(
        Localization::Translate(canRewind ? "TXT_REWIND_DESCRIPTION" : "TXT_GO_CHATTING_DESCRIPTION"));
    rewindButton->Tapped.Connect(this, [this, canRewind] {
        if (canRewind)
            ChatsMenu::Get().ShowCardsAgain(source);
        else
            GameManager::Get().ChatsListRequested.Raise();
    });
    onGoToLibraryButton->Tapped.Connect(this, &ChatSwiperRewindWindow::OnBackKey);
}

void ChatSwiperRewindWindow::OnStarted() {
    AnalyticsSender::SendEvent(events::MessageShown("Coming soon!", analyticName, GetWindowPath(), "chat_swipe"));
}

}  // namespace Quenvel
