#include "ui/rating/new_rate_panel.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/messages.h"
#include "engine/motion/tween.h"
#include "engine/text/strings.h"
#include "ui/windows/default_window.h"
#include "userdata/sections/small_sections.h"
#include "userdata/user_data.h"

namespace Quenvel {

void NewRatePanel::OnCreated() {
    starsController->Chosen.Connect(this, &NewRatePanel::OnRated);
    feedbackInputField->FocusChanged.Connect(this, &NewRatePanel::MakeSpaceForKeyboard);
}

// The text field stays open if the player then gives more stars, so that no text is lost.
void NewRatePanel::OnRated(int stars) {
    if (stars <= minRateToShowFeedbackPanel) feedbackPanel->SetActive(true);
    Rated.Raise();
}

void NewRatePanel::MakeSpaceForKeyboard(bool isWriting) {
    constexpr float typingOffset = -420;
    Node* card = &Root();
    while (card->ParentNode() && !card->ParentNode()->Find<DefaultWindow>()) card = card->ParentNode();
    Animate(*card, {Property::OffsetY, {}, isWriting ? typingOffset : 0});
}

std::string NewRatePanel::FeedbackLength() {
    const std::size_t length = CountCharacters(feedbackInputField->GetText());
    return length > 0 ? std::to_string(length) : "";
}

void NewRatePanel::SendFeedback() {
    const std::string& words = feedbackInputField->GetText();
    if (const auto& send = Feedback::Get().send; send && !words.empty()) send(words);
}

void NewRatePanel::SendRating(std::string_view source) {
    if (Rating() == 0) return;
    AnalyticsSender::SendEvent(events::RateUs2({.stars = Rating(),
                                                .reason = source,
                                                .feedback = FeedbackLength(),
                                                .bookId = *UserData::Get().progressionData.lastBookID}));
}

}  // namespace Quenvel
