#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <cstdlib>
#include <set>

#include "engine/loop/jobs.h"
#include "engine/net/http.h"
#include "engine/net/json_lines.h"
#include "engine/storage/device_settings.h"
#include "engine/storage/files.h"
#include "platform/local_platform.h"
#include "platform/random_id.h"

namespace Quenvel {
namespace {

namespace fs = std::filesystem;
using Outcome = CloudAccounts::Outcome;

struct Program {
    explicit Program(const fs::path& folder) : folders(folder) {}
    Folders folders;
    FrameLoop loop;
    Jobs jobs{2};
    Http http;
    DeviceSettings settings{folders.device / "settings.db"};
    LocalPlatform platform{folders};

    template <class T>
    T Await(Task<T> task) {
        while (!task.IsDone()) {
            jobs.WaitUntilIdle();
            loop.Step(0.01);
        }
        return task.Take();
    }
};

class PlatformTest : public testing::Test {
  public:
    ~PlatformTest() override { fs::remove_all(folder); }
    fs::path folder = fs::temp_directory_path() / fmt::format("quenvel-platform-{}", getpid());
};

TEST_F(PlatformTest, DeviceFindsItsAccountAfterAReinstall) {
    std::string userId;
    {
        Program program(folder);
        CloudAccounts& accounts = program.platform.accounts;
        EXPECT_EQ(accounts.UserId(), "");
        EXPECT_EQ(program.Await(accounts.Link(accounts.DeviceCredential())), Outcome::Refused);
        EXPECT_EQ(program.Await(accounts.SignInAnonymously()), Outcome::Done);
        program.http.SetReachable(false);
        EXPECT_EQ(program.Await(accounts.Link(accounts.DeviceCredential())), Outcome::Unavailable);
        program.http.SetReachable(true);
        EXPECT_EQ(program.Await(accounts.Link(accounts.DeviceCredential())), Outcome::Done);
        userId = accounts.UserId();
        EXPECT_NE(userId, "");
        EXPECT_NE(program.Await(accounts.FreshToken()), program.Await(accounts.FreshToken()));
        accounts.forced = Outcome::Refused;
        EXPECT_EQ(program.Await(accounts.FreshToken()), "");
    }
    EXPECT_EQ(Program(folder).platform.accounts.UserId(), userId) << "stays signed in";

    fs::remove_all(folder / "device");
    Program program(folder);
    CloudAccounts& accounts = program.platform.accounts;
    EXPECT_EQ(program.Await(accounts.SignInAnonymously()), Outcome::Done);
    EXPECT_NE(accounts.UserId(), userId);
    const CloudAccounts::Credential device = accounts.DeviceCredential();
    EXPECT_EQ(program.Await(accounts.Link(device)), Outcome::HasAccount);
    EXPECT_EQ(program.Await(accounts.DeleteAccount()), Outcome::Done);
    EXPECT_EQ(program.Await(accounts.SignIn({device.name, "guessed"})), Outcome::Refused);
    EXPECT_EQ(accounts.UserId(), "");
    EXPECT_EQ(program.Await(accounts.SignIn(device)), Outcome::Done);
    EXPECT_EQ(accounts.UserId(), userId);

    EXPECT_EQ(program.Await(accounts.DeleteAccount()), Outcome::Done);
    EXPECT_EQ(program.Await(accounts.SignIn(device)), Outcome::Refused);
}

TEST_F(PlatformTest, DeviceSecretIsInOneFileThatOnlyTheUserCanRead) {
    std::string secret;
    {
        Program program(folder);
        CloudAccounts& accounts = program.platform.accounts;
        secret = accounts.DeviceCredential().secret;
        program.Await(accounts.SignInAnonymously());
        program.Await(accounts.Link(accounts.DeviceCredential()));
        EXPECT_EQ(accounts.DeviceCredential().secret, secret);
    }
    std::vector<fs::path> holders;
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder)) {
        const fs::perms others = fs::perms::group_all | fs::perms::others_all;
        if (entry.is_directory()) {
            EXPECT_EQ(entry.status().permissions() & others, fs::perms::none) << entry.path();
        }
        if (entry.is_regular_file() && ReadFile(entry.path())->find(secret) != std::string::npos)
            holders.push_back(entry.path());
    }
    ASSERT_THAT(holders, testing::ElementsAre(folder / "config" / "device.json"));
    EXPECT_EQ(fs::status(holders[0]).permissions(), fs::perms::owner_read | fs::perms::owner_write);
}

