#include <zip.h>

#include "books/records/book.h"
#include "content/bundles/manifest.h"
#include "content/content_address.h"
#include "content/downloads.h"
#include "content/sound_bundle_loader.h"
#include "core/game_config.h"
#include "engine/text/strings.h"
#include "tests/content/content_test.h"

namespace Quenvel {
namespace {

TEST(Manifest, HashIsTakenOnlyFromValidManifests) {
    const std::string hash = "a646b39f0fc7143ef0eabd55f15ccde0";
    EXPECT_EQ(ReadManifestHash(WriteManifest("adam", "bytes", {"ChapterHero"}, 3)), ContentHash("bytes"));
    EXPECT_EQ(ReadManifestHash("ManifestFileVersion: 0\n\n\n\n\nHash:  " + hash + " \r\n"), hash);
    for (const std::string& bad :
         {std::string(), "ManifestFileVersion: 0\nHash: " + hash, "ManifestFileVersion: 0\n\n\n\n\n" + hash,
          "\n\n\n\n\nHash: " + hash, "ManifestFileVersion: 0\n\n\n\n\nHash: " + std::string(32, '0'),
          "ManifestFileVersion: 0\n\n\n\n\nHash: ../../" + hash.substr(6)})
        EXPECT_EQ(ReadManifestHash(bad), "") << bad;
}

class BundlesTest : public ContentTest {
  protected:
    BundlesTest() {
        WriteCover("cover");
        EXPECT_EQ(Pack(server), "");
    }
    AssetBundleStorage& Storage() { return AssetBundleStorage::Get(); }
    Task<AssetBundlePtr> Load() { return Storage().Load("cover", "sample1"); }
};

TEST_F(BundlesTest, ConcurrentLoadsShareOneDownload) {
    struct Case {
        const char* name;
        bool isOnServer;
        int cancelled;  // the first or the second load; 0 for neither
        bool firstGets, secondGets;
    };
    for (const Case& test :
         {Case{"both wait", true, 0, true, true}, Case{"failure", false, 0, false, false},
          Case{"first cancelled", true, 1, true, true}, Case{"second cancelled", true, 2, true, false}}) {
        SCOPED_TRACE(test.name);
        FolderServer web(test.isOnServer ? server : folder);
        Game::Make<Detail::LoadedConfig<StorageConfig>>().value.contentServer = web.Address();
        Game::Make<AssetBundleStorage>();
        std::filesystem::remove_all(folders.device / "bundles");

        Task<AssetBundlePtr> first = Load();
        Task<AssetBundlePtr> second = Load();
        EXPECT_TRUE(Storage().BundleIsLoading("cover"));
        if (test.cancelled == 1) first.Cancel();
        if (test.cancelled == 2) second.Cancel();
        if (test.cancelled != 1) {
            EXPECT_EQ(Await(std::move(first)) != nullptr, test.firstGets);
        }
        if (test.cancelled != 2) {
            EXPECT_EQ(Await(std::move(second)) != nullptr, test.secondGets);
        }
        EXPECT_FALSE(Storage().BundleIsLoading("cover"));
        EXPECT_EQ(Storage().Find("cover") != nullptr, test.firstGets);

        // The next load succeeds whenever the server has the file, without a second download.
        EXPECT_EQ(Await(Load()) != nullptr, test.isOnServer);
        EXPECT_EQ(web.Requests("sample1/cover"), test.isOnServer);
    }
}

TEST_F(BundlesTest, OnlyBundlesWithTheRightHashAreStored) {
    FolderServer web(server);
    UseServer(web.Address());
    const auto reload = [this] {
        Storage().Unload("cover");
        const AssetBundlePtr bundle = Await(Load());
        return bundle ? bundle->Load<BookImage>()->sprite : nullptr;
    };
    const auto files = [this] {
        std::vector<std::filesystem::path> found;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folders.device / "bundles"))
            if (entry.is_regular_file()) found.push_back(entry.path());
        return found;
    };
    const PicturePtr picture = reload();
    ASSERT_TRUE(picture);
    EXPECT_EQ(picture->Name(), "cover");
    EXPECT_EQ(reload(), picture) << "the stored bundle gives the same picture";
    EXPECT_EQ(web.Requests("sample1/cover"), 1);

    // A damaged file on the device is downloaded again.
    ASSERT_EQ(files().size(), 1u);
    std::ofstream(files().front(), std::ios::app) << "more";
    EXPECT_TRUE(reload());
    EXPECT_EQ(web.Requests("sample1/cover"), 2);

    // A new version on the server, with its manifest, replaces the stored one.
    WriteCover("cover", "green");
    ASSERT_EQ(Pack(server), "");
    EXPECT_NE(reload(), picture);
    EXPECT_EQ(web.Requests("sample1/cover"), 3);
    EXPECT_EQ(files().size(), 1u);

