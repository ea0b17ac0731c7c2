#include <gtest/gtest.h>

#include <cstdlib>
#include <deque>
#include <iostream>
#include <random>
#include <set>

#include "core/config/remote_config_provider.h"
#include "core/game_core.h"
#include "core/scenes/scenes_service.h"
#include "core/utils/random.h"
#include "economy/memberships/subscription_service.h"
#include "engine/storage/files.h"
#include "engine/text/json.h"
#include "engine/view/text_field.h"
#include "tests/support/test_game.h"
#include "ui/localization/localization.h"
#include "ui/windows/windows_manager.h"
#include "userdata/events.h"
#include "userdata/sections/currency_data.h"
#include "userdata/sections/purchasing_data.h"
#include "userdata/user_data.h"

namespace Quenvel {
namespace {

constexpr double frame = 1.0 / 30;

// Somebody who taps, types, swipes, goes back, loses the network, travels in time and kills the game. After each step
// the game must have what its events told: everything given, spent and paid.
//     ./test '*AtRandom*'                                   some seeds
//     AT_RANDOM=7 ./test '*AtRandom*'                       seed 7 alone, the same each time
//     AT_RANDOM=7 AT_RANDOM_STEPS=5000 ./test '*AtRandom*'  for longer
class RandomPlayer : public Owner {
  public:
    explicit RandomPlayer(unsigned seed);
    void Play(int steps);

  private:
    struct Balance {
        int diamonds = 0;
        int tickets = 0;
    };

    // What may be done next, by how often.
    struct Action {
        int weight;
        const char* name;
        void (RandomPlayer::*act)();
    };
    static const std::vector<Action> actions;
    void TapSomething();
    void TapTwice();
    void TapAnywhere();
    void ReadOn();
    void ReadToTheEnd();
    void GoBack();
    void Swipe();
    void Type();
    void Wait();
    void SwitchNetwork();
    void ChangeServices();
    void ChangeLanguage();
    void TurnPhone();
    void SwitchAway();
    void Restart();
    void Kill();

    int Below(int count) { return static_cast<int>(chance() % static_cast<unsigned>(count)); }
    template <class List>
    auto& Pick(List& list) {
        return list[static_cast<std::size_t>(Below(static_cast<int>(list.size())))];
    }
    Node* PickNode();
    void Note(const std::string& what);
    void Begin();
    void ChangeTime();
    void Check();
    void CheckPayments(bool isAllDelivered);
    void CheckMemberships();
    void CheckPresents();
    void Leave();
    std::string Screen();
    void Fail(const std::string& what);