// Devices whose files are empty must not share an account.
TEST_F(PlatformTest, DamagedDeviceFileIsReplaced) {
    const fs::path file = folder / "config" / "device.json";
    std::set<std::string> names;
    for (const char* const damaged : {"", "{}", "null", "{", "[]", R"({"id": "1", "secret": ""})"}) {
        fs::remove_all(folder);
        WriteFile(file, damaged);
        Program program(folder);
        const CloudAccounts& accounts = program.platform.accounts;
        EXPECT_FALSE(accounts.HasDeviceCredential()) << damaged;
        const CloudAccounts::Credential device = accounts.DeviceCredential();
        EXPECT_TRUE(names.insert(device.name).second) << damaged;
        EXPECT_EQ(device.secret.size(), 64u);
        EXPECT_EQ(accounts.DeviceCredential().name, device.name);
        EXPECT_EQ(ReadFile(file.string() + ".damaged-1"), damaged);
    }
}

TEST_F(PlatformTest, FoldersMustBeWritableAndUnused) {
    {
        const Folders folders(folder);
        EXPECT_THROW(Folders{folder}, Folders::Unusable);
    }
    EXPECT_NO_THROW(Folders{folder});
    EXPECT_THROW(Folders{"/proc/read_only"}, Folders::Unusable);
}

// After other failures, the game would look for a fault in its request.
TEST_F(PlatformTest, BusyOrUnreadableServerCountsAsNoResponse) {
    const struct {
        int status;
        const char* body;
        int code;
    } cases[] = {{200, R"({"revision": 4})", 0},
                 {200, "<html>Sign in to this Wi-Fi</html>", CloudServer::noResponse},
                 {200, R"({"revision": 4, "data": {)", CloudServer::noResponse},
                 {404, R"({"code": 101, "error": "Object not found."})", CloudServer::notFound},
                 {429, R"({"code": 100, "error": "Too many requests"})", CloudServer::noResponse},
                 {503, "", CloudServer::noResponse}};
    Program program(folder);
    CloudServer server("local://players", folder / "session.json");
    for (const auto& [status, body, code] : cases) {
        program.http.AddLocalHost("players",
                                  [&](const HttpRequest&) { return HttpResponse{.status = status, .body = body}; });
        EXPECT_EQ(program.Await(server.Ask("GET", "/classes/Player/a")).code, code) << status << " " << body;
    }
}

