#include "story/chapter/new_art_announce_window.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/messages.h"
#include "analytics/screen_path.h"
#include "economy/rewards/reward_service.h"
#include "library/books_service.h"
#include "story/chapter/new_art.h"
#include "ui/localization/localization.h"
#include "ui/windows/windows_manager.h"
#include "userdata/sections/reader_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {
GameBook* SelectedBook() { return BooksService::Get().SelectedBook(); }
}  // namespace

bool NewArtAnnounceInBookChecker::Check() {
    const GameBook* const book = SelectedBook();
    return book && NewArt::ShouldAnnounce(*book);
}

void NewArtAnnounceInBookChecker::Show(std::function<void()> callbackOnClose) {
    WindowsManager::OpenWindow<NewArtAnnounceWindow>(GetScreenPath(), std::move(callbackOnClose));
}

void NewArtAnnounceWindow::OnCreated() {
    const int amount = NewArt::RewardAmount();
    const bool isReward = amount > 0 && !UserData::Get().readerData.rewardForReadingRedesignedBookClaimed;
    closeButton->SetActive(!isReward);
    collectRewardButton->SetActive(isReward);
    collectRewardButton->SetText(Localization::Translate("TXT_TAKE_DIAMONDS", {std::to_string(amount)}));
    collectRewardButton->Tapped.Connect(this, &NewArtAnnounceWindow::Collect);
    descriptionText->SetText(
        Localization::Translate(isReward ? "TXT_NEW_ART_DESCRIPTION" : "TXT_NEW_ART_DESCRIPTION_SHORT"));
}

void NewArtAnnounceWindow::OnStarted() {
    AnalyticsSender::SendEvent(events::MessageShown(Localization::Translate("TXT_NEW_ART_DESCRIPTION"), analyticName,
                                                    GetWindowPath(), "open_newArtModal_window"));
}

void NewArtAnnounceWindow::OnBackKey() { (collectRewardButton->IsActive() ? collectRewardButton : closeButton)->Tap(); }

void NewArtAnnounceWindow::Collect() {
    Stored<bool>& isClaimed = UserData::Get().readerData.rewardForReadingRedesignedBookClaimed;
    if (!isClaimed) {
        isClaimed.Set(true);
        RewardService::Get().GrantRewards(
            {RewardFactory::CreateDiamonds(NewArt::RewardAmount())},
            {.analytics = {analyticName, GetScreenPath(), analyticName}, .once = "new art", .showWindow = true});
    }
    Close();
}

void NewArtAnnounceWindow::Close() {
    if (const GameBook* const book = SelectedBook())
        UserData::Get().readerData.newArtStylePopupsShownByBookId.AddIfMissing(book->Id());
    DefaultAnimatedWindow::Close();
}

}  // namespace Quenvel
