#include "app/connect/connect.h"
#include "app/game/startup/session_steps.h"
#include "app/game/startup/startup_hooks.h"
#include "core/config/remote_config_provider.h"
#include "core/events/events_manager.h"
#include "core/game_config.h"
#include "core/tester_rows.h"
#include "core/time/game_time_service.h"
#include "economy/ads/ads_service.h"
#include "economy/memberships/subscription_service.h"
#include "engine/storage/device_settings.h"
#include "engine/text/strings.h"
#include "platform/folders.h"
#include "testing/json_editor.h"
#include "testing/starting_setup_window.h"
#include "testing/tester_configs.h"
#include "testing/tester_data.h"
#include "testing/tester_log.h"
#include "testing/time_setup_window.h"
#include "ui/windows/windows_manager.h"
#include "userdata/cloud/cloud_platform_service.h"
#include "userdata/events.h"
#include "userdata/local_settings.h"
#include "userdata/sections/common_data.h"
#include "userdata/sections/engagement_data.h"
#include "userdata/sections/offers_data.h"
#include "userdata/sections/premium_data.h"
#include "userdata/sections/purchasing_data.h"
#include "userdata/sections/reader_data.h"
#include "userdata/sections/retention_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

using Kind = TesterRow::Kind;

template <class Enum>
Enum ParseEnum(const std::string& name) {
    Enum value{};
    boost::describe::enum_from_string(name.c_str(), value);
    return value;
}

void AddSetting(TesterRows& rows, const char* group, int order, const char* name, const LocalSetting<bool>& setting) {
    rows.AddSwitch(
        group, order, name, [&setting] { return setting.Get(); }, [&setting](bool isOn) { setting.Set(isOn); });
}

void AddAttribution(TesterRows& rows) {
    LocalSettings::RunValues& run = LocalSettings::ThisRun();
    const auto add = [&rows](int order, const char* name, std::string& value) {
        rows.Add({.group = "COMMON",
                  .order = order,
                  .name = name,
                  .kind = Kind::Text,
                  .get = [&value] { return value; },
                  .set = [&value](const std::string& text) { value = text; }});
    };
    add(0, "CreativeId", run.creativeId);
    add(2, "CampaignName", run.campaignName);
    add(4, "SourceName", run.mediaSource);
}

void AddCommon(TesterRows& rows) {
    const std::string& action =
        rows.AddChoice("COMMON", 12, "NewChallengeType", NamesOf<ChallengeType>(), "MakePremiumChoice");
    rows.Add({"COMMON", 13, "CompleteChallenge",
              [&action] { EventsManager::Get().Publish(ChallengeActionEvent{ParseEnum<ChallengeType>(action)}); }});
    rows.Add({"COMMON", 90, "Log", [] { JsonEditor::Show("Log", TesterLog::LastLines()); }});
    rows.Add({"COMMON", 99, "CloseLastOpenedWindow", [] {
                  if (DefaultWindow* const top = WindowsManager::GetTopWindow()) top->Close();
              }});
    rows.Add(
        {"COMMON", 104, "CheatNextLoadingBeforeCloudPlatformService", [] { LocalSettings::cheatNextLoading.Set(1); }});
    rows.Add({"COMMON", 105, "CheatNextLoadingBeforeOtherServices", [] { LocalSettings::cheatNextLoading.Set(2); }});
    rows.Add({"COMMONDATACHEATS", 0, "ResetCommonData", [] { UserData::Get().commonData.ClearCloudNode(); }});
}