TEST_F(PlatformTest, LargeRequestsHaveTimeForASlowUpload) {
    Program program(folder);
    CloudServer server("local://players", folder / "session.json");
    double timeout = 0;
    program.http.AddLocalHost("players", [&timeout](const HttpRequest& request) {
        timeout = request.timeout;
        return HttpResponse{.status = 200, .body = "{}"};
    });
    program.Await(server.Ask("PUT", "/classes/Player/a", json::string(500'000, 'x'), 10));
    EXPECT_NEAR(timeout, 35, 1);
    program.Await(server.Ask("PUT", "/classes/Player/a", json::object(), 10));
    EXPECT_NEAR(timeout, 10, 0.1);
}

TEST_F(PlatformTest, RemoteValuesOfASlowServerApplyAtTheNextStart) {
    Program program(folder);
    const CloudServer server("local://players", folder / "session.json");
    program.http.AddLocalHost("players", [](const HttpRequest& request) -> HttpResponse {
        constexpr double latency = 12;  // longer than the start waits
        if (request.timeout < latency) return {.failure = HttpResponse::Failure::Timeout};
        return {.status = 200, .body = R"({"params": {"EnableChats": "1"}})"};
    });
    RemoteValues& values = program.platform.remoteValues;
    EXPECT_NO_THROW(program.Await(values.Fetch()));
    EXPECT_EQ(values.GetText("EnableChats"), "");
    values.Activate();
    EXPECT_EQ(values.GetText("EnableChats"), "1");
}

TEST_F(PlatformTest, EarlierPaymentsAreReportedWhenTheStoreIsReadAgain) {
    Program program(folder);
    StoreClient& store = program.platform.store;
    store.known = {{.id = "hearts", .price = 1}};
    std::vector<std::string> paid;
    store.Responded.Connect([&paid](const StoreResponse& response) { paid.push_back(response.transaction); });
    const fs::path file = program.folders.cloud / "store.json";
    fs::create_directory(file);  // can't be read
    EXPECT_ANY_THROW(program.Await(store.Initialize({"hearts"})));
    fs::remove(file);
    WriteFile(file, R"([{"transaction": "a", "product": "hearts"}])");
    EXPECT_TRUE(program.Await(store.Initialize({"hearts"})));
    EXPECT_THAT(paid, testing::ElementsAre("a"));
}

TEST_F(PlatformTest, ReportsAreWrittenToTheOutbox) {
    Program program(folder);
    program.platform.crashReports.SetUserId("ann");
    program.platform.cloudAnalytics.LogEvent("open", {{"book", "a"}, {"book", "b"}});
    program.platform.productAnalytics.LogEvent("open", {{"chapter", 2}});
    program.platform.attribution.LogEvent("open", {{"chapter", 2}, {"name", "x"}, {"none", nullptr}});
    spdlog::info("nothing of note");
    spdlog::error("a \"fault\"");

    const fs::path outbox = program.folders.cloud / "outbox";
    const auto sent = [&](const char* name) {
        const std::vector<boost::json::value> lines = ReadJsonLines(outbox / name);
        return lines.size() == 1 ? lines[0].as_object() : boost::json::object();
    };
    EXPECT_EQ(sent("cloud_analytics.jsonl")["parameters"], boost::json::parse(R"([["book", "a"], ["book", "b"]])"));
    EXPECT_EQ(sent("product_analytics.jsonl")["parameters"], boost::json::parse(R"({"chapter": 2})"));
    EXPECT_EQ(sent("attribution.jsonl")["parameters"], boost::json::parse(R"({"chapter":"2","name":"x","none":""})"));
    EXPECT_EQ(sent("crash_reports.jsonl")["error"], "a \"fault\"");
    EXPECT_EQ(sent("crash_reports.jsonl")["user"], "ann");

    fs::remove_all(outbox);
    WriteFile(outbox, "in the way");
    program.platform.cloudAnalytics.LogEvent("open", {});
    spdlog::error("cannot be reported");
}

TEST_F(PlatformTest, UserPropertiesAreUpdatedAndSaved) {
    {
        Program program(folder);
        ProductAnalytics& analytics = program.platform.productAnalytics;
        analytics.SetOnce("first book", "a");
        analytics.SetOnce("first book", "b");
        analytics.Set("tickets", 5);
        analytics.Set("tickets", 4);
        analytics.Add("spent", 5);
        analytics.Add("spent", 3);
        analytics.Add("revenue", 1);
        analytics.Add("revenue", 0.5);
    }
    Program program(folder);
    EXPECT_EQ(ProductAnalytics::UserProperties(),
              boost::json::parse(R"({"first book": "a", "tickets": 4, "spent": 8, "revenue": 1.5})"));
}

TEST_F(PlatformTest, FoldersFollowTheEnvironment) {
    setenv("XDG_DATA_HOME", (folder / "data").c_str(), 1);
    setenv("XDG_CONFIG_HOME", "relative", 1);
    setenv("HOME", (folder / "home").c_str(), 1);
    const Folders folders;
    EXPECT_EQ(folders.device, folder / "data" / "quenvel" / "device");
    EXPECT_EQ(folders.cloud, folder / "data" / "quenvel" / "cloud");
    EXPECT_EQ(folders.config, folder / "home" / ".config" / "quenvel");
    EXPECT_TRUE(fs::is_directory(folders.config));
}

TEST_F(PlatformTest, InstallationIdSurvivesARestart) {
    std::string id;
    {
        Program program(folder);
        id = InstallationId();
        EXPECT_EQ(InstallationId(), id);
        EXPECT_NE(AttributionClient::Id(), id);
    }
    Program program(folder);
    EXPECT_EQ(InstallationId(), id);
}

}  // namespace
}  // namespace Quenvel
