#include "story/phone/message_item_view.h"

#include "engine/render/text_block.h"
#include "engine/text/strings.h"
#include "library/game_book.h"
#include "story/chapter/game_controller.h"
#include "story/customization/story_offers.h"
#include "story/script/line_text.h"
#include "ui/localization/localization.h"

namespace Quenvel {

namespace {

PicturePtr FindItem(const std::string& id) {
    const std::shared_ptr<ChapterItems> all = CurrentChapterItems();
    if (!all) return nullptr;
    const auto found = std::ranges::find(all->items, id, &ChapterItem::id);
    return found == all->items.end() ? nullptr : found->image;
}

// Converts the escaped line breaks and tabs that authors write in messages.
std::string ToMessage(const std::string& text) {
    return ToMarkup(ReplaceAll(ReplaceAll(text, "\\n", "\n"), "\\t", " "));
}

}  // namespace

void MessageItemView::Fill(const ChatMessage& message, bool isMine) {
    speakerId = message.speakerId;
    if (isMine) Root().ShowState("mine");
    nickname->SetText(isMine ? Localization::TranslateForBook("TXT_MY_MESSAGE")
                             : EscapeMarkup(SpeakerName(speakerId, CurrentBook().Saves())));
    nickname->SetActive(true);
    bubble->SetActive(!message.HasPicture());
    photo->SetActive(message.HasPicture());
    if (message.HasPicture()) return ShowPhoto(*message.photo);
    text->SetText(message.photo ? "[" + Localization::TranslateForBook("TXT_PHOTO") + "]" : ToMessage(message.text));
}

// If the chapter has no such background, the photo has a plain one.
void MessageItemView::ShowPhoto(const PhotoMessageData& sent) {
    if (const auto background = CurrentBook().GetChapterBackground(sent.BackgroundName))
        place->SetPicture(background->picture);
    if (!sent.ItemName.empty())
        item->SetPicture(FindItem(sent.ItemName));
    else if (const BookHeroStatePtr sender = CurrentBook().FindHeroByKey(speakerId))
        hero->ShowHero(*sender, sent.Emotion);
}

void MessageItemView::ShowPortrait() {
    const BookHeroStatePtr sender = CurrentBook().FindHeroByKey(speakerId);
    portrait->SetActive(sender != nullptr);
    if (sender) face->ShowHero(*sender);
}

void MessageItemView::SetTyping(bool isTyping) {
    text->SetActive(!isTyping);
    typing->SetActive(isTyping);
    pulse.Stop();
    if (!isTyping) return;
    constexpr float half = 0.25f;
    Sequence pulses(this);
    for (Element<Node>& dot : dots)
        pulses.Append(*dot, {Property::Scale, 1.f, 1.5f, half}).Append(*dot, {Property::Scale, 1.5f, 1, half});
    pulse = pulses.Repeat(0).Play();
}

}  // namespace Quenvel
