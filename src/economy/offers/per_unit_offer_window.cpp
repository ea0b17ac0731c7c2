#include "economy/offers/per_unit_offer_window.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/offers.h"
#include "core/config/remote_config_provider.h"
#include "economy/memberships/cross_sale_service.h"
#include "ui/localization/localization.h"
#include "ui/windows/windows_manager.h"
#include "userdata/local_settings.h"
#include "userdata/sections/currency_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

void Report(const DefaultWindow& window, OfferReport& report, const std::vector<PerUnitOfferRecord>& records,
            bool areDoubled) {
    for (const PerUnitOfferRecord& record : records)
        AnalyticsSender::SendEvent(events::UniversalSpecialOfferShown({.productId = record.productId,
                                                                       .diamonds = record.diamondAmount,
                                                                       .offerId = "0",
                                                                       .image = "12",
                                                                       .kind = window.analyticName,
                                                                       .place = window.source}));
    for (auto record = records.rbegin(); record != records.rend(); ++record)
        report.Add(record->ToProduct(areDoubled).ForReports());
    report.SendShown();
}

}  // namespace

bool PerUnitOfferRule::CanShow() {
    const auto config = RemoteConfigProvider::GetOrDefault<PerUnitOffersConfig>(keys::PerUnitOffer2Data);
    return std::ranges::any_of(config.specialOffers2Datas, &PerUnitOfferRecord::IsOnSale);
}

void PerUnitOfferRule::Show(const std::string& place, Action closed) {
    constexpr int usualPrice = 17;
    WantedChoice wanted = OffersWaterfallService::Get().Wanted();
    if (wanted.text.empty() || wanted.price == 0) wanted.price = usualPrice;
    WindowsManager::OpenWindow<PerUnitOfferWindow>(std::move(wanted), place, std::move(closed));
}

void PerUnitOfferWindow::HandleParameters() {
    choiceText->SetText(parameters.text.empty() ? Localization::Translate("TXT_A_PAID_ANSWER") : parameters.text);
    choicePrice->SetText(std::to_string(parameters.price));
}

void PerUnitOfferWindow::OnStarted() {
    if (OffersWaterfallService::Get().Wanted().price <= UserData::Get().currencyData.diamondsAmount)
        header->SetText(Localization::Translate("TXT_DIAMONDS"));
    CreateReport("special_offer_screen");
    Report(*this, *report, offers->Show(false, [this](const PerUnitOfferRecord& record) { TryPurchase(record); }),
           false);
}

// The VIP pass may be offered first, and bought instead of the pack.
void PerUnitOfferWindow::TryPurchase(const PerUnitOfferRecord& record) {
    CrossSaleService::ShowCrossSale(
        record.productId, record.diamondAmount,
        [window = Ref(this), pack = record.ToProduct(false)](const CrossSaleContinuationData& next) {
            if (!window) return;
            if (next.ContinueInAppPurchase) return window->Buy(pack, UpsellPlace::PerUnit, next);
            if (!next.PurchaseMade) return;
            window->purchaseMade = true;
            window->Close();
        },
        false);
}

void PerUnitOfferWindowUpsell::OnStarted() {
    CreateReport("Upsell", LocalSettings::ThisRun().lastPurchasedInappUuid);
    Report(*this, *report,
           offers->Show(true, [this](const PerUnitOfferRecord& record) { Buy(record.ToProduct(true)); }), true);
}

}  // namespace Quenvel
