#include "tests/helpers/test_game.h"

#include <gtest/gtest.h>
#include <unistd.h>

#include <cstdlib>
#include <set>

#include "app/game/startup/starter.h"
#include "app/game/startup/startup_hooks.h"
#include "core/config/remote_config_provider.h"
#include "core/game_manager.h"
#include "core/scenes/scenes_service.h"
#include "engine/net/json_lines.h"
#include "engine/storage/files.h"
#include "engine/text/json.h"
#include "engine/view/scroll.h"
#include "engine/view/text.h"
#include "ui/windows/windows_manager.h"
#include "userdata/local_settings.h"
#include "userdata/sections/currency_data.h"
#include "userdata/sections/onboarding_data.h"
#include "userdata/sections/small_sections.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

constexpr double frame = 1.0 / 30;

std::filesystem::path MakeFolder() {
    std::string pattern = std::filesystem::temp_directory_path() / "quenvel-XXXXXX";
    return mkdtemp(pattern.data());
}

void CollectTexts(Node& node, std::vector<std::string>& texts) {
    if (!node.IsActive() || !node.IsVisible()) return;
    if (const Text* const text = dynamic_cast<Text*>(&node)) texts.push_back(text->GetText());
    for (Node* const inner : node.Nodes()) CollectTexts(*inner, texts);
}

// Replaces the onboarding: gives the welcome reward and opens the library.
void EnterLibrary() {
    UserData& data = UserData::Get();
    if (!data.onboardingData.rewardReceived) {
        data.onboardingData.rewardReceived.Set(true);
        data.contentReleaseUserData.newReleasesTutorialShown.Set(true);  // this tutorial would cover the library
        data.currencyData.AddDiamonds(RemoteConfigProvider::GetOrDefault<int>(keys::StartingDiamonds));
    }
    ScenesService::Get().LoadMenuScene([] {
        GameManager::Get().CloseSplashWindow();
        GameManager::Get().StartupCompleted = true;
    });
}

// Scrolls until the node is visible between the screen's upper edge and the menu's tabs.
void ScrollIntoView(Node& node) {
    constexpr float first = 160, last = 1700;
    for (Node* outer = node.ParentNode(); outer; outer = outer->ParentNode()) {
        Scroll* const page = dynamic_cast<Scroll*>(outer);
        const Rect place = node.OnStage();
        if (!page || page->Rules().flow == Flow::Row || (place.y >= first && place.y + place.h <= last)) continue;
        page->SetOffset(page->Offset() + place.y - 700);
        Stage::Get().LayOut();
    }
}

}  // namespace

TestGame::TestGame(float pixelsPerUnit, Player player)
    : folder(MakeFolder()), killed(folder.string() + "-killed"), scale(pixelsPerUnit), player(player) {
    Make();
    // These offers open by themselves, and would cover the menu and the ends of chapters in every test.
    SetRemoteValue("EnablePremiumSubscription", "0");
    SetRemoteValue("EnablePremiumForCheapUsers", "0");
}

TestGame::~TestGame() {
    process.reset();
    const std::vector<std::string> errors = Errors();
    for (const std::string& error : std::set(errors.begin(), errors.end()))
        if (error.starts_with("Layout") && !error.ends_with("no such layout")) ADD_FAILURE() << error;
    std::filesystem::remove_all(folder);
    std::filesystem::remove_all(killed);
}

void TestGame::SetRemoteValue(const std::string& key, const boost::json::value& value) {
    const std::filesystem::path file = folder / "cloud/remote_values.json";
    const std::optional<std::string> text = ReadFile(file);
    boost::json::object values = text ? ParseJson(*text).as_object() : boost::json::object();
    values[key] = value;
    WriteFile(file, ToJson(values));
}

void TestGame::Make() {
    process.emplace(GameOptions{.data = folder,
                                .screen = {.isOffscreen = true, .scale = scale},
                                .sound = Audio::Output::Silence,
                                .cloud = cloud.value_or("")});
    process->engine.loop.SetNow(now);
    // Pictures that another test of this run has drawn are not drawn again.
    if (const char* const drawn = std::getenv("DRAWN_PICTURES")) SetPixelCacheFolder(drawn, std::size_t{8} << 30);
    AllowDailyRewardPopUp(false);
    if (player == Player::Known) StartupHooks::Get().startOnboarding = EnterLibrary;
}

void TestGame::AllowDailyRewardPopUp(bool isOn) {
    LocalSettings::ThisRun().canShowDaySevenWindowAfterOnboarding = isOn;
}

