#pragma once

#include <gtest/gtest.h>

#include <thread>

#include "engine/net/http.h"
#include "engine/text/json.h"
#include "tests/cloud/faulty_connection.h"
#include "tests/helpers/test_game.h"
#include "userdata/cloud/cloud_platform_service.h"
#include "userdata/sections/currency_data.h"
#include "userdata/sections/small_sections.h"

namespace Quenvel {

namespace fs = std::filesystem;

inline const std::string diamonds = "userdata/currencyData/DiamondsAmount/";
inline const std::string tickets = "userdata/currencyData/TicketsAmount/";

// Runs the real game with a real server, which `./test --cloud` starts. Its address is in QUENVEL_CLOUD.
class CloudTest : public testing::Test {
  public:
    using Fault = FaultyConnection::Fault;

    ~CloudTest() override { TestGame::cloud.reset(); }

    // Restarts the game as after a reinstall or on a new device. The store and the membership service keep their data.
    void Wipe() {
        game.Restart([this] {
            fs::remove_all(game.folder / "device");
            for (const fs::directory_entry& file : fs::directory_iterator(game.folder / "cloud"))
                if (file.path().filename() != "store.json" && file.path().filename() != "memberships.json")
                    fs::remove_all(file);
            fs::remove(game.folder / "config/session.json");
        });
    }

    // Sends a request to the server directly, as the player's other device would.
    json::object Ask(const std::string& method, const std::string& path, json::value body = nullptr,
                     const std::string& token = "") {
        HttpRequest request{.url = ServerAddress() + path, .method = method};
        request.headers = {{"X-Parse-Application-Id", "quenvel"}, {"Content-Type", "application/json"}};
        if (!token.empty()) request.headers.emplace_back("X-Parse-Session-Token", token);
        if (!body.is_null()) request.body = ToJson(body);
        const HttpResponse response = Await(Http::Get().Send(std::move(request)));
        lastStatus = response.status;
        const json::value read = response.body.starts_with('{') ? ParseJson(response.body) : json::object();
        return read.as_object();
    }
    std::string LogIn() {
        const CloudAccounts::Credential device = CloudAccounts::Get().DeviceCredential();
        const json::object response = Ask("POST", "/login", {{"username", device.name}, {"password", device.secret}});
        return response.contains("sessionToken") ? std::string(response.at("sessionToken").as_string()) : LogIn(device);
    }
    std::string LogIn(const CloudAccounts::Credential& linked) {
        const json::object response =
            Ask("POST", "/functions/signIn", {{"name", linked.name}, {"secret", linked.secret}});
        return response.contains("result") ? FromJson<std::string>(response.at("result").at("sessionToken")) : "";
    }
    template <class T>
    T Await(Task<T> task) {
        while (!task.IsDone()) game.RunFor(0.03);
        return task.Take();
    }
    // Runs one frame without waiting for responses, unlike `RunFor`.
    void Step(double seconds = 1.0 / 30) {
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
        game->engine.loop.Step(seconds);
    }
    // The player's object on the server.
    static std::string PlayerPath() { return "/classes/Player/" + CloudAccounts::Get().UserId(); }
    std::string OnServer(const std::string& value) {
        const json::object player = Ask("GET", PlayerPath(), nullptr, LogIn());
        const json::value* const data = player.if_contains("data");
        const json::value* const found = data ? data->as_object().if_contains(value) : nullptr;
        return found ? std::string(found->as_string()) : "none";
    }
    void WriteFromOtherDevice(const std::string& value, const std::string& text) {
        ChangeFromOtherDevice(value, [&text](const json::object&) { return text; });
    }
    void AddFromOtherDevice(const std::string& value, int amount) {
        ChangeFromOtherDevice(value, [&value, amount](const json::object& player) {
            return std::to_string(std::atoi(FromJson<std::string>(player.at("data").at(value)).c_str()) + amount);
        });
    }
    void ChangeFromOtherDevice(const std::string& value,
                               const std::function<std::string(const json::object&)>& change) {
        const std::string token = LogIn();
        do {
            const json::object player = Ask("GET", PlayerPath(), nullptr, token);
            const json::value increment{{"__op", "Increment"}, {"amount", 1}};
            Ask("PUT", PlayerPath(),
                {{"data." + value, change(player)}, {"revision", increment}, {"seen", player.at("revision")}}, token);
        } while (lastStatus == 500);  // the game has written in between
        EXPECT_EQ(lastStatus, 200);
    }
    static std::string Stored(const char* section) {
        const auto found = CloudPlatformService::Player().Child("userdata").Child(section).Read();
        return found ? ToJson(*found) : "none";
    }

    FaultyConnection connection{ServerAddress()};
    const std::string address = TestGame::cloud.emplace(connection.Address());
    TestGame game{0.2f};
    int lastStatus = 0;
};

}  // namespace Quenvel
