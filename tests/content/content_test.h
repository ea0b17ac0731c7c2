#pragma once

#include <SDL2/SDL_filesystem.h>
#include <gmock/gmock.h>

#include <fstream>
#include <map>
#include <mutex>
#include <set>

#include "content/bundles/asset_bundle_storage.h"
#include "core/config/remote_config_provider.h"
#include "engine/net/url.h"
#include "engine/storage/files.h"
#include "tests/analytics/analytics_test.h"
#include "tests/engine/net/test_server.h"

namespace Quenvel {

// A local web server for the files in a folder. It counts the requests.
class FolderServer {
  public:
    explicit FolderServer(std::filesystem::path served) : folder(std::move(served)) {}

    std::string Address() const { return server.Address(""); }
    int Requests(const std::string& path) {
        const std::lock_guard guard(lock);
        return requests[path];
    }
    // Requests for a silenced path get no response until `Answer` is called.
    void Silence(const std::string& path) {
        const std::lock_guard guard(lock);
        silent.insert(path);
    }
    void Answer(const std::string& path) {
        const std::lock_guard guard(lock);
        silent.erase(path);
    }

  private:
    std::string Serve(const std::string& request) {
        const std::string path = request.substr(5, request.find(' ', 5) - 5);
        {
            const std::lock_guard guard(lock);
            ++requests[path];
            if (silent.contains(path)) return "";
        }
        const std::optional<std::string> file = ReadFile(folder / path);
        return file ? TestServer::Response("200 OK", *file) : TestServer::Response("404 Not Found", "");
    }

    const std::filesystem::path folder;
    std::mutex lock;
    std::map<std::string, int> requests;
    std::set<std::string> silent;
    TestServer server{[this](const std::string& request) { return Serve(request); }};
};

// For tests with their own content: they write sources, pack them and serve the result.
class ContentTest : public AnalyticsTest {
  protected:
    ContentTest() { RemoteConfigProvider::Get(); }

    static std::filesystem::path BuildFolder() {
        char* const path = SDL_GetBasePath();
        const std::filesystem::path build(path);
        SDL_free(path);
        return build;
    }

    void Write(const std::string& place, const std::string& text) { WriteFile(folder / "sources" / place, text); }
    void WriteCover(const std::string& bundle, const std::string& color = "red") {
        Write("books/" + bundle + "/bundle.json", R"({"BookImage": {"BookID": "a", "Sprite": "cover"}})");
        Write("books/" + bundle + "/cover.svg",
              R"(<svg xmlns="http://www.w3.org/2000/svg" width="30" height="40"><rect width="30" height="40" fill=")" +
                  color + R"("/></svg>)");
    }
    // Returns the packer's error messages and warnings.
    std::string Pack(const std::filesystem::path& to) {
        const std::filesystem::path output = folder / "packer.txt";
        const std::string command =
            fmt::format("'{}' '{}' '{}' sample1 2> '{}'", (BuildFolder() / "pack_content").string(),
                        (folder / "sources").string(), to.string(), output.string());
        const bool hasSucceeded = std::system(command.c_str()) == 0;
        const std::string messages = *ReadFile(output);
        EXPECT_TRUE(hasSucceeded || !messages.empty());
        return messages;
    }
    void UseServer(const std::string& address) {
        WriteFile(folders.config / "storage.json", ToJson(json::value{{"contentServer", address}}));
    }

    bool RunUntil(const std::function<bool()>& holds) {
        for (int frames = 0; !holds(); ++frames) {
            if (frames > 5000) return false;
            loop.Step(0.02);
            usleep(500);
        }
        return true;
    }
    template <class T>
    T Await(Task<T> task) {
        EXPECT_TRUE(RunUntil([&task] { return task.IsDone(); }));
        return task.Take();
    }

    const std::filesystem::path server = folder / "server";
};

}  // namespace Quenvel
