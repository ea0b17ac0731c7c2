#include "tests/helpers/random_player.h"

#include <gtest/gtest.h>

#include <cstdlib>
#include <iostream>

#include "core/config/remote_config_provider.h"
#include "core/events/events_manager.h"
#include "core/game_manager.h"
#include "core/scenes/scenes_service.h"
#include "core/utils/random.h"
#include "economy/memberships/subscription_service.h"
#include "engine/storage/files.h"
#include "engine/text/json.h"
#include "engine/view/text_field.h"
#include "ui/localization/localization.h"
#include "ui/windows/windows_manager.h"
#include "userdata/events.h"
#include "userdata/sections/currency_data.h"
#include "userdata/sections/purchasing_data.h"
#include "userdata/user_data.h"

namespace Quenvel {
namespace {

constexpr double frame = 1.0 / 30;

const std::vector<std::string> links = {"quenvel://open?window=shop",
                                        "quenvel://open?window=subscription",
                                        "quenvel://open?window=daily_spin",
                                        "quenvel://open?window=challenges",
                                        "quenvel://open?book=night_train",
                                        "quenvel://open?book=unknown&window=unknown",
                                        "quenvel://data?purchase=quenvel.hearts.1d&diamonds=90",
                                        "quenvel://data?offering=premium_month&access=premium&diamonds=10"};

// Whether an error is expected, because the player cut the network, silenced a service or kept the start waiting.
bool IsExpected(std::string_view error) {
    constexpr std::string_view expected[] = {"no network",
                                             "doesn't respond",
                                             "stage of the start has not ended",
                                             "The chat with",
                                             "Post request failed",
                                             "the server gives no configuration",
                                             "Subscribing to the newsletter"};
    return std::ranges::any_of(expected, [error](std::string_view part) { return error.find(part) != error.npos; });
}

void CollectTargets(Node& node, std::vector<Node*>& targets) {
    if (!node.IsActive() || !node.IsVisible()) return;
    const auto* const button = dynamic_cast<Button*>(&node);
    if (button ? button->IsEnabled() : node.Tapped.HasHandlers() || dynamic_cast<TextField*>(&node))
        targets.push_back(&node);
    for (Node* const inner : node.Nodes()) CollectTargets(*inner, targets);
}

}  // namespace

const std::vector<RandomPlayer::Action> RandomPlayer::actions = {
    {600, "taps", &RandomPlayer::TapSomething},
    {60, "taps twice", &RandomPlayer::TapTwice},
    {150, "taps anywhere", &RandomPlayer::TapAnywhere},
    {80, "reads on", &RandomPlayer::ReadSome},
    {12, "reads to the end", &RandomPlayer::ReadChapter},
    {60, "goes back", &RandomPlayer::GoBack},
    {50, "swipes", &RandomPlayer::Swipe},
    {20, "types", &RandomPlayer::Type},
    {50, "waits", &RandomPlayer::Wait},
    {4, "network", &RandomPlayer::SwitchNetwork},
    {6, "services", &RandomPlayer::ChangeServices},
    {3, "another language", &RandomPlayer::ChangeLanguage},
    {4, "resizes the screen", &RandomPlayer::ResizeScreen},
    {5, "switches to another app", &RandomPlayer::SwitchAway},
    {3, "restarts", &RandomPlayer::Restart},
    {6, "kills", &RandomPlayer::Kill},
};

RandomPlayer::RandomPlayer(unsigned seed)
    : generator(seed),
      game(0.05f, seed % 4 == 3 ? TestGame::Player::New : TestGame::Player::Known),
      isClockRight(seed % 3 != 0),
      buys(seed % 2 == 0) {
    // Most features are on. Which ones are off depends on the seed.
    const std::filesystem::path file = GameProcess::ResourceFolder() / "content/config/remote_defaults.json";
    const boost::json::value defaults = ParseJson(ReadFile(file).value());
    for (const auto& [key, value] : defaults.as_object())
        if (key.starts_with("Enable") && value.is_string())
            game.SetRemoteValue(key, seed % 5 == 0 || RandomBelow(6) ? "1" : "0");
    for (const char* const key : {"EnableRemoveContent", "EnableHardwallForMen"}) game.SetRemoteValue(key, "0");
}

void RandomPlayer::StartGame() {
    DisconnectAll();
    errors = game.Errors().size();
    game->engine.loop.SetNow(now);
    Random::Get().Seed(generator());
    if (!RandomBelow(3)) game->platform.links.first = Pick(links);
    game.AllowDailyRewardPopUp(RandomBelow(2));
    EventsManager& events = EventsManager::Get();
    events.Subscribe<CurrencyAddedEvent>(this, [this](const CurrencyAddedEvent& added) {
        (added.currency == Currency::Diamonds ? expected.diamonds : expected.tickets) += added.amount;
        hasBalanceChanged = true;
        Log(fmt::format("  + {} {}", added.amount, added.currency == Currency::Diamonds ? "diamonds" : "tickets"));
    });
    events.Subscribe<CurrencySpentEvent>(this, [this](const CurrencySpentEvent& spent) {
        (spent.currency == Currency::Diamonds ? expected.diamonds : expected.tickets) -= spent.amount;
        hasBalanceChanged = true;
        Log(fmt::format("  - {} {} for {} {} {}", spent.amount,
                        spent.currency == Currency::Diamonds ? "diamonds" : "tickets", spent.reason.kind,
                        spent.reason.itemName, spent.reason.itemDetail));
    });
    StoreClient::Get().Responded.Connect(this, [this](const StoreResponse& response) {
        if (!response.failure) payments.insert(response.transaction);
        Log(fmt::format("  store: {} {}", response.product, response.failure ? "refused" : "paid"));
    });
    OnGameCreated();
    game->Start();
    for (int taps = 0; !game.RunUntil([] { return GameManager::Get().StartupCompleted; }, 2); ++taps) {
        if (taps == 100) return Fail("the game does not start");
        TapSomething();
    }
    screen.clear();
    unchangedSteps = 0;
    ChangeServices();
}

void RandomPlayer::Log(const std::string& what) {
    if (std::getenv("AT_RANDOM_TRAIL")) std::cout << what << std::endl;
    recentSteps.push_back(what);
    if (recentSteps.size() > 60) recentSteps.pop_front();
}

void RandomPlayer::Fail(const std::string& what) {
    std::string steps;
    for (const std::string& step : recentSteps) steps += "\n    " + step;
    ADD_FAILURE() << what << "\n  on " << Screen() << "\n  after" << steps;
}

std::string RandomPlayer::Screen() {
    std::string name(ScenesService::Active());
    for (const DefaultWindow* const window : WindowsManager::GetOpenWindows()) name += " > " + window->analyticName;
    return name;
}

// Prefers nodes that were tapped rarely, and mostly chooses from the top window.
Node* RandomPlayer::PickNode() {
    DefaultWindow* const top = WindowsManager::GetTopWindow();
    std::vector<Node*> targets;
    CollectTargets(top && RandomBelow(20) ? top->Root() : Stage::Get().Root(), targets);
    if (targets.empty()) return nullptr;
    Node* picked = nullptr;
    int fewestTaps = 0;
    for (int i = 0; i < 3; ++i) {
        Node* const node = Pick(targets);
        const int times = tapped[Screen() + node->name];
        if (!picked || times < fewestTaps) {
            picked = node;
            fewestTaps = times;
        }
    }
    ++tapped[Screen() + picked->name];
    return picked;
}

void RandomPlayer::TapSomething() {
    if (Screen().ends_with("SwiperCard") && RandomBelow(2)) return Swipe();
    Node* const node = PickNode();
    if (!node) return TapAnywhere();
    Log("  " + node->name);
    game.Tap(*node);
    game.RunFor(RandomBelow(3) ? 0.4 : frame);
}

void RandomPlayer::TapTwice() {
    Node* const node = PickNode();
    if (!node) return;
    Log("  " + node->name);
    const Vec at = node->OnStage().Middle();
    game->engine.stage.input.Tap(at);
    game.RunFor(frame * RandomBelow(8));
    game->engine.stage.input.Tap(at);
    game.RunFor(frame);
}

void RandomPlayer::TapAnywhere() {
    const Vec size = game->engine.screen.Size();
    game->engine.stage.input.Tap(Vec{static_cast<float>(RandomBelow(static_cast<int>(size.x))),
                                     static_cast<float>(RandomBelow(static_cast<int>(size.y)))});
    game.RunFor(0.4);
}

// Reads a part of the story and chooses answers, until a window opens or the balance changes.
void RandomPlayer::ReadSome() {
    if (!ScenesService::IsGameSceneActive()) return TapSomething();
    for (int taps = 5 + RandomBelow(40); taps > 0 && !WindowsManager::GetTopWindow() && !hasBalanceChanged; --taps) {
        std::vector<Node*> answers;
        CollectTargets(Stage::Get().Root(), answers);
        const std::set<std::string_view> names = {"free", "paid", "option"};
        std::erase_if(answers, [&names](const Node* node) { return !names.contains(node->name); });
        if (answers.empty())
            game->engine.stage.input.Tap(Vec{540, 700});
        else
            game.Tap(*Pick(answers));
        game.RunFor(0.4);
    }
}

// Reads a chapter to its end, and leaves every window that opens on the way.
void RandomPlayer::ReadChapter() {
    for (const char* const button : {"book", "play"})
        if (!ScenesService::IsGameSceneActive() && game.Find(button)) {
            game.Tap(button);
            game.RunFor(3);
        }
    for (int pieces = 0; pieces < 40 && ScenesService::IsGameSceneActive(); ++pieces) {
        hasBalanceChanged = false;
        ReadSome();
        Check();
        if (!WindowsManager::GetTopWindow()) continue;
        Log("  " + Screen());
        LeaveTopWindow();
    }
}

void RandomPlayer::GoBack() {
    game.Press(Key::Escape);
    game.RunFor(frame * RandomBelow(20));
}

void RandomPlayer::Swipe() {
    const Vec start{static_cast<float>(100 + RandomBelow(880)), static_cast<float>(200 + RandomBelow(1200))};
    const int height = RandomBelow(2) ? 2400 : 100;  // pages scroll up and down, cards are swiped sideways
    const Vec distance{static_cast<float>(RandomBelow(1400) - 700),
                       static_cast<float>(RandomBelow(height) - height / 2)};
    Input& input = game->engine.stage.input;
    input.PointerDown(start);
    for (int i = 1; i <= 4; ++i) {
        input.PointerMove({start.x + distance.x * i / 4, start.y + distance.y * i / 4});
        game.RunFor(frame);
    }
    input.PointerUp({start.x + distance.x, start.y + distance.y});
    game.RunFor(0.3);
}

void RandomPlayer::Type() {
    static const std::vector<std::string> texts = {"Mia", "a@example.org", "x", " ", "100 <b>%s", "Zoë “7”"};
    game->engine.stage.input.TypeText(Pick(texts));
    game.Press(RandomBelow(2) ? Key::Enter : Key::Backspace);
}

void RandomPlayer::Wait() { game.RunFor(1 + RandomBelow(12)); }

void RandomPlayer::SwitchNetwork() {
    Http& http = game->engine.http;
    http.SetReachable(!http.IsReachable());
    Log(http.IsReachable() ? "  there" : "  gone");
}

// Makes the store, the ads and the memberships fail, give no response, or ask the player as usual.
void RandomPlayer::ChangeServices() {
    const int mood = RandomBelow(8);
    Log(fmt::format("  mood {}", mood));
    StoreClient::Get().forced.reset();
    AdsClient::Get().forced.reset();
    Memberships::Get().forced.reset();
    if (!buys) {
        StoreClient::Get().forced = {.failure = StoreFailure::UserCancelled, .isSilent = false};
        Memberships::Get().forced = {.error = Memberships::cancelled, .isSilent = false};
    } else if (mood == 0)
        StoreClient::Get().forced = {.failure = StoreFailure::PaymentDeclined, .isSilent = false};
    if (mood == 1) StoreClient::Get().forced = {.failure = std::nullopt, .isSilent = true};
    if (mood == 2) StoreClient::Get().forced = {.failure = std::nullopt, .isSilent = false};
    if (mood == 3) Memberships::Get().forced = {.error = "declined", .isSilent = false};
    if (mood == 4) Memberships::Get().forced = {.error = "", .isSilent = true};
    SupportDesk::Get().forced.reset();
    if (mood == 5) SupportDesk::Get().forced = HttpResponse{.status = 500};
    if (mood < 5) AdsClient::Get().forced = static_cast<AdsClient::Forced>(RandomBelow(5));
}

void RandomPlayer::ChangeLanguage() {
    const std::vector<const Language*> languages = Localization::Offered();
    Localization::SetLanguage(Pick(languages)->code);
    game.RunFor(0.2);
}

void RandomPlayer::ResizeScreen() {
    static const std::vector<Vec> shapes = {{1080, 1920}, {1536, 2048}, {1080, 2520}, {1080, 2400}};
    const Vec& shape = Pick(shapes);
    game->engine.screen.Resize({shape.x * 0.05f, shape.y * 0.05f});
    game.RunFor(0.2);
}

double RandomPlayer::HoursUntilNextPlay() {
    static const std::vector<double> hours = {0, 0.1, 1, 3, 20, 24, 24, 26, 50, 24 * 8, 24 * 35, -3, -24};
    const double change = Pick(hours);
    return isClockRight ? std::abs(change) : change;
}

void RandomPlayer::ChangeTime() {
    now = game->engine.loop.Now().PlusSeconds(3600 * HoursUntilNextPlay());
    Log("  " + now.ToText());
}

void RandomPlayer::SwitchAway() {
    game->engine.loop.SetFocused(false);
    if (RandomBelow(2)) game->engine.loop.SetPaused(true);
    game.RunFor(0.2);
    ChangeTime();
    game->engine.loop.SetNow(now);
    if (!RandomBelow(3)) game->platform.links.Opened.Raise(Pick(links));
    game->engine.loop.SetPaused(false);
    game->engine.loop.SetFocused(true);
    game.RunFor(1.1);  // once a second the game checks whether a new day has begun
}

void RandomPlayer::Restart() {
    ChangeTime();
    game.Restart([this] { WhileClosed(); });  // what the game still gives while it closes counts
    StartGame();
}

void RandomPlayer::Kill() {
    game.SimulateKill();
    const Balance balance = expected;
    const std::set<std::string> paid = payments;
    ChangeTime();
    game.Restart([&] {
        expected = balance;
        payments = paid;
        WhileClosed();
    });
    StartGame();
}

// Every payment is delivered once, but not necessarily at once.
void RandomPlayer::CheckPayments(bool isAllDelivered) {
    std::size_t paid = payments.size();
    const boost::json::value accounts = ParseJson(ReadFile(game.folder / "cloud/memberships.json").value_or("{}"));
    for (const auto& [user, account] : accounts.as_object()) paid += account.at("contracts").as_array().size();
    const auto delivered = static_cast<std::size_t>(*UserData::Get().purchasingData.madePurchaseTotalCount);
    if (delivered > paid || (isAllDelivered && delivered < paid))
        Fail(fmt::format("{} payments were delivered {} times", paid, delivered));
}

// Every paid membership gives the player its access.
void RandomPlayer::CheckMemberships() {
    game->engine.http.SetReachable(true);
    Task<MembershipCustomer> asked = Memberships::Get().Restore();
    if (!game.RunUntil([&asked] { return asked.IsDone(); })) return Fail("the memberships can't be read");
    for (const MembershipContract& contract : asked.Take().active)
        if (const auto kind = KindOf(contract.package); kind && !SubscriptionService::Get().HasAccess(*kind))
            Fail("no access in spite of " + contract.package.product);
}

// Rewards that a player gets only once, or once a day, are not given more often.
void RandomPlayer::CheckRewards() {
    const std::set<std::string_view> onlyOnce = {"onboarding", "achievement", "email", "web_purchase"};
    const std::set<std::string_view> daily = {"Day7modal", "premium_daily"};
    std::map<std::string, int> given;
    for (const boost::json::object& event : game.Events()) {
        if (event.at("event") != "reward_claimed_2") continue;
        const boost::json::object& reward = event.at("parameters").as_object();
        const std::string source(reward.at("source").as_string());
        std::string name = fmt::format("{} {}", source, std::string(reward.at("type").as_string()));
        if (const auto* const detail = reward.if_contains("detail")) name += " " + std::string(detail->as_string());
        if (daily.contains(source))
            name += " " + std::string(event.at("time").as_string()).substr(0, 10);
        else if (!onlyOnce.contains(source))
            continue;
        if (++given[name] > 1 && isClockRight) Fail("given twice: " + name);
    }
}

// Leaves the top window by taps and the back key. Every window must allow that.
void RandomPlayer::LeaveTopWindow() {
    const Ref<DefaultWindow> top(WindowsManager::GetTopWindow());
    const auto isThere = [&top] { return top && top.Get() == WindowsManager::GetTopWindow(); };
    for (int i = 0; isThere(); ++i) {
        if (i == 80) return Fail("this window can't be left");
        if (i == 40) game->engine.http.SetReachable(true);  // a window that asks for the network may wait for it
        if (i > 40) {  // random taps may leave a name blank, or decline a look again and again
            game->engine.stage.input.TypeText("Mia");
            game.Press(Key::Enter);
        }
        if (i % 4)
            TapSomething();
        else
            GoBack();
        game.RunFor(0.5);
    }
}

void RandomPlayer::Check() {
    const UserData& data = UserData::Get();
    if (data.currencyData.diamondsAmount != expected.diamonds || data.currencyData.ticketsAmount != expected.tickets) {
        Fail(fmt::format("the player has {} diamonds and {} tickets instead of {} and {}",
                         *data.currencyData.diamondsAmount, *data.currencyData.ticketsAmount, expected.diamonds,
                         expected.tickets));
        expected.diamonds = data.currencyData.diamondsAmount;
        expected.tickets = data.currencyData.ticketsAmount;
    }
    if (std::min(expected.diamonds, expected.tickets) < 0) Fail("more was spent than the player had");
    CheckPayments(false);
    std::string seen = Screen();
    for (const std::string& text : game.Texts()) {
        seen += text;
        if (text.find("TXT_") != std::string::npos || text.find("{0}") != std::string::npos)
            Fail("a text says " + text);
    }
    if (seen != screen) {
        unchangedSteps = 0;
        unchangedSince = FrameLoop::Get().RealTime();
    }
    screen = std::move(seen);
    if (++unchangedSteps > 60 && FrameLoop::Get().RealTime() > unchangedSince + 150)
        Fail("nothing changes the screen any more");

    const std::vector<std::string> all = game.Errors();
    for (; errors < all.size(); ++errors)
        if (!IsExpected(all[errors])) Fail("an error: " + all[errors]);
}

void RandomPlayer::Play(int steps) {
    StartGame();
    UserData::Get().currencyData.AddDiamonds(3000);
    UserData::Get().currencyData.AddTickets(50);
    game.RunFor(savingTime);  // so that a kill doesn't lose them
    int sum = 0;
    for (const Action& action : actions) sum += action.weight;
    for (int step = 0; step < steps && !testing::Test::HasFailure(); ++step) {
        int drawn = RandomBelow(sum);
        const Action* action = actions.data();
        for (; drawn >= action->weight; ++action) drawn -= action->weight;
        Log(fmt::format("{} {}: {}", step, Screen(), action->name));
        hasBalanceChanged = false;
        const bool isPaying = Screen().ends_with("EditorPurchaserWindow");
        (this->*action->act)();
        Check();
        if ((hasBalanceChanged || isPaying) && !RandomBelow(5)) Kill();  // at the worst moment
        if (step % 20 == 19) LeaveTopWindow();
        AfterStep();
    }
    if (!testing::Test::HasFailure()) CheckAtEnd();
}

int RandomPlayer::Steps(int usual) {
    const char* const own = std::getenv("AT_RANDOM_STEPS");
    return own ? std::atoi(own) : usual;
}

std::vector<unsigned> RandomPlayer::Seeds(std::vector<unsigned> usual) {
    const char* const own = std::getenv("AT_RANDOM");
    return own ? std::vector{static_cast<unsigned>(std::atoi(own))} : usual;
}

void RandomPlayer::CheckAtEnd() {
    Restart();
    Memberships::Get().forced.reset();
    game.RunFor(60);
    CheckPayments(true);
    CheckMemberships();
    CheckRewards();
}

}  // namespace Quenvel
