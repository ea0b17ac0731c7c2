#include <gmock/gmock.h>
#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>
#include <zip.h>

#include "chats/content/chats_content_loader.h"
#include "content/bundles/asset_bundle.h"
#include "content/bundles/manifest.h"
#include "core/events/events_manager.h"
#include "economy/ads/ad_rewards.h"
#include "engagement/email_subscription.h"
#include "engine/audio/audio.h"
#include "engine/net/url.h"
#include "engine/render/untrusted_pictures.h"
#include "engine/storage/files.h"
#include "engine/text/json.h"
#include "platform/cloud_accounts.h"
#include "platform/cloud_server.h"
#include "platform/cloud_sync.h"
#include "platform/cloud_tree.h"
#include "platform/remote_values.h"
#include "platform/support_desk.h"
#include "story/script/custom_lua_script.h"
#include "tests/engine/net/test_server.h"
#include "tests/helpers/test_game.h"
#include "userdata/sections/purchasing_data.h"
#include "userdata/sections/retention_data.h"
#include "userdata/user_data.h"

namespace Quenvel {
namespace {

// Whether an attack ends soon and takes less than two gigabytes. It runs in a process of its own, which is killed after
// the time limit.
bool IsHarmless(const std::function<void()>& attack) {
    constexpr rlim_t seconds = 8;  // of CPU time, so that a busy machine makes no difference
    constexpr long maxKilobytes = 2'000'000;
    const pid_t child = fork();
    if (child == 0) {
        const rlimit limit{seconds, seconds};
        setrlimit(RLIMIT_CPU, &limit);
        attack();
        _exit(testing::Test::HasFailure());
    }
    int status = 0;
    rusage used{};
    wait4(child, &status, 0, &used);
    return status == 0 && used.ru_maxrss < maxKilobytes;
}

struct ScriptAttack : Owner {
    void Say(ScriptValue) {}
    Task<> Wait(int frames) {
        for (; frames > 0; --frames) co_await NextFrame();
    }
    void Play(const std::string& lua) {
        FrameLoop loop;
        CustomLuaScript script(
            {MakeCommand("Say", this, &ScriptAttack::Say), MakeCommand("Wait", this, &ScriptAttack::Wait)});
        bool isOver = false;
        script.Failed.Connect(this, [&isOver](const std::string&) { isOver = true; });
        script.Run("book_1", lua, "start");
        while (!isOver && script.IsRunning()) loop.Step(0.1);
    }
};

TEST(HostileScript, IsStoppedWhateverItDoes) {
    const std::string endlessList =
        "local t = {1, 2, 3, 4, nil, nil, nil, 8} t[9] = 1 for i = 4, 62 do t[1 << i] = 1 end ";
    for (const std::string& lua : {
             std::string("('a'):rep(3000):find('.-.-.-.-b')"),
             std::string("('a'):rep(200000):gsub('a-b', '')"),
             std::string("(''):rep(1 << 60, '')"),
             endlessList + "table.insert(t, 1, 1)",
             endlessList + "table.remove(t, 1)",
             std::string("local t, s = {}, ('x'):rep(20000000) for i = 1, 20000 do t[i] = s end table.sort(t)"),
             std::string("local t, s = {}, ('a'):rep(17000) .. '%d' for i = 1, 99 do t[i] = s end "
                         "table.sort(t, string.find)"),
             std::string("(('a'):rep(280) .. '.-.-%d'):rep(3500)"
                         ":gsub('(' .. ('.'):rep(280) .. ')(......)', string.find)"),
             std::string("while true do local s = ('x'):rep(30000000) end"),
             std::string(
                 "local t = {1} for i = 1, 3 do local u = {} for k = 1, 350 do u[k] = t end t = u end dialogs.Say(t)"),
             std::string("while true do for i = 1, 3e6 do end await(dialogs.Wait(0)) end"),
             std::string("while true do for i = 1, 3e6 do end await(dialogs.Wait(1)) end"),
         })
        EXPECT_TRUE(IsHarmless([&lua] { ScriptAttack().Play("function start() " + lua + " end"); })) << lua;

    // Functions that stories may need still work.
    EXPECT_EQ(ToText(ReadScriptValue("(('  so, then '):gsub('^%s*(.-)%s*$', '%1'))")), "so, then");
    EXPECT_EQ(ToText(ReadScriptValue("('a=1'):match('(%w+)=')")), "a");
    EXPECT_EQ(ToText(ReadScriptValue("(('ab'):gsub('b', string.upper))")), "aB");
    EXPECT_EQ(ToNumber(ReadScriptValue("(('a.b'):find('.', 1, true))")), 2);
    EXPECT_EQ(ToText(ReadScriptValue("('ab'):rep(2, '-')")), "ab-ab");
    EXPECT_EQ(ToNumber(ReadScriptValue("(function() local t = {3, 1} table.insert(t, 1, 2) table.sort(t) "
                                       "return table.remove(t, 1) + #t end)()")),
              3);
}

std::string Filtered(const std::string& filter) {
    return "<svg xmlns='http://www.w3.org/2000/svg' width='900' height='900'><filter id='f'>" + filter +
           "</filter><rect width='900' height='900' fill='red' filter='url(#f)'/></svg>";
}
const std::string endlessPicture = Filtered("<feTurbulence baseFrequency='.1' numOctaves='100000'/>");

TEST(HostileContent, PictureTakesLittleTimeAndMemory) {
    std::string floods;
    for (int i = 0; i < 200; ++i) floods += fmt::format("<feFlood result='r{}'/>", i);
    const auto draw = [](const std::string& bytes) {
        return DecodeOutOfProcess({{"picture", [&bytes] { return bytes; }}}, {.width = 2000, .height = 2000});
    };
    for (const std::string& bytes : {std::string("P6 30000 30000 255 "), Filtered(floods), endlessPicture})
        EXPECT_TRUE(IsHarmless([&] { EXPECT_ANY_THROW(draw(bytes)); })) << bytes.substr(0, 200);
    EXPECT_EQ(draw(Filtered("<feOffset/>")).pixels.data.get()[2'001'000], 0xffff0000);
}

TEST(HostileContent, PictureWithTooManyLayersIsRejected) {
    int read = 0;
    const std::string large = "<svg xmlns='http://www.w3.org/2000/svg'/>" + std::string(20 << 20, ' ');
    const std::vector<PictureSource> layers(40, {"layer", [&] { return ++read, large; }});
    EXPECT_ANY_THROW(DecodeOutOfProcess(layers, {.width = 9, .height = 9}));
    EXPECT_LT(read, 40);
}

TEST(HostileContent, EndlessPictureDoesNotDelayOtherJobs) {
    using Clock = std::chrono::steady_clock;
    const Clock::time_point start = Clock::now();
    FrameLoop loop;
    std::optional<Jobs> jobs(std::in_place);
    for (int i = 0; i < 20; ++i)
        LoadDownloadedPicture("https://example.org/", {{fmt::format("endless {}", i), [] { return endlessPicture; }}})
            ->Prepare({400, 400});
    const Task<bool> saving = RunJob<bool>([] { return true; });
    while (!saving.IsDone()) loop.Step(0.01);
    jobs.reset();
    EXPECT_LT(Clock::now() - start, std::chrono::seconds(4));
}

TEST(HostileContent, SoundWithAbsurdSampleRateIsRejected) {
    std::string wav("RIFF\x2c\0\0\0WAVEfmt \x10\0\0\0\1\0\1\0\xff\xff\xff\x7f\xff\xff\xff\x7f\1\0\x08\0data\x08\0\0\0",
                    44);
    wav += "12345678";
    FrameLoop loop;
    Jobs jobs;
    Task<std::shared_ptr<const AudioClip>> loading = AudioClip::Load("shrill", [wav] { return wav; });
    while (!loading.IsDone()) loop.Step(0.1);
    EXPECT_EQ(loading.Take(), nullptr);
}

TEST(HostileContent, HugeManifestIsHarmless) {
    EXPECT_TRUE(IsHarmless([] { ReadManifestHash("ManifestFileVersion: 0\n" + std::string(90 << 20, '\n')); }));
}

TEST(HostileContent, HugeResponseIsRejected) {
    const TestServer server(
        [](const std::string&) { return TestServer::Response("200 OK", std::string(100 << 20, ' ')); });
    FrameLoop loop;
    Jobs jobs;
    Http http;
    HttpRequest request{.url = server.Address("/")};
    Task<HttpResponse> asking = http.Send(std::move(request));
    while (!asking.IsDone()) {
        jobs.WaitUntilIdle();
        loop.Step(0.1);
    }
    EXPECT_FALSE(asking.Take().IsSuccess());
    EXPECT_THROW(ParseJson(std::string(20 << 20, ' ') + "0"), JsonError);
}

TEST(HostileContent, HugeJsonFromThePlayersServerIsRejected) {
    std::string body = R"({"data": [0)";
    while (body.size() < 20 << 20) body += ",{},{},{},{},{},{},{},{},{},{}";
    body += "]}";
    const TestServer server([&body](const std::string&) { return TestServer::Response("200 OK", body); });
    TestGame game(0.1f);
    game.Start();
    CloudServer cloud(server.Address(""), game.folder / "none");
    Task<CloudServer::Response> asking = cloud.Ask("GET", "/classes/Player/a");
    while (!asking.IsDone()) game.RunFor(0.1);
    EXPECT_TRUE(asking.Take().body.empty());

    std::string path;
    while (path.size() < 2'000'000) path += "a/";
    EXPECT_TRUE(CloudTree::Decode(path).empty()) << "a thread's stack is too small to write so deep";
}

// A proxy or a maintenance page may respond instead of the server.
TEST(HostileContent, OtherResponsesAreNotTakenForThoseOfThePlayersServer) {
    TestGame::cloud = "local://cloud";
    TestGame game(0.25f);
    TestGame::cloud.reset();
    game->engine.http.AddLocalHost("cloud",
                                   [](const HttpRequest&) { return HttpResponse{.status = 200, .body = "{}"}; });
    game.Start();
    game.RunFor(5);
    EXPECT_NE(CloudAccounts::Get().UserId(), "") << "nothing would be saved";
    EXPECT_FALSE(CloudSync::Get().HasSynced());
    EXPECT_FALSE(RemoteValues::Get().HaveBeenFetched());
}

TEST(HostileContent, LinkHasLimitedParameters) {
    std::string link = "quenvel://open?";
    for (int i = 0; i < 20'000; ++i) link += fmt::format("{:x}=1&", i);
    EXPECT_LE(ParseQuery(link).size(), 1000);
}

TEST(HostileContent, BundleWithTooMuchTextIsRejected) {
    const std::filesystem::path file = std::filesystem::temp_directory_path() / fmt::format("quenvel-{}", getpid());
    int problem = 0;
    zip_t* const archive = zip_open(file.c_str(), ZIP_CREATE | ZIP_TRUNCATE, &problem);
    const std::string contents = R"({"name": "strange", "assets": {}})";
    const std::string script(3 << 20, ' ');
    zip_file_add(archive, "bundle.json", zip_source_buffer(archive, contents.data(), contents.size(), 0), 0);
    for (int i = 0; i < 20; ++i)
        zip_file_add(archive, fmt::format("{}.lua", i).c_str(),
                     zip_source_buffer(archive, script.data(), script.size(), 0), 0);
    ASSERT_EQ(zip_close(archive), 0);
    EXPECT_ANY_THROW(AssetBundle("strange", std::make_shared<Pack>(file)));
    std::filesystem::remove(file);
}

TEST(HostileContent, ChatHasLimitedChapters) {
    int chapters = 0;
    TestGame game(0.25f);
    WriteFile(game->folders.config / "storage.json", R"({"contentServer": "local://content"})");
    const std::filesystem::path own = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content_server";
    game->engine.http.AddLocalHost("content", [&chapters, own](const HttpRequest& request) {
        if (request.Path().ends_with("characters_data.txt"))
            return HttpResponse{.status = 200, .body = R"({"Characters": [{"Id": "noah", "ChaptersCount": 5000}]})"};
        chapters += request.Path().ends_with(".json");
        const std::optional<std::string> file = ReadFile(own / request.Path().substr(1));
        return HttpResponse{.status = file ? 200 : 404, .body = file.value_or("")};
    });
    game.Start();
    Task<bool> loading = ChatsContentLoader::Get().Load("noah");
    EXPECT_TRUE(game.RunUntil([&loading] { return loading.IsDone(); }));
    EXPECT_LT(chapters, 1000);
}

TEST(HostileContent, RewardCarouselHasLimitedLength) {
    TestGame game(0.25f);
    game.SetRemoteValue("AdsAllInData", ParseJson(R"({"FirstTVBlock": {"ScrollCapacity": 5000000,
                                                                  "Rewards": [{"type": 0, "amount": 3}]}})"));
    game.Start();
    EXPECT_LT(AdRewards::NextCarouselRewards().size(), 1000u);
}

TEST(HostileContent, InvalidContactIdIsNotSaved) {
    TestGame game(0.25f);
    game.Start();
    SupportDesk::Get().forced = HttpResponse{.status = 200, .body = std::string(1 << 20, 'x')};
    EventsManager::Get().Publish(EmailSubscribedEvent{"ann@example.org"});
    game.RunFor(1);
    EXPECT_EQ(*UserData::Get().retentionData.marketingContactId, "");
}

TEST(DamagedData, UnreadableFilesDoNotPreventTheStart) {
    TestGame game(0.25f);
    game.Restart([&game] {
        std::filesystem::remove(game.folder / "device/notifications.json");
        std::filesystem::create_directory(game.folder / "device/notifications.json");
    });
    game.Start();
    EXPECT_EQ(CloudServer("", game.folder).UserId(), "");
}

TEST(DamagedData, NegativeSessionCountMeansNone) {
    TestGame game(0.25f);
    game.Start();
    UserData& player = UserData::Get();
    player.ForceSegment(PaySegment::Minnow);
    player.purchasingData.totalPurchasesSum.Set(100);
    player.retentionData.sessionCount.Set(std::numeric_limits<int>::min());
    player.SetCurrentSegment(PaySegment::Payer);
    EXPECT_EQ(*player.currentSegment, PaySegment::Whale);
}

}  // namespace
}  // namespace Quenvel
