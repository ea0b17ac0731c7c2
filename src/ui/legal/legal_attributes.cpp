#include "ui/legal/legal_attributes.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/links.h"
#include "analytics/screen_path.h"
#include "core/config/remote_config_provider.h"
#include "core/game_config.h"
#include "core/network/connectivity_service.h"
#include "engine/view/attributes.h"
#include "ui/links.h"
#include "ui/localization/localization.h"
#include "ui/localization/text_localize_component.h"

namespace Quenvel {

namespace {

struct AndroidLegalUIJsonData {
    bool SubscriptionFooters = false;
    bool ShopDiamondsPerSubPeriod = false;
    bool SubscriptionManagement = false;
};
BOOST_DESCRIBE_STRUCT(AndroidLegalUIJsonData, (),
                      (SubscriptionFooters, ShopDiamondsPerSubPeriod, SubscriptionManagement))
AndroidLegalUIJsonData Switches() {
    return RemoteConfigProvider::GetOrDefault<AndroidLegalUIJsonData>(keys::AndroidLegalUIData);
}

struct LegalDocument {
    const char* name;  // in reports
    std::string (*address)();
};

class LegalButton : public Component {
  public:
    explicit LegalButton(const boost::json::value& which)
        : document(Attribute::OneOf<LegalDocument>(
              which, {{"terms", {"TermsOfUse", LegalLinks::TermsOfUse}},
                      {"privacy", {"PrivacyPolicy", LegalLinks::PrivacyPolicy}},
                      {"subscription", {"SubscriptionTerms", LegalLinks::SubscriptionTerms}},
                      {"notice", {"CaliforniaNoticeAtCollection", LegalLinks::CaliforniaNoticeAtCollection}}})),
          isNotice(which == "notice") {}

  private:
    void OnCreated() override { static_cast<Node&>(Object()).Tapped.Connect(this, &LegalButton::Open); }
    void OnEnabled() override {
        if (isNotice && !ConnectivityService::IsCaliforniaNoticeDue()) Object().SetActive(false);
    }
    void Open() {
        const std::string address = document.address();
        if (Has("inSettings"))
            AnalyticsSender::SendEvent(events::LinkPressed(address, fmt::format("{}InSettings", document.name),
                                                           "Settings", "settings_doc", "open"));
        else if (!Has("quiet"))
            AnalyticsSender::SendEvent(
                events::LinkPressed(address, document.name, GetScreenPath(), "open_doc", "enter"));
        Links::Open(address);
    }
    bool Has(const char* attribute) {
        const auto& part = static_cast<Node&>(Object()).Part();
        return part && part->attributes.contains(attribute);
    }
    const LegalDocument document;
    const bool isNotice;
};

class SubscriptionLegalFooter : public Component {
    void OnCreated() override {
        Localization::Get().Localized.Connect(this, &SubscriptionLegalFooter::UpdateTextTranslation);
        UpdateTextTranslation();
    }
    void UpdateTextTranslation() {
        Text& label = dynamic_cast<Text&>(Object());
        const boost::json::value settings = label.Part() ? label.Part()->attributes : boost::json::object();
        const std::string text = Localization::Translate(
            Switches().SubscriptionFooters ? Attribute::Text(settings, "legalKey", "TXT_AUTO_RENEWABLE")
                                           : Attribute::Text(settings, "defaultKey", "TXT_AUTO_RENEWAL_STREIGHT"));
        if (!text.empty()) label.SetText(text);
    }
};

class TermsHyperLink : public Component {
    void OnCreated() override {
        Text& label = dynamic_cast<Text&>(Object());
        label.Released.Connect(this, [this](const Touch& touch) { touchedAt = touch.at; });
        label.Tapped.Connect(this, &TermsHyperLink::Open);
    }
    void Open() {
        Text& label = dynamic_cast<Text&>(Object());
        const Rect place = label.OnStage();
        const std::string target = label.LinkAt(touchedAt - Vec{place.x, place.y});
        if (target == "privacy")
            Links::Open(LegalLinks::PrivacyPolicy());
        else if (target == "terms")
            Links::Open(LegalLinks::TermsOfUse());
        else if (!target.empty())
            Links::Open(target);
    }
    Vec touchedAt;
};

}  // namespace

void RegisterLegalAttributes() {
    RegisterAttribute<LegalButton>("legal");
    RegisterDataAttribute("quiet");
    RegisterDataAttribute("inSettings");
    RegisterFlagAttribute<SubscriptionLegalFooter>("legalFooter");
    RegisterFlagAttribute<TermsHyperLink>("links");
}

bool AndroidLegalUIDataHub::SubscriptionFooters() { return Switches().SubscriptionFooters; }
bool AndroidLegalUIDataHub::ShopDiamondsPerSubPeriod() { return Switches().ShopDiamondsPerSubPeriod; }
bool AndroidLegalUIDataHub::SubscriptionManagement() { return Switches().SubscriptionManagement; }

}  // namespace Quenvel