void AddPlayer(TesterRows& rows) {
    const std::string& points = rows.AddText("MOTIVATION_POINTS", 0, "PointCount", "10");
    const std::string& kind = rows.AddChoice("MOTIVATION_POINTS", 1, "PointType", NamesOf<EmotionsType>(), "HOT");
    rows.Add({"MOTIVATION_POINTS", 2, "AddPoints", [&points, &kind] {
                  UserData::Get().offerData.AddMotivationPoints(ParseEnum<EmotionsType>(kind),
                                                                ParseInt(points).value_or(0));
              }});
    rows.Add({"MOTIVATION_POINTS", 3, "UpdateFirstSessionDate",
              [] { UserData::Get().retentionData.dateOfRetention.Set(GameTimeService::Now()); }});

    rows.Add({.group = "SEGMENT",
              .order = 0,
              .name = "Segment",
              .kind = Kind::Choice,
              .get = [] { return std::string(boost::describe::enum_to_string(*UserData::Get().currentSegment, "")); },
              .set = [](const std::string& name) { UserData::Get().ForceSegment(ParseEnum<PaySegment>(name)); },
              .choices = NamesOf<PaySegment>(),
              .isThere = [] { return UserData::Find() != nullptr; }});
    const std::string& sum = rows.AddText("SEGMENT", 1, "TotalPurchaseSum", "0");
    rows.Add({"SEGMENT", 2, "SetTotalPurchaseSum", [&sum] {
                  PurchasingData& purchases = UserData::Get().purchasingData;
                  purchases.totalPurchasesSum.Set(0);
                  purchases.RegisterPurchase(std::strtof(sum.c_str(), nullptr));
              }});
    const std::string& session = rows.AddText("SEGMENT", 3, "Session", "0");
    rows.Add({"SEGMENT", 4, "SetSession", [&session] {
                  RetentionData& retention = UserData::Get().retentionData;
                  retention.sessionCount.Set(ParseInt(session).value_or(0) - 1);
                  retention.RegisterNewSession();
              }});
    rows.Add({"SEGMENT", 5, "UpdateSegment", [] {
                  if (!LocalSettings::controlSegmentation.Get()) AssignSegment(UserData::Get());
              }});
}

void AddDays(TesterRows& rows) {
    rows.Add({"SPIN_WHEEL", 0, "AddSpinRotates", [] { UserData::Get().dailySpinData.additionalSpin.Add(1); }});
    rows.Add({"TIMER CHEATS", 0, "ResetSpinWheelTimer", [] { UserData::Get().dailySpinData.RegisterSpin(); }});
    rows.Add({"TIMER CHEATS", 1, "ResetDailyRewardTotal", [] { UserData::Get().sevenDayData.ResetProgress(true); }});
    rows.Add({"TIMER CHEATS", 2, "ResetDailyRewardTimer", [] { UserData::Get().sevenDayData.ResetProgress(false); }});

    const std::string& time =
        rows.AddText("TIME_SERVICE_CHEATS", 1, "Time", FrameLoop::Get().Now().Format("yyyy-MM-dd HH:mm:ss"));
    rows.Add({"TIME_SERVICE_CHEATS", 7, "SetTime", [&time] {
                  const std::optional<DateTime> now = DateTime::Parse(time);
                  if (!now) throw std::runtime_error("The time must look like 2026-12-31 23:59:00.");
                  GameTimeService::Get().SetTesterTime(*now);
              }});
    rows.Add({"TIME_SERVICE_CHEATS", 8, "CheckIfDailyRewardNeedReset", [] {
                  UserData& data = UserData::Get();
                  const DateTime now = GameTimeService::Now();
                  const DateTime last = data.retentionData.lastStartUpTime;
                  spdlog::info("current date: {0}, date from database: {1}", now.Format("yyyy-MM-dd"),
                               last.Format("yyyy-MM-dd"));
                  if (now.IsSameDay(last)) return;
                  data.sevenDayData.ResetProgress(false);
                  data.commonData.darkRoomOpened.Set(false);
                  data.commonData.spinShown.Set(false);
              }});
}

