#include "engine/net/http_transfers.h"

#include <curl/curl.h>

#include <algorithm>
#include <array>

#include "engine/text/strings.h"

namespace Quenvel {

namespace {

constexpr std::size_t maxBodySize = 64 << 20;

HttpResponse::Failure FailureOf(CURLcode code) {
    using enum HttpResponse::Failure;
    switch (code) {
        case CURLE_URL_MALFORMAT:
        case CURLE_UNSUPPORTED_PROTOCOL: return Address;
        case CURLE_COULDNT_RESOLVE_HOST:
        case CURLE_COULDNT_RESOLVE_PROXY: return Resolve;
        case CURLE_COULDNT_CONNECT:
        case CURLE_SSL_CONNECT_ERROR:
        case CURLE_PEER_FAILED_VERIFICATION: return Connect;
        case CURLE_OPERATION_TIMEDOUT: return Timeout;
        case CURLE_WRITE_ERROR: return TooLarge;  // see `ReceiveBody`
        default: return Interrupted;
    }
}

// On a redirect to another host, curl leaves out `Authorization` and `Cookie`, but no other credentials.
bool CanFollowRedirects(const HttpRequest& request) {
    return std::ranges::none_of(request.headers, [](const auto& header) {
        const bool isKnownToCurl =
            EqualsIgnoringCase(header.first, "Authorization") || EqualsIgnoringCase(header.first, "Cookie");
        return IsSecretHeader(header.first) && !isKnownToCurl;
    });
}

}  // namespace

bool IsSecretHeader(std::string_view name) {
    constexpr std::array words = {"auth", "cookie", "token", "key", "secret", "password"};
    return std::ranges::any_of(words, [name](const char* word) { return ContainsIgnoringCase(name, word); });
}

// The state that curl needs for a request in flight.
struct Http::Transfers::Exchange {
    explicit Exchange(std::shared_ptr<Transfer> of) : transfer(std::move(of)), easy(curl_easy_init()) {
        const HttpRequest& request = transfer->request;
        const bool isSecure = request.url.starts_with("https:");
        Set(CURLOPT_URL, request.url.c_str());
        Set(CURLOPT_PROTOCOLS_STR, "http,https");
        Set(CURLOPT_REDIR_PROTOCOLS_STR, isSecure ? "https" : "http,https");
        Set(CURLOPT_FOLLOWLOCATION, CanFollowRedirects(request) ? 1L : 0L);
        Set(CURLOPT_MAXREDIRS, 5L);
        Set(CURLOPT_NOSIGNAL, 1L);
        Set(CURLOPT_TIMEOUT_MS, static_cast<long>(request.timeout * 1000));
        Set(CURLOPT_ACCEPT_ENCODING, "");
        Set(CURLOPT_USERAGENT, "Quenvel/1.0");
        Set(CURLOPT_ERRORBUFFER, errorText);
        Set(CURLOPT_PRIVATE, this);

        if (request.method == "HEAD") {
            Set(CURLOPT_NOBODY, 1L);
        } else if (request.method != "GET") {
            Set(CURLOPT_POSTFIELDS, request.body.data());
            Set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body.size()));
            if (request.method != "POST") Set(CURLOPT_CUSTOMREQUEST, request.method.c_str());
        }
        headers = curl_slist_append(nullptr, "Expect:");  // send the body without waiting for the server's consent
        for (const auto& [name, value] : request.headers)
            headers = curl_slist_append(headers, (value.empty() ? name + ";" : name + ": " + value).c_str());
        Set(CURLOPT_HTTPHEADER, headers);