    // A file that doesn't match its manifest is rejected and not stored. The stored version opens instead, if any.
    WriteFile(server / "sample1/cover.manifest", WriteManifest("cover", "a newer one", {"BookImage"}, 1));
    EXPECT_TRUE(reload());
    EXPECT_EQ(web.Requests("sample1/cover"), 4);
    std::filesystem::remove_all(folders.device / "bundles");
    EXPECT_FALSE(reload());
    EXPECT_FALSE(std::filesystem::exists(folders.device / "bundles"));
}

TEST_F(BundlesTest, BundleIsReadFromMemoryIfItCannotBeStored) {
    UseServer(FileUrl(server));
    WriteFile(folders.device / "bundles", "a file where the folder should be");
    const AssetBundlePtr bundle = Await(Load());
    ASSERT_TRUE(bundle);
    const PicturePtr picture = bundle->Load<BookImage>()->sprite;
    picture->Prepare({30, 40});
    EXPECT_TRUE(RunUntil([&picture] { return picture->IsReady(); }));
}

TEST_F(BundlesTest, SoundIsLoadedToTheEndIfTheStoryMovesOn) {
    UseServer(FileUrl(server));
    std::filesystem::copy(server / "sample1", server / AudioFolder());
    SoundBundleLoader().Load("cover").Cancel();
    EXPECT_TRUE(RunUntil([this] { return Storage().Find("cover") != nullptr; }));
}

TEST_F(BundlesTest, GroupIsOpenedCompletelyOrNotAtAll) {
    UseServer(FileUrl(server));
    for (const char* const name : {"hero", "place", "thing"}) WriteCover(name);
    ASSERT_EQ(Pack(server), "");
    ASSERT_TRUE(Await(Load()));
    EXPECT_FALSE(Await(Storage().LoadGroup({"cover", "hero", "nothing", "place"}, "sample1")));
    EXPECT_TRUE(Storage().Find("cover")) << "it was open before";
    EXPECT_FALSE(Storage().Find("hero"));
    EXPECT_FALSE(Storage().Find("place"));

    std::vector<float> progress;
    EXPECT_TRUE(Await(Storage().LoadGroup({"cover", "hero", "place", "thing"}, "sample1",
                                          [&progress](float share) { progress.push_back(share); })));
    EXPECT_TRUE(std::ranges::is_sorted(progress));
    EXPECT_THAT(progress, testing::Contains(testing::AllOf(testing::Gt(0.5f), testing::Lt(0.6f)))) << "of one download";
    EXPECT_FLOAT_EQ(progress.front(), 0.4f);
    EXPECT_FLOAT_EQ(progress.back(), 0.8f);
    EXPECT_TRUE(Await(Storage().LoadGroup({}, "sample1")));
}

TEST_F(BundlesTest, StalledDownloadIsRequestedAgain) {
    std::atomic<int> requests = 0;
    const TestServer stalling([&requests](const std::string&) {
        const std::string whole = TestServer::Response("200 OK", std::string(1000, 'x'));
        return ++requests == 1 ? whole.substr(0, whole.size() - 500) : whole;
    });
    Task<HttpResponse> download = Download(stalling.Address("/a"));
    ASSERT_TRUE(RunUntil([&download] { return download.IsDone(); }));
    EXPECT_EQ(download.Take().body.size(), 1000);
    EXPECT_EQ(requests, 2);
}