void TestGame::Start() {
    process->Start();
    EXPECT_TRUE(RunUntil([] { return GameManager::Get().StartupCompleted; }));
}

void TestGame::RunFor(double seconds) {
    for (double elapsed = 0; elapsed < seconds - 1e-9; elapsed += frame) {
        process->engine.jobs.WaitUntilIdle();
        process->engine.loop.Step(frame);
    }
}

bool TestGame::RunUntil(const std::function<bool()>& condition, double seconds) {
    for (double elapsed = 0; !condition(); elapsed += frame) {
        if (elapsed >= seconds) return false;
        RunFor(frame);
    }
    return true;
}

Node* TestGame::Find(std::string_view name) {
    Node* found = nullptr;
    const std::function<void(Node&)> visit = [&](Node& node) {
        if (!node.IsActive() || !node.IsVisible()) return;
        if (node.name == name) found = &node;
        for (Node* const inner : node.Nodes()) visit(*inner);
    };
    visit(process->engine.stage.Root());
    return found;
}

void TestGame::Tap(std::string_view name) {
    Node* const node = Find(name);
    if (node)
        Tap(*node);
    else
        ADD_FAILURE() << "there is nothing to tap with the name " << name;
}

void TestGame::WaitUntilInteractive(const Node* node) {
    RunUntil([node = Ref<const Node>(node)] { return !node || node->IsInteractive(); }, 0.6);
}

void TestGame::Tap(Node& node) {
    const Ref<Node> tapped(node);
    WaitUntilInteractive(&node);
    if (!tapped) return;
    process->engine.stage.LayOut();
    ScrollIntoView(node);
    process->engine.stage.input.Tap(node);
    RunFor(frame);
}

void TestGame::Press(Key key) {
    if (const DefaultWindow* const top = WindowsManager::GetTopWindow()) WaitUntilInteractive(&top->Root());
    process->engine.stage.input.PressKey({.key = key});
    RunFor(frame);
}

std::vector<std::string> TestGame::Texts() {
    std::vector<std::string> texts;
    CollectTexts(process->engine.stage.Root(), texts);
    return texts;
}

std::vector<boost::json::object> TestGame::Events() const {
    std::vector<boost::json::object> events;
    for (const boost::json::value& line : ReadJsonLines(process->folders.cloud / "outbox" / "product_analytics.jsonl"))
        if (line.as_object().contains("event")) events.push_back(line.as_object());
    return events;
}

std::vector<std::string> TestGame::EventNames() const {
    std::vector<std::string> names;
    for (const boost::json::object& event : Events()) names.emplace_back(event.at("event").as_string());
    return names;
}

std::vector<std::string> TestGame::EventValues(std::string_view event, std::string_view parameter) const {
    std::vector<std::string> values;
    for (const boost::json::object& sent : Events()) {
        if (sent.at("event").as_string() != event) continue;
        const boost::json::value& value = sent.at("parameters").at(parameter);
        values.push_back(value.is_string() ? std::string(value.get_string()) : boost::json::serialize(value));
    }
    return values;
}

std::vector<std::string> TestGame::Errors() const {
    std::vector<std::string> errors;
    for (const boost::json::value& line : ReadJsonLines(folder / "cloud/outbox/crash_reports.jsonl"))
        errors.emplace_back(line.at("error").as_string());
    return errors;
}

void TestGame::Picture(const std::string& name) {
    RunFor(frame);  // draws what has just loaded
    if (const char* const pictures = std::getenv("PICTURES"))
        process->engine.screen.SavePicture(std::filesystem::path(pictures) / (name + ".png"));
}

void TestGame::SimulateKill() {
    process->engine.jobs.WaitUntilIdle();
    std::filesystem::remove_all(killed);
    std::filesystem::copy(folder, killed, std::filesystem::copy_options::recursive);
}

void TestGame::Close() {
    now = process->engine.loop.Now();
    const bool isKilled = std::filesystem::exists(killed);
    if (isKilled) process->engine.http.SetReachable(false);  // a killed game sends nothing more
    process.reset();                                         // saves all data
    if (!isKilled) return;
    std::filesystem::remove_all(folder);
    std::filesystem::rename(killed, folder);
}

void TestGame::Restart(const std::function<void()>& between) {
    Close();
    if (between) between();
    Make();
}

void TestGame::Reinstall() {
    Close();
    std::filesystem::remove_all(folder / "device");
    Make();
}

}  // namespace Quenvel
