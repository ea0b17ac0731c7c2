#include "chats/conversation/chat_messages.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/currency.h"
#include "analytics/screen_path.h"
#include "chats/content/chats_content_loader.h"
#include "core/utils/random.h"
#include "engine/render/text_block.h"
#include "ui/localization/localization.h"
#include "userdata/sections/chats_data.h"
#include "userdata/sections/currency_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

// --- Text messages ---------------------------------------------------------------------------------------------------

void ChatHeroMessage::Show(std::string_view content, const ChatMessageRef& ref) {
    message = ref;
    text->SetText(EscapeMarkup(ReplacePlayerName(content)));
    reactions->Show(message);
}

void ChatHeroMessage::ShowDots() {
    words->SetTyping(true);
    reactions->Root().SetActive(false);
}

void ChatHeroMessage::HideDots() {
    words->SetTyping(false);
    reactions->Show(message);
}

void ChatPlayerMessage::Show(std::string_view content, const ChatMessageRef& ref) {
    const ChatMessageData& message = ref.Get();
    text->SetText(EscapeMarkup(ReplacePlayerName(content)));
    if (message.Price > 0) Root().ShowState("paid");
    ShowReaction(message.EmojiIndex);
}

void ChatPlayerMessage::React(const ChatMessageRef& ref) {
    constexpr float reactionDelay = 2;
    const int index = ChatReactions::ChooseSprites(1).front();
    UserData::Get().chatsData.AddEmojiIndex(ref.Get(), index);
    Sequence(this).Wait(reactionDelay).Play([this, index] {
        ShowReaction(index);
        Animate(*reaction, {Property::Scale, 0.4f, 1, 0.2f});
    });
}

void ChatPlayerMessage::ShowReaction(int index) {
    const std::string picture = ChatReactions::PictureOf(index);
    reaction->SetActive(!picture.empty());
    if (!picture.empty()) reaction->SetPicture(picture);
}

// --- Photos ----------------------------------------------------------------------------------------------------------

void ChatPhotoMessage::OnCreated() { button->Tapped.Connect(this, &ChatPhotoMessage::OnUnblurClick); }

void ChatPhotoMessage::Show(const std::string& characterName, const ChatMessageRef& ref) {
    name = characterName;
    message = ref;
    const ChatMessageData& data = message.Get();
    price->Show(data.Price, true);
    if (data.Price < 1 || data.Unblured)
        Unblur();
    else
        reactions->Root().SetActive(false);
    loading = Load();
}

Task<> ChatPhotoMessage::Load() {
    constexpr double retryDelay = 10;
    for (; !isLoaded; co_await Seconds(retryDelay)) {
        const PicturePtr picture = co_await ChatsContentLoader::GetPhoto(message.chatId, message.Get().ResourceId);
        isLoaded = picture != nullptr;
        if (isLoaded) co_return photo->SetPicture(picture);
    }
}

// A photo can't be bought before it is loaded. Until then, a tap retries the download.
void ChatPhotoMessage::OnUnblurClick() {
    if (!isLoaded) {
        loading = Load();
    } else if (price->Pay("chat_image", "chat_image", Localization::Translate("TXT_LOOK"))) {
        BuyPhoto();
    }
}

void ChatPhotoMessage::BuyPhoto() {
    UserData& player = UserData::Get();
    player.chatsData.AddUnblured(message.Get());
    const ChatMessageData& data = message.Get();
    AnalyticsSender::SendEvent(events::RewardClaimed2({.amount = data.Price,
                                                       .type = "card",
                                                       .balanceAfter = player.currencyData.diamondsAmount,
                                                       .source = fmt::format("chat_image_{}_{}", name, data.ResourceId),
                                                       .isFree = data.Price < 1,
                                                       .place = GetScreenPath()}));
    Unblur();
    Animate(*photo, {Property::Strength, 0.5f, 0, 0.5f});
    Bought.Raise();
}

void ChatPhotoMessage::Unblur() {
    blurContainer->SetActive(false);
    frame->ShowState("sharp");
    reactions->Show(message);
}

}  // namespace Quenvel