        Set(CURLOPT_WRITEFUNCTION, &Exchange::ReceiveBody);
        Set(CURLOPT_WRITEDATA, this);
        Set(CURLOPT_HEADERFUNCTION, &Exchange::ReceiveHeader);
        Set(CURLOPT_HEADERDATA, this);
        Set(CURLOPT_NOPROGRESS, 0L);
        Set(CURLOPT_XFERINFOFUNCTION, &Exchange::ReceiveProgress);
        Set(CURLOPT_XFERINFODATA, this);
    }
    ~Exchange() {
        curl_easy_cleanup(easy);
        curl_slist_free_all(headers);
    }
    Exchange(const Exchange&) = delete;
    Exchange& operator=(const Exchange&) = delete;

    template <class T>
    void Set(CURLoption option, T value) {
        curl_easy_setopt(easy, option, value);
    }

    void Conclude(CURLcode code) {
        done = true;
        HttpResponse& response = transfer->response;
        if (code == CURLE_OK) {
            long status = 0;
            curl_easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &status);
            response.status = static_cast<int>(status);
            return;
        }
        response.headers.clear();
        response.body.clear();
        response.failure = FailureOf(code);
        response.error = errorText[0] ? errorText : curl_easy_strerror(code);
    }

    static std::size_t ReceiveBody(const char* data, std::size_t, std::size_t size, Exchange* self) {
        std::string& body = self->transfer->response.body;
        if (body.size() + size > maxBodySize) return 0;
        body.append(data, size);
        return size;
    }
    static std::size_t ReceiveHeader(const char* data, std::size_t, std::size_t size, Exchange* self) {
        const std::string_view line(data, size);
        HttpHeaders& arrived = self->transfer->response.headers;
        const std::size_t colon = line.find(':');
        if (line.starts_with("HTTP/"))
            arrived.clear();  // drop the headers of a redirect
        else if (colon != std::string_view::npos)
            arrived.emplace_back(Trim(line.substr(0, colon)), Trim(line.substr(colon + 1)));
        return size;
    }
    static int ReceiveProgress(Exchange* self, curl_off_t total, curl_off_t arrived, curl_off_t, curl_off_t) {
        if (total > 0) self->transfer->share = static_cast<double>(arrived) / static_cast<double>(total);
        self->transfer->arrived = arrived;
        return self->transfer->cancelled ? 1 : 0;
    }

    std::shared_ptr<Transfer> transfer;
    bool done = false;
    CURL* easy;
    curl_slist* headers = nullptr;
    char errorText[CURL_ERROR_SIZE] = "";
};

Http::Transfers::~Transfers() {
    closing = true;
    Wake();
    if (thread.joinable()) thread.join();
    for (const auto& transfer : added) Finish(transfer);
    if (multi) curl_multi_cleanup(multi);
}

void Http::Transfers::Start(std::shared_ptr<Transfer> transfer) {
    jobs.Begin();
    if (!thread.joinable()) thread = std::thread([this] { Work(); });
    {
        const std::lock_guard hold(lock);
        added.push_back(std::move(transfer));
    }
    Wake();
}

void Http::Transfers::Cancel(Transfer& transfer) {
    transfer.cancelled = true;
    Wake();
}

void Http::Transfers::Wake() {
    if (multi) curl_multi_wakeup(multi);
}

void Http::Transfers::Finish(const std::shared_ptr<Transfer>& transfer) {
    if (transfer->response.status == 0 && transfer->response.failure == HttpResponse::Failure::None) {
        transfer->response.failure = HttpResponse::Failure::Interrupted;
        transfer->response.error = "the program is closing";
    }
    loop.Post([transfer] { transfer->over = true; });
    jobs.End();
}

void Http::Transfers::Work() {
    // Done on this thread, because loading the certificates is slow.
    static const CURLcode prepared = curl_global_init(CURL_GLOBAL_DEFAULT);
    if (prepared == CURLE_OK) multi = curl_multi_init();
    std::vector<std::unique_ptr<Exchange>> exchanges;
    const auto end = [&](const std::unique_ptr<Exchange>& exchange) {
        curl_multi_remove_handle(multi, exchange->easy);
        Finish(exchange->transfer);
    };
    while (!closing) {
        {
            const std::lock_guard hold(lock);
            for (std::shared_ptr<Transfer>& transfer : added) {
                exchanges.push_back(std::make_unique<Exchange>(std::move(transfer)));
                curl_multi_add_handle(multi, exchanges.back()->easy);
            }
            added.clear();
        }
        int running = 0;
        curl_multi_perform(multi, &running);
        int left = 0;
        while (const CURLMsg* const message = curl_multi_info_read(multi, &left)) {
            if (message->msg != CURLMSG_DONE) continue;
            Exchange* finished = nullptr;
            curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &finished);
            finished->Conclude(message->data.result);
        }
        std::erase_if(exchanges, [&](const std::unique_ptr<Exchange>& exchange) {
            if (!exchange->done && !exchange->transfer->cancelled) return false;
            end(exchange);
            return true;
        });
        curl_multi_poll(multi, nullptr, 0, 60'000, nullptr);
    }
    for (const auto& exchange : exchanges) end(exchange);
}

}  // namespace Quenvel