TEST_F(BundlesTest, DownloadContinuesIfOnlyTheStalledRequestFails) {
    std::atomic<int> requests = 0;
    const TestServer stalling([&requests](const std::string&) -> std::string {
        if (++requests == 1) {
            while (requests == 1) usleep(1000);
            return "no HTTP\r\n\r\n";
        }
        usleep(200'000);
        return TestServer::Response("200 OK", "whole");
    });
    EXPECT_EQ(Await(Download(stalling.Address("/a"))).body, "whole");
}

// The connection of the first request is lost together with the network, but the request only ends with its timeout.
TEST_F(BundlesTest, DownloadContinuesWhenTheNetworkReturns) {
    std::atomic<int> requests = 0;
    const TestServer reconnected(
        [&requests](const std::string&) { return ++requests == 1 ? "" : TestServer::Response("200 OK", "whole"); });
    Task<HttpResponse> download = Download(reconnected.Address("/a"));
    ASSERT_TRUE(RunUntil([&requests] { return requests == 1; }));
    http.SetReachable(false);
    for (int second = 0; second < 25; ++second) loop.Step(1);
    http.SetReachable(true);
    EXPECT_EQ(Await(std::move(download)).body, "whole");
}

TEST_F(BundlesTest, DownloadSurvivesLostConnections) {
    std::atomic<int> requests = 0;
    const TestServer losing([&requests](const std::string&) -> std::string {
        if (++requests == 3) return TestServer::Response("200 OK", "whole");
        return "HTTP/1.1 200 OK\r\nTransfer-Encoding: chunked\r\n\r\nno chunk\r\n";
    });
    EXPECT_EQ(Await(Download(losing.Address("/a"))).body, "whole");
}

TEST_F(BundlesTest, TooLargeFileIsRequestedOnce) {
    std::atomic<int> requests = 0;
    const TestServer server([&requests](const std::string&) {
        ++requests;
        return TestServer::Response("200 OK", std::string(65 << 20, ' '));
    });
    EXPECT_FALSE(Await(Download(server.Address("/a"))).IsSuccess());
    EXPECT_EQ(requests, 1);
}

TEST_F(BundlesTest, StoredBundleOpensOfflineAfterAnUpdateWasKilled) {
    UseServer(FileUrl(server));
    ASSERT_TRUE(Await(Load()));
    Storage().Unload("cover");
    const std::filesystem::path versions = folders.device / "bundles/cover";
    for (int i = 0; i < 20; ++i) WriteFile(versions / fmt::format("{}.new-{}", ContentHash("new"), i), "half");
    std::filesystem::remove_all(server);
    EXPECT_TRUE(Await(Load())) << "the server doesn't have the configured version";
    Storage().Unload("cover");
    http.SetReachable(false);
    EXPECT_TRUE(Await(Load()));
}

TEST_F(BundlesTest, BundleThatWasPublishedLateOpensOffline) {
    UseServer(FileUrl(server));
    const std::filesystem::path published = folder / "published";
    std::filesystem::rename(server, published);
    EXPECT_FALSE(Await(Load()));
    std::filesystem::rename(published, server);
    EXPECT_TRUE(Await(Load()));
    Storage().Unload("cover");
    http.SetReachable(false);
    EXPECT_TRUE(Await(Load()));
}

TEST_F(BundlesTest, PictureOutlivesItsBundle) {
    UseServer(FileUrl(server));
    AssetBundlePtr bundle = Await(Load());
    const PicturePtr picture = bundle->Load<BookImage>()->sprite;
    bundle.reset();
    Storage().Unload("cover");
    std::filesystem::remove_all(folders.device / "bundles");
    picture->Prepare({30, 40});
    EXPECT_TRUE(RunUntil([&picture] { return picture->IsReady(); }));
    EXPECT_EQ(picture->Size().y, 40);
}

// Writes a bundle without the packer.
void WriteZip(const std::filesystem::path& file, const std::vector<std::pair<std::string, std::string>>& entries) {
    int error = 0;
    zip_t* const archive = zip_open(file.c_str(), ZIP_CREATE | ZIP_TRUNCATE, &error);
    for (const auto& [name, bytes] : entries)
        zip_file_add(archive, name.c_str(), zip_source_buffer(archive, bytes.data(), bytes.size(), 0), 0);
    ASSERT_EQ(zip_close(archive), 0);
}

TEST_F(BundlesTest, InvalidBundlesAreRejected) {
    const std::filesystem::path file = folder / "strange";
    const auto problem = [&file]() -> std::string {
        try {
            AssetBundle("strange", std::make_shared<Quenvel::Pack>(file));
            return "";
        } catch (const std::exception& error) {
            return error.what();
        }
    };
    const std::string contents = R"({"name": "strange", "assets": {}})";
    WriteZip(file, {{"bundle.json", contents}, {"zeros.svg", std::string(0x12D687, '\0')}});
    EXPECT_EQ(problem(), "");
    const std::string size("\x87\xD6\x12\0", 4);
    WriteFile(file, ReplaceAll(*ReadFile(file), size, std::string("\0\0\0\x12", 4)));
    EXPECT_EQ(problem(), "it is too large when unpacked");

    WriteZip(file, {{"bundle.json", contents}, {"../outside.lua", ""}});
    EXPECT_EQ(problem(), "it contains the path ../outside.lua");
    WriteZip(file, {{"bundle.json", R"({"name": "other", "assets": {}})"}});
    EXPECT_EQ(problem(), "it is another bundle");
    for (const char* const wrong : {R"({"name": "strange"})", "[]", ""}) {
        WriteZip(file, {{"bundle.json", wrong}});
        EXPECT_NE(problem(), "") << wrong;
    }
    WriteZip(file, {{"other.json", contents}});
    EXPECT_EQ(problem(), "there is no file bundle.json");
    WriteFile(file, "no archive");
    EXPECT_NE(problem(), "");
}

}  // namespace
}  // namespace Quenvel
