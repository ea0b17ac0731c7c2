#include "chats/conversation/chat_reactions_container.h"

#include <numeric>

#include "analytics/analytics_sender.h"
#include "analytics/events/choices.h"
#include "core/utils/random.h"
#include "engine/motion/tween.h"
#include "ui/localization/localization.h"
#include "userdata/user_data.h"

namespace Quenvel {

ChatMessageData& ChatMessageRef::Get() const {
    return UserData::Get().chatsData.GetChatDataById(chatId).ChatsMessagesData.at(index);
}

namespace ChatReactions {

constexpr int count = 6;

std::string PictureOf(int index) {
    return index < 0 || index >= count ? "" : fmt::format("interface/reaction_{}", index + 1);
}

std::vector<int> ChooseSprites(int wanted) {
    std::vector<int> all(count);
    std::iota(all.begin(), all.end(), 0);
    Random::Shuffle(all);
    all.resize(static_cast<std::size_t>(std::clamp(wanted, 0, count)));
    return all;
}

}  // namespace ChatReactions

void ChatReactionsContainer::Show(const ChatMessageRef& ref) {
    message = ref;
    const ChatMessageData& data = message.Get();
    const std::string chosen = ChatReactions::PictureOf(data.EmojiIndex);
    std::vector<int> offered =
        chosen.empty() ? data.ActiveEmojiIndexes.value_or(std::vector<int>()) : std::vector<int>();
    std::erase_if(offered, [](int index) { return ChatReactions::PictureOf(index).empty(); });
    emojis.Show(offered, [this](Button& emoji, int index) {
        emoji.SetPicture(ChatReactions::PictureOf(index));
        emoji.Tapped.Connect(this, [this, index] { SetReactionAndHide(index); });
    });
    emojiImage->SetActive(!chosen.empty());
    if (!chosen.empty()) emojiImage->SetPicture(chosen);
    Root().SetActive(!chosen.empty() || !offered.empty());
}

void ChatReactionsContainer::SetReactionAndHide(int index) {
    AnalyticsSender::SendEvent(events::ChoicesSelected2(
        {.type = "chat_reaction", .payment = "free", .text = "reaction", .language = Localization::Current().code}));
    UserData::Get().chatsData.AddChosenEmojiIndex(message.Get(), index);
    Show(message);
    Animate(*emojiImage, {Property::Scale, 0.6f, 1, 0.2f});
}

}  // namespace Quenvel