    std::mt19937 chance;
    TestGame game;
    DateTime now{2026, 3, 2, 12, 0, 0};
    const bool clockIsRight;         // it is never set back
    const bool buys;                 // with real money
    Balance expected;                // by what the events told
    std::set<std::string> payments;  // by the store's transactions
    bool wasPaid = false;            // in this step something was given or spent
    std::map<std::string, int> tapped;
    std::deque<std::string> trail;
    std::string screen;
    int sameScreen = 0;  // steps in which nothing has changed
    double sameSince = 0;
    std::size_t errors = 0;
};

const std::vector<std::string> links = {"quenvel://open?window=shop",
                                        "quenvel://open?window=subscription",
                                        "quenvel://open?window=daily_spin",
                                        "quenvel://open?window=challenges",
                                        "quenvel://open?book=night_train",
                                        "quenvel://open?book=unknown&window=unknown",
                                        "quenvel://data?purchase=quenvel.hearts.1d&diamonds=90",
                                        "quenvel://data?offering=premium_month&access=premium&diamonds=10"};

// The player cut the network, silenced a service or read the terms for long.
bool IsPlayersDoing(std::string_view error) {
    constexpr std::string_view expected[] = {"no network", "service doesn't answer", "stage of the start has not ended",
                                             "The chat with", "Post request failed"};
    return std::ranges::any_of(expected, [error](std::string_view part) { return error.find(part) != error.npos; });
}

void CollectTargets(Node& node, std::vector<Node*>& targets) {
    if (!node.IsActive() || !node.IsVisible()) return;
    const auto* const button = dynamic_cast<Button*>(&node);
    if (button ? button->IsEnabled() : node.Tapped.HasHandlers() || dynamic_cast<TextField*>(&node))
        targets.push_back(&node);
    for (Node* const inner : node.Nodes()) CollectTargets(*inner, targets);
}

const std::vector<RandomPlayer::Action> RandomPlayer::actions = {
    {600, "taps", &RandomPlayer::TapSomething},
    {60, "taps twice", &RandomPlayer::TapTwice},
    {150, "taps anywhere", &RandomPlayer::TapAnywhere},
    {80, "reads on", &RandomPlayer::ReadOn},
    {12, "reads to the end", &RandomPlayer::ReadToTheEnd},
    {60, "goes back", &RandomPlayer::GoBack},
    {50, "swipes", &RandomPlayer::Swipe},
    {20, "types", &RandomPlayer::Type},
    {50, "waits", &RandomPlayer::Wait},
    {4, "network", &RandomPlayer::SwitchNetwork},
    {6, "services", &RandomPlayer::ChangeServices},
    {3, "another language", &RandomPlayer::ChangeLanguage},
    {4, "turns the phone", &RandomPlayer::TurnPhone},
    {5, "switches to another app", &RandomPlayer::SwitchAway},
    {3, "restarts", &RandomPlayer::Restart},
    {6, "kills", &RandomPlayer::Kill},
};

RandomPlayer::RandomPlayer(unsigned seed)
    : chance(seed),
      game(0.05f, seed % 4 == 3 ? TestGame::Player::New : TestGame::Player::Known),
      clockIsRight(seed % 3 != 0),
      buys(seed % 2 == 0) {
    // Most features are on, in another mixture each time.
    const std::filesystem::path file = GameProcess::ResourceFolder() / "content/config/remote_defaults.json";
    const boost::json::value defaults = ParseJson(ReadFile(file).value());
    for (const auto& [key, value] : defaults.as_object())
        if (key.starts_with("Enable") && value.is_string()) game.SetRemote(key, seed % 5 == 0 || Below(6) ? "1" : "0");
    for (const char* const key : {"EnableRemoveContent", "EnableHardwallForMen"}) game.SetRemote(key, "0");
    Begin();
}

void RandomPlayer::Begin() {
    DisconnectAll();
    errors = game.Errors().size();
    game->engine.loop.SetNow(now);
    Game::The<Random>().Seed(chance());
    if (!Below(3)) game->platform.links.first = Pick(links);
    game.ShowDailyPresents(Below(2));
    EventsManager& events = GameCore::Events();
    events.Subscribe<CurrencyAddedEvent>(this, [this](const CurrencyAddedEvent& added) {
        (added.currency == Currency::Diamonds ? expected.diamonds : expected.tickets) += added.amount;
        wasPaid = true;
        Note(fmt::format("  + {} {}", added.amount, added.currency == Currency::Diamonds ? "diamonds" : "tickets"));
    });
    events.Subscribe<CurrencySpentEvent>(this, [this](const CurrencySpentEvent& spent) {
        (spent.currency == Currency::Diamonds ? expected.diamonds : expected.tickets) -= spent.amount;
        wasPaid = true;
        Note(fmt::format("  - {} {} for {} {} {}", spent.amount,
                         spent.currency == Currency::Diamonds ? "diamonds" : "tickets", spent.reason.kind,
                         spent.reason.itemName, spent.reason.itemDetail));
    });
    StoreClient::Get().Answered.Connect(this, [this](const StoreAnswer& answer) {
        if (!answer.failure) payments.insert(answer.transaction);
        Note(fmt::format("  store: {} {}", answer.product, answer.failure ? "refused" : "paid"));
    });
    game->Start();
    for (int taps = 0; !game.RunUntil([] { return GameCore::Manager().StartupCompleted; }, 2); ++taps) {
        if (taps == 100) return Fail("the game does not start");
        TapSomething();
    }
    screen.clear();
    sameScreen = 0;
    ChangeServices();
}

void RandomPlayer::Note(const std::string& what) {
    if (std::getenv("AT_RANDOM_TRAIL")) std::cout << what << std::endl;
    trail.push_back(what);
    if (trail.size() > 60) trail.pop_front();
}

void RandomPlayer::Fail(const std::string& what) {
    std::string steps;
    for (const std::string& step : trail) steps += "\n    " + step;
    ADD_FAILURE() << what << "\n  on " << Screen() << "\n  after" << steps;
}

std::string RandomPlayer::Screen() {
    std::string name(ScenesService::Active());
    for (const DefaultWindow* const window : WindowsManager::GetOpenWindows()) name += " > " + window->analyticName;
    return name;
}

// What was seldom tapped comes first, mostly in what lies in front.
Node* RandomPlayer::PickNode() {
    DefaultWindow* const top = WindowsManager::GetTopWindow();
    std::vector<Node*> targets;
    CollectTargets(top && Below(20) ? top->Root() : Stage::Get().Root(), targets);
    if (targets.empty()) return nullptr;
    Node* picked = nullptr;
    int least = 0;
    for (int i = 0; i < 3; ++i) {
        Node* const node = Pick(targets);
        const int times = tapped[Screen() + node->name];
        if (!picked || times < least) {
            picked = node;
            least = times;
        }
    }
    ++tapped[Screen() + picked->name];
    return picked;
}

void RandomPlayer::TapSomething() {
    if (Screen().ends_with("SwiperCard") && Below(2)) return Swipe();
    Node* const node = PickNode();
    if (!node) return TapAnywhere();
    Note("  " + node->name);
    game.Tap(*node);
    game.RunFor(Below(3) ? 0.4 : frame);
}

void RandomPlayer::TapTwice() {
    Node* const node = PickNode();
    if (!node) return;
    Note("  " + node->name);
    const Vec at = node->OnStage().Middle();
    game->engine.stage.input.Tap(at);
    game.RunFor(frame * Below(8));
    game->engine.stage.input.Tap(at);
    game.RunFor(frame);
}

void RandomPlayer::TapAnywhere() {
    const Vec size = game->engine.screen.Size();
    game->engine.stage.input.Tap(
        Vec{static_cast<float>(Below(static_cast<int>(size.x))), static_cast<float>(Below(static_cast<int>(size.y)))});
    game.RunFor(0.4);
}

// Through a piece of the story, to whatever lies over it, with each answer that it asks for.
void RandomPlayer::ReadOn() {
    if (!ScenesService::IsGameSceneActive()) return TapSomething();
    for (int taps = 5 + Below(40); taps > 0 && !WindowsManager::GetTopWindow() && !wasPaid; --taps) {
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

// Of a chapter, past all that opens over it.
void RandomPlayer::ReadToTheEnd() {
    for (const char* const way : {"book", "play"})
        if (!ScenesService::IsGameSceneActive() && game.Find(way)) {
            game.Tap(way);
            game.RunFor(3);
        }
    for (int pieces = 0; pieces < 40 && ScenesService::IsGameSceneActive(); ++pieces) {
        wasPaid = false;
        ReadOn();
        Check();
        if (!WindowsManager::GetTopWindow()) continue;
        Note("  " + Screen());
        Leave();
    }
}

void RandomPlayer::GoBack() {
    game.Press(Key::Escape);
    game.RunFor(frame * Below(20));
}

void RandomPlayer::Swipe() {
    const Vec start{static_cast<float>(100 + Below(880)), static_cast<float>(200 + Below(1200))};
    const int height = Below(2) ? 2400 : 100;  // pages go up and down, cards aside
    const Vec way{static_cast<float>(Below(1400) - 700), static_cast<float>(Below(height) - height / 2)};
    Input& input = game->engine.stage.input;
    input.PointerDown(start);
    for (int i = 1; i <= 4; ++i) {
        input.PointerMove({start.x + way.x * i / 4, start.y + way.y * i / 4});
        game.RunFor(frame);
    }
    input.PointerUp({start.x + way.x, start.y + way.y});
    game.RunFor(0.3);
}

void RandomPlayer::Type() {
    static const std::vector<std::string> texts = {"Mia", "a@example.org", "x", " ", "100 <b>%s", "Zoë “7”"};
    game->engine.stage.input.TypeText(Pick(texts));
    game.Press(Below(2) ? Key::Enter : Key::Backspace);
}

void RandomPlayer::Wait() { game.RunFor(1 + Below(12)); }

void RandomPlayer::SwitchNetwork() {
    Http& http = game->engine.http;
    http.SetReachable(!http.IsReachable());
    Note(http.IsReachable() ? "  there" : "  gone");
}

// The store, the advertisements and the memberships fail, are silent, or ask the player as ever.
void RandomPlayer::ChangeServices() {
    const int mood = Below(8);
    Note(fmt::format("  mood {}", mood));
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
    if (mood == 5) SupportDesk::Get().forced = HttpAnswer{.status = 500};
    if (mood < 5) AdsClient::Get().forced = static_cast<AdsClient::Forced>(Below(5));
}

void RandomPlayer::ChangeLanguage() {
    const std::vector<const Language*> languages = Localization::Offered();
    Localization::SetLanguage(Pick(languages)->code);
    game.RunFor(0.2);
}

void RandomPlayer::TurnPhone() {
    static const std::vector<Vec> shapes = {{1080, 1920}, {1536, 2048}, {1080, 2520}, {1080, 2400}};
    const Vec& shape = Pick(shapes);
    game->engine.screen.Resize({shape.x * 0.05f, shape.y * 0.05f});
    game.RunFor(0.2);
}

void RandomPlayer::ChangeTime() {
    static const std::vector<double> hours = {0, 0.1, 1, 3, 20, 24, 24, 26, 50, 24 * 8, 24 * 35, -3, -24};
    const double way = Pick(hours);
    now = game->engine.loop.Now().PlusSeconds(3600 * (clockIsRight ? std::abs(way) : way));
    Note("  " + now.ToText());
}

void RandomPlayer::SwitchAway() {
    game->engine.loop.SetFocused(false);
    if (Below(2)) game->engine.loop.SetPaused(true);
    game.RunFor(0.2);
    ChangeTime();
    game->engine.loop.SetNow(now);
    if (!Below(3)) game->platform.links.Opened.Raise(Pick(links));
    game->engine.loop.SetPaused(false);
    game->engine.loop.SetFocused(true);
    game.RunFor(1.1);  // once a second the game looks whether a new day has begun
}

void RandomPlayer::Restart() {
    ChangeTime();
    game.Restart();  // what is still given meanwhile counts
    Begin();
}

void RandomPlayer::Kill() {
    game.KillHere();
    const Balance balance = expected;
    const std::set<std::string> paid = payments;
    ChangeTime();
    game.Restart([&] {
        expected = balance;
        payments = paid;
    });
    Begin();
}

// A payment counts once, and sooner or later.
void RandomPlayer::CheckPayments(bool isAllDelivered) {
    std::size_t paid = payments.size();
    const boost::json::value accounts = ParseJson(ReadFile(game.folder / "cloud/memberships.json").value_or("{}"));
    for (const auto& [user, account] : accounts.as_object()) paid += account.at("contracts").as_array().size();
    const auto delivered = static_cast<std::size_t>(*UserData::Get().purchasingData.madePurchaseTotalCount);
    if (delivered > paid || (isAllDelivered && delivered < paid))
        Fail(fmt::format("{} payments were delivered {} times", paid, delivered));
}

// Whoever pays is a member.
void RandomPlayer::CheckMemberships() {
    game->engine.http.SetReachable(true);
    Task<MembershipCustomer> asked = Memberships::Get().Restore();
    if (!game.RunUntil([&asked] { return asked.IsDone(); })) return Fail("nobody knows the memberships");
    for (const MembershipContract& contract : asked.Take().active)
        if (const auto kind = KindOf(contract.package);
            kind && !GameServices::Get<SubscriptionService>().HasAccess(*kind))
            Fail("no member in spite of " + contract.package.product);
}

// What comes once in a lifetime, or once a day, comes no more often.
void RandomPlayer::CheckPresents() {
    const std::set<std::string_view> onlyOnce = {"onboarding", "achievement", "email", "web_purchase"};
    const std::set<std::string_view> daily = {"Day7modal", "premium_daily"};
    std::map<std::string, int> given;
    for (const boost::json::object& event : game.Events()) {
        if (event.at("event") != "reward_claimed_2") continue;
        const boost::json::object& present = event.at("parameters").as_object();
        const std::string source(present.at("source").as_string());
        std::string name = fmt::format("{} {}", source, std::string(present.at("type").as_string()));
        if (const auto* const detail = present.if_contains("detail")) name += " " + std::string(detail->as_string());
        if (daily.contains(source))
            name += " " + std::string(event.at("time").as_string()).substr(0, 10);
        else if (!onlyOnce.contains(source))
            continue;
        if (++given[name] > 1 && clockIsRight) Fail("twice came " + name);
    }
}

// Whatever lies in front, there is a way out of it.
void RandomPlayer::Leave() {
    const Ref<DefaultWindow> top(WindowsManager::GetTopWindow());
    const auto isThere = [&top] { return top && top.Get() == WindowsManager::GetTopWindow(); };
    for (int i = 0; isThere(); ++i) {
        if (i == 80) return Fail("this can't be left");
        if (i == 40) game->engine.http.SetReachable(true);  // what asks for it may wait for it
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
        Fail(fmt::format("{} diamonds and {} tickets are there in place of {} and {}",
                         *data.currencyData.diamondsAmount, *data.currencyData.ticketsAmount, expected.diamonds,
                         expected.tickets));
        expected.diamonds = data.currencyData.diamondsAmount;
        expected.tickets = data.currencyData.ticketsAmount;
    }
    if (std::min(expected.diamonds, expected.tickets) < 0) Fail("more was spent than was there");
    CheckPayments(false);
    std::string seen = Screen();
    for (const std::string& text : game.Texts()) {
        seen += text;
        if (text.find("TXT_") != std::string::npos || text.find("{0}") != std::string::npos)
            Fail("a text says " + text);
    }
    if (seen != screen) {
        sameScreen = 0;
        sameSince = FrameLoop::Get().RealTime();
    }
    screen = std::move(seen);
    if (++sameScreen > 60 && FrameLoop::Get().RealTime() > sameSince + 150) Fail("taps lead nowhere");

    const std::vector<std::string> all = game.Errors();
    for (; errors < all.size(); ++errors)
        if (!IsPlayersDoing(all[errors])) Fail("an error: " + all[errors]);
}

void RandomPlayer::Play(int steps) {
    UserData::Get().currencyData.AddDiamonds(3000);
    UserData::Get().currencyData.AddTickets(50);
    game.RunFor(0.1);  // from here on a kill finds them
    int sum = 0;
    for (const Action& action : actions) sum += action.weight;
    for (int step = 0; step < steps && !testing::Test::HasFailure(); ++step) {
        int drawn = Below(sum);
        const Action* action = actions.data();
        for (; drawn >= action->weight; ++action) drawn -= action->weight;
        Note(fmt::format("{} {}: {}", step, Screen(), action->name));
        wasPaid = false;
        const bool isPaying = Screen().ends_with("EditorPurchaserWindow");
        (this->*action->act)();
        Check();
        if ((wasPaid || isPaying) && !Below(5)) Kill();  // at the worst moment
        if (step % 20 == 19) Leave();
    }
    if (testing::Test::HasFailure()) return;
    Restart();
    Memberships::Get().forced.reset();
    game.RunFor(60);
    CheckPayments(true);
    CheckMemberships();
    CheckPresents();
}

class AtRandom : public testing::TestWithParam<unsigned> {};

TEST_P(AtRandom, TheWholeGameHolds) {
    const char* const steps = std::getenv("AT_RANDOM_STEPS");
    RandomPlayer(GetParam()).Play(steps ? std::atoi(steps) : 150);
}

std::vector<unsigned> Seeds() {
    const char* const own = std::getenv("AT_RANDOM");
    if (own) return {static_cast<unsigned>(std::atoi(own))};
    return {1, 2, 3, 4};
}
INSTANTIATE_TEST_SUITE_P(, AtRandom, testing::ValuesIn(Seeds()), testing::PrintToStringParamName());

}  // namespace
}  // namespace Quenvel
