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

// --- Words -----------------------------------------------------------------------------------------------------------

void ChatHeroMessage::Show(std::string_view content, const ChatMessagePlace& place) {
    message = place;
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

void ChatPlayerMessage::Show(std::string_view content, const ChatMessagePlace& place) {
    const ChatMessageData& message = place.Get();
    text->SetText(EscapeMarkup(ReplacePlayerName(content)));
    if (message.Price > 0) Root().ShowState("paid");
    ShowReaction(message.EmojiIndex);
}

void ChatPlayerMessage::React(const ChatMessagePlace& place) {
    constexpr float thinking = 2;
    const int index = ChatReactions::ChooseSprites(1).front();
    UserData::Get().chatsData.AddEmojiIndex(place.Get(), index);
    Sequence(this).Wait(thinking).Play([this, index] {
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

void ChatPhotoMessage::Show(const std::string& characterName, const ChatMessagePlace& place) {
    name = characterName;
    message = place;
    const ChatMessageData& data = message.Get();
    price->Show(data.Price, true);
    if (data.Price < 1 || data.Unblured)
        Unblur();
    else
        reactions->Root().SetActive(false);
    loading = Load();
}

Task<> ChatPhotoMessage::Load() {
    constexpr double untilNextTry = 10;
    for (; !isThere; co_await Seconds(untilNextTry)) {
        const PicturePtr picture = co_await ChatsContentLoader::GetPhoto(message.chatId, message.Get().ResourceId);
        isThere = picture != nullptr;
        if (isThere) co_return photo->SetPicture(picture);
    }
}

// What has not arrived yet is not for sale: a tap asks for it again.
void ChatPhotoMessage::OnUnblurClick() {
    if (!isThere) {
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
