#include "chats/conversation/chat_bottom_panel.h"

#include "analytics/screen_path.h"
#include "chats/content/chats_content_loader.h"
#include "core/time/game_time_service.h"
#include "engine/render/text_block.h"
#include "story/dialogue/choice_price_service.h"
#include "story/script/line_text.h"
#include "ui/localization/localization.h"
#include "userdata/sections/currency_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

void ChatBottomPanel::OnCreated() {
    wakeButton->Tapped.Connect(this, &ChatBottomPanel::WakeUpForPrice);
    wakeForFree->Tapped.Connect(this, &ChatBottomPanel::WakeUpForPrice);
    Clear();
}

void ChatBottomPanel::SetPortraitAndName(const ChatData& character) {
    characterName->SetText(EscapeMarkup(character.FullName));
    Run(ShowWhenLoaded(*portraitImage, ChatsContentLoader::GetPortrait(character.Id)));
}

void ChatBottomPanel::ShowOnly(const Node* shown) {
    for (Element<Node>* const one : {&choicesContainer, &waitingContainer, &chatEndContainer})
        (*one)->SetActive(&**one == shown);
}

void ChatBottomPanel::Clear() {
    answers.clear();
    choices.Clear();
    isAsleep = false;
    ShowOnly(nullptr);
}

// --- Answers ---------------------------------------------------------------------------------------------------------

void ChatBottomPanel::Offer(std::vector<ChatDialogChoiceNode> offered) {
    constexpr float delayPerButton = 0.06f;
    Clear();
    answers = std::move(offered);
    const auto priceOf = [](const ChatDialogChoiceNode& answer) { return ExtractPrice(answer.price); };
    if (ChatDialogChoiceNode* const cheapest = ChoicePriceService::FindOfferToMakeFree(answers, priceOf))
        cheapest->price.clear();
    ShowOnly(&*choicesContainer);
    choicesContainer->SetInteractive(true);
    choices.Show(answers, [this](ChatChoice& button, const ChatDialogChoiceNode& answer) {
        const std::size_t index = choices.Count() - 1;
        const int price = ExtractPrice(answer.price);
        button.Show({.optionText = ReplacePlayerName(answer.content), .priceDiamond = price});
        button.price->Show(price);
        button.SetClickAction([this, index] { Choose(index); });
        button.Appear(delayPerButton * static_cast<float>(index));
    });
}

// The answer is paid and saved in the same frame, before the buttons disappear.
void ChatBottomPanel::Choose(std::size_t index) {
    if (index >= answers.size() || !choicesContainer->IsInteractive()) return;
    const ChatDialogChoiceNode answer = answers[index];
    if (ExtractPrice(answer.price) > 0 &&
        !choices[index].price->Pay("chat_choice", answer.content, ToMarkup(ReplacePlayerName(answer.content))))
        return;
    choicesContainer->SetInteractive(false);
    for (std::size_t i = 0; i < choices.Count(); ++i) choices[i].Leave(i == index);
    Chosen.Raise(answer);
}

// --- Sleep -----------------------------------------------------------------------------------------------------------

void ChatBottomPanel::Sleep(DateTime wakes, int price) {
    Clear();
    isAsleep = true;
    wakePrice = price;
    wakePriceText->SetText(std::to_string(price));
    wakeButton->SetActive(price > 0);
    wakeForFree->SetActive(price < 1);
    ShowOnly(&*waitingContainer);
    const int left = static_cast<int>(wakes.SecondsSince(GameTimeService::Now()));
    waitingTimer->StartCountdown(std::max(left, 1), [this] { WakeUp(); });
}

void ChatBottomPanel::WakeUpForPrice() {
    if (isAsleep && UserData::Get().currencyData.TrySpendDiamonds(
                        wakePrice, {GetScreenPathWithout({}), "poke_him_now", "poke_him_now", "chat",
                                    Localization::Translate("TXT_WAKE_UP_NOW")}))
        waitingTimer->UpdateTimer(true, 0);  // ends the countdown, which calls `WakeUp`
}

void ChatBottomPanel::WakeUp() {
    if (std::exchange(isAsleep, false)) WokenUp.Raise();
}

}  // namespace Quenvel
