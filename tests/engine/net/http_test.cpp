#include "engine/net/http.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <atomic>
#include <fstream>

#include "engine/loop/jobs.h"
#include "engine/net/json_lines.h"
#include "engine/net/url.h"
#include "tests/engine/net/test_server.h"

namespace Quenvel {
namespace {

namespace fs = std::filesystem;
using testing::HasSubstr;
using testing::Not;
using Failure = HttpResponse::Failure;

class HttpTest : public testing::Test {
  public:
    HttpTest() { fs::create_directories(folder); }
    ~HttpTest() override { fs::remove_all(folder); }

    HttpResponse Send(HttpRequest request) {
        Task<HttpResponse> task = http.Send(std::move(request));
        EXPECT_FALSE(task.IsDone()) << "the response must not arrive during the call";
        for (int frame = 0; frame < 100 && !task.IsDone(); ++frame) {
            jobs.WaitUntilIdle();
            loop.Step(0.1);
        }
        return task.Take();
    }

    fs::path folder = fs::temp_directory_path() / fmt::format("quenvel-http-{}", getpid());
    FrameLoop loop;
    Jobs jobs;
    Http http;
};

TEST_F(HttpTest, RequestAndResponseAreComplete) {
    const TestServer server(
        [](const std::string& request) { return TestServer::Response("201 Created", request, "X-Kind:  echo \r\n"); });
    const HttpResponse response = Send({.url = server.Address("/a/b?c=d"),
                                        .method = "POST",
                                        .headers = {{"Content-Type", "application/json"}, {"X-Empty", ""}},
                                        .body = "{\"text\": \"\xC3\xA9\"}"});
    EXPECT_TRUE(response.IsSuccess());
    EXPECT_EQ(response.status, 201);
    EXPECT_EQ(response.Header("x-kind"), "echo");
    EXPECT_THAT(response.body, HasSubstr("POST /a/b?c=d HTTP/1.1\r\n"));
    EXPECT_THAT(response.body, HasSubstr("Content-Type: application/json\r\n"));
    EXPECT_THAT(response.body, HasSubstr("X-Empty:"));
    EXPECT_TRUE(response.body.ends_with("\r\n\r\n{\"text\": \"\xC3\xA9\"}"));
}

TEST_F(HttpTest, FailedResponseContainsTheReason) {
    const TestServer server([](const std::string& request) {
        if (request.starts_with("GET /silent")) return std::string();
        return TestServer::Response("500 Oh", "sorry");
    });
    const TestServer closed([](const std::string&) { return std::string(); });
    const std::string nobody = fmt::format("http://127.0.0.1:{}/", 1);

    const struct {
        HttpRequest request;
        int status;
        Failure failure;
    } cases[] = {
        {{.url = server.Address("/")}, 500, Failure::None},
        {{.url = server.Address("/silent"), .timeout = 0.1}, 0, Failure::Timeout},
        {{.url = nobody}, 0, Failure::Connect},
        {{.url = "http://nobody.invalid/"}, 0, Failure::Resolve},
        {{.url = "local://nobody/"}, 0, Failure::Resolve},
        {{.url = "ftp://127.0.0.1/"}, 0, Failure::Address},
        {{.url = "no address"}, 0, Failure::Address},
        {{.url = ""}, 0, Failure::Address},
        {{.url = "http://"}, 0, Failure::Address},
        {{.url = server.Address("/"), .headers = {{"X-Name", "a\r\nX-Other: b"}}}, 0, Failure::Address},
        {{.url = "file://elsewhere/etc/hostname"}, 0, Failure::Resolve},
    };
    for (const auto& [request, status, failure] : cases) {
        const HttpResponse response = Send(request);
        EXPECT_EQ(response.status, status) << request.url;
        EXPECT_EQ(response.failure, failure) << request.url << ": " << response.error;
        EXPECT_FALSE(response.IsSuccess()) << request.url;
        EXPECT_NE(response.error, "") << request.url;
    }

    http.SetReachable(false);
    EXPECT_EQ(Send({.url = server.Address("/")}).failure, Failure::Resolve);
}

TEST_F(HttpTest, DestroyedTaskCancelsItsRequest) {
    std::atomic<int> asked = 0;
    const TestServer server([&](const std::string&) {
        ++asked;
        return std::string();
    });
    {
        const Task<HttpResponse> task = http.Send({.url = server.Address("/"), .timeout = 0});
        while (asked == 0) std::this_thread::yield();
        loop.Step(0.1);
        EXPECT_FALSE(task.IsDone());
    }
    jobs.WaitUntilIdle();  // blocks forever if the request is still running
    loop.Step(0.1);
}

TEST_F(HttpTest, CredentialsAreNotSentToAnotherHost) {
    const TestServer other([](const std::string& request) { return TestServer::Response("200 OK", request); });
    const TestServer first([&](const std::string& request) {
        if (request.starts_with("GET /here")) return TestServer::Response("200 OK", request);
        const bool stays = request.starts_with("GET /stay");
        return TestServer::Response("302 Found", "",
                                    "Location: " + (stays ? "/here" : other.Address("/elsewhere")) + "\r\n");
    });
    const HttpHeaders headers = {{"Authorization", "Bearer s3cret"}, {"X-Plain", "kept"}};
    EXPECT_THAT(Send({.url = first.Address("/stay"), .headers = headers}).body, HasSubstr("s3cret"));
    const std::string arrived = Send({.url = first.Address("/leave"), .headers = headers}).body;
    EXPECT_THAT(arrived, HasSubstr("GET /elsewhere"));
    EXPECT_THAT(arrived, Not(HasSubstr("s3cret")));

    const HttpResponse refused = Send({.url = first.Address("/leave"), .headers = {{"X-Session-Token", "s3cret"}}});
    EXPECT_EQ(refused.status, 302);
    EXPECT_THAT(refused.body, Not(HasSubstr("s3cret")));
}

TEST_F(HttpTest, ProgressReachesOneBeforeTheResponse) {
    const std::string large(8 << 20, 'x');
    const TestServer server([&](const std::string&) { return TestServer::Response("200 OK", large); });
    std::vector<double> shares;
    Task<HttpResponse> task =
        http.Send({.url = server.Address("/"), .progress = [&](double share) { shares.push_back(share); }});
    while (!task.IsDone()) loop.Step(0.001);
    EXPECT_EQ(task.Take().body.size(), large.size());
    EXPECT_TRUE(std::ranges::is_sorted(shares));
    EXPECT_EQ(shares.back(), 1);
}

TEST_F(HttpTest, ProgressIsReportedWithoutALength) {
    const TestServer server([](const std::string&) {
        return "HTTP/1.1 200 OK\r\nTransfer-Encoding: chunked\r\n\r\n5\r\nstart\r\n";  // never ends
    });
    bool hasProgress = false;
    const Task<HttpResponse> task =
        http.Send({.url = server.Address("/"), .progress = [&hasProgress](double) { hasProgress = true; }});
    for (int waited = 0; !hasProgress && waited < 5000; ++waited) {
        usleep(1000);
        loop.Step(0.001);
    }
    EXPECT_TRUE(hasProgress);
}

TEST_F(HttpTest, FolderActsAsServer) {
    fs::create_directories(folder / "books" / "my book");
    std::ofstream(folder / "books" / "my book" / "100%.txt") << "text";
    std::ofstream(folder / "outside.txt") << "outside";
    const std::string server = "file://" + (folder / "books").string();

    const struct {
        std::string path;
        int status;
    } cases[] = {
        {"/my%20book/100%25.txt?version=2", 200},
        {"/" + EncodeUrlPart("my book") + "/" + EncodeUrlPart("100%.txt"), 200},
        {"/my book/absent.txt", 404},
        {"/my book", 404},
        {"/../outside.txt", 404},
        {"/%2e%2E/outside.txt", 404},
        {"/..%2Foutside.txt", 404},
        {"/my%20book%2F100%25.txt", 404},
        {"/my book/100%.txt", 404},  // the % has no hexadecimal number
    };
    for (const auto& [path, status] : cases) {
        const HttpResponse response = Send({.url = server + path});
        EXPECT_EQ(response.status, status) << path;
        EXPECT_EQ(response.body, status == 200 ? "text" : "") << path;
    }
}

TEST_F(HttpTest, OutboxOfALocalHostHasNoSecrets) {
    http.SetOutbox(folder / "outbox");
    http.AddLocalHost("desk", [](const HttpRequest& request) {
        if (request.Path() == "/broken") throw std::runtime_error("on purpose");
        return HttpResponse{.status = 200, .body = fmt::format("{} {}", request.Path(), request.headers[0].second)};
    });
    const HttpResponse response = Send({.url = "local://desk/tickets?token=s3cret",
                                        .method = "POST",
                                        .headers = {{"Authorization", "Bearer s3cret"}, {"Accept", "text/plain"}},
                                        .body = "{\"subject\": \"help\"}"});
    EXPECT_EQ(response.body, "/tickets Bearer s3cret");
    EXPECT_EQ(Send({.url = "local://desk/broken"}).status, 500);

    const fs::path outbox = folder / "outbox" / "desk.jsonl";
    const std::vector<boost::json::value> lines = ReadJsonLines(outbox);
    ASSERT_EQ(lines.size(), 2u);
    EXPECT_EQ(lines[0].at("path").as_string(), "/tickets");
    EXPECT_EQ(lines[0].at("body").at("subject").as_string(), "help");
    EXPECT_EQ(lines[0].at("headers").at("Accept").as_string(), "text/plain");
    EXPECT_THAT(boost::json::serialize(lines[0]), Not(HasSubstr("s3cret")));

    fs::resize_file(outbox, 20 << 20);
    for (int time = 0; time < 2; ++time) Send({.url = "local://desk/tickets", .headers = {{"Accept", "text/plain"}}});
    EXPECT_EQ(ReadJsonLines(outbox).size(), 1u) << "a full file is renamed";
}

}  // namespace
}  // namespace Quenvel