void AddMemberships(TesterRows& rows) {
    const auto add = [&rows](const char* group, int order, const char* name, AccessKind kind, bool isOn) {
        rows.Add({group, order, name, [kind, isOn] {
                      PremiumData& premium = UserData::Get().premiumData;
                      const bool isVip = kind == AccessKind::VipPass;
                      if (isVip)
                          UserData::Get().readerData.SetPremiumUnlimitedReader(isOn);
                      else
                          premium.SetIsSubscriber(isOn);
                      if (isOn) (isVip ? premium.triedVip : premium.triedPremium).Set(true);
                      SubscriptionService::Get().AccessChanged.Raise(kind, isOn);
                  }});
    };
    add("FANTASY_ROOM", 2, "DisableVipSub", AccessKind::VipPass, false);
    add("FANTASY_ROOM", 6, "DisablePremSub", AccessKind::PremiumAccess, false);
    add("Device", 3, "subscribe", AccessKind::VipPass, true);
    add("Device", 4, "subscribePremium", AccessKind::PremiumAccess, true);
}

// Most resets quit the program.
void AddResets(TesterRows& rows) {
    const auto addReset = [&rows](int order, const char* name, const char* section) {
        rows.Add({"Cloud", order, name, [section] {
                      TesterData::ApplyAndQuit(
                          [section] { CloudPlatformService::Player().Child("userdata").Child(section).Remove(); });
                  }});
    };
    rows.Add({"Cloud", 0, "resetUserdata",
              [] { TesterData::ApplyAndQuit([] { CloudPlatformService::Player().Child("userdata").Remove(); }); }});
    addReset(1, "resetAchievements", "achievementsSavesData");
    addReset(2, "resetDailyReward", "sevenDayData");
    addReset(3, "resetDailySpin", "dailySpinData");
    rows.Add({"Cloud", 4, "resetSubscription", [] {
                  TesterData::ApplyAndQuit([] {
                      UserData::Get().premiumData.isLifetimeSubscriber.Set(false);
                      UserData::Get().premiumData.SetIsSubscriber(false);
                  });
              }});
    rows.Add({"Device", 0, "resetCache", [] { TesterData::ApplyAndQuit(TesterData::RemoveDownloads); }});
    rows.Add({"Device", 1, "resetPrefs", [] { TesterData::ApplyAndQuit([] { DeviceSettings::Get().RemoveAll(); }); }});
    rows.Add({"Device", 2, "resetCheats", [] { TesterData::isAdvanced.Set(false); }});
    AddSetting(rows, "Ads", 0, "disableInterstitial", LocalSettings::skipInterstitialAd);
    AddSetting(rows, "Ads", 1, "disableAdRestart", LocalSettings::ignoreRestartBookAd);
    for (const auto& [type, name] :
         {std::pair{AdType::Rewarded, "adUnitRewarded"}, std::pair{AdType::Interstitial, "adUnitInterstitial"}})
        rows.Add({.group = "Ads",
                  .order = 2,
                  .name = name,
                  .kind = Kind::Text,
                  .get = [type] { return AdsService::Get().AdUnitId(type); },
                  .set = [type](const std::string& id) { AdsService::Get().CreateAdUnit(type, id); },
                  .isThere = [] { return AdsService::Find() != nullptr; }});

    rows.Add({"Advanced", 0, "resetAll", [] {
                  TesterData::ApplyAndQuit([] {
                      CloudPlatformService::Player().Child("userdata").Remove();
                      TesterData::WipeDevice();
                  });
              }});
    rows.Add({"Advanced", 1, "deleteUser", [] { Spawn(TesterData::DeleteAccount()); }});
}

}  // namespace

void ConnectTesting() {
    if (Config<StartConfig>().ShowCheats) TesterLog::Start();
    RemoteConfigProvider::Get().testerValue = TesterConfigs::ValueOf;
    StartupHooks& start = StartupHooks::Get();
    start.askTesterForTime = AskTesterForTime;
    start.showTesterSetup = [](StartupHooks::Done done) {
        WindowsManager::OpenWindow<StartingSetupWindow>("", std::move(done));
    };
    TesterRows& rows = TesterRows::Get();
    AddAttribution(rows);
    AddCommon(rows);
    AddPlayer(rows);
    AddDays(rows);
    AddMemberships(rows);
    AddResets(rows);
}

}  // namespace Quenvel
