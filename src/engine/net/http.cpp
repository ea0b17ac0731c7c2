#include "engine/net/http.h"

#include <fmt/format.h>
#include <ifaddrs.h>
#include <net/if.h>
#include <netinet/in.h>
#include <spdlog/spdlog.h>

#include <algorithm>
#include <array>
#include <boost/json.hpp>
#include <fstream>
#include <iterator>
#include <optional>

#include "engine/loop/jobs.h"
#include "engine/net/http_transfers.h"
#include "engine/net/json_lines.h"
#include "engine/net/url.h"
#include "engine/storage/files.h"
#include "engine/text/strings.h"

namespace Quenvel {

namespace {

struct Address {
    std::string scheme;  // in lower case; empty if the URL is invalid
    std::string_view host;
    std::string_view path;
};

Address ParseUrl(std::string_view url) {
    const std::size_t colon = url.find("://");
    if (colon == std::string_view::npos) return {};
    std::string_view rest = url.substr(colon + 3);
    rest = rest.substr(0, rest.find_first_of("?#"));
    const std::size_t slash = std::min(rest.find('/'), rest.size());
    return {ToLower(url.substr(0, colon)), rest.substr(0, slash), rest.substr(slash)};
}

bool IsOnThisDevice(std::string_view url) {
    const Address address = ParseUrl(url);
    constexpr std::array<std::string_view, 3> names = {"localhost", "127.0.0.1", "[::1]"};
    return !address.scheme.starts_with("http") || std::ranges::any_of(names, [&](std::string_view name) {
        return address.host.starts_with(name) && (address.host == name || address.host[name.size()] == ':');
    });
}

// Addresses that the device has given to itself don't lead anywhere.
bool IsConnected(const ifaddrs& interface) {
    if (!interface.ifa_addr || !(interface.ifa_flags & IFF_RUNNING) || (interface.ifa_flags & IFF_LOOPBACK))
        return false;
    if (interface.ifa_addr->sa_family == AF_INET6)
        return !IN6_IS_ADDR_LINKLOCAL(&reinterpret_cast<const sockaddr_in6*>(interface.ifa_addr)->sin6_addr);
    if (interface.ifa_addr->sa_family != AF_INET) return false;
    return ntohl(reinterpret_cast<const sockaddr_in*>(interface.ifa_addr)->sin_addr.s_addr) >> 16 != 0xA9FE;  // 169.254
}

bool HasNetwork() {
    ifaddrs* first = nullptr;
    if (getifaddrs(&first) != 0) return true;  // unknown
    bool isConnected = false;
    for (const ifaddrs* each = first; each; each = each->ifa_next) isConnected |= IsConnected(*each);
    freeifaddrs(first);
    return isConnected;
}

// Returns the file of a URL path, or nullopt if a part of the path isn't a plain name.
std::optional<std::filesystem::path> FileOf(std::string_view urlPath) {
    std::filesystem::path file = "/";
    while (!urlPath.empty()) {
        urlPath.remove_prefix(1);
        const std::size_t end = std::min(urlPath.find('/'), urlPath.size());
        const std::optional<std::string> part = DecodeUrlPart(urlPath.substr(0, end));
        if (!part || (!part->empty() && !IsSafeFileName(*part))) return std::nullopt;
        file /= *part;
        urlPath.remove_prefix(end);
    }
    return file;
}

HttpResponse ReadFromFolder(const HttpRequest& request) {
    const Address address = ParseUrl(request.url);
    if (!address.host.empty() && address.host != "localhost")
        return {.failure = HttpResponse::Failure::Resolve, .error = "only files of this device can be read"};
    const std::optional<std::filesystem::path> file = FileOf(address.path);
    std::error_code ignored;
    if (!file || !std::filesystem::is_regular_file(*file, ignored)) return {.status = 404};
    if (request.method != "GET" && request.method != "HEAD") return {.status = 405};
    std::ifstream stream(*file, std::ios::binary);
    if (!stream) return {.status = 403};
    HttpResponse response{.status = 200};
    if (request.method == "GET") response.body.assign(std::istreambuf_iterator(stream), {});
    return response;
}

boost::json::object OutboxLine(const HttpRequest& request) {
    boost::json::object headers;
    for (const auto& [name, value] : request.headers) headers[name] = IsSecretHeader(name) ? "(secret)" : value;
    boost::system::error_code notJson;
    boost::json::value body = boost::json::parse(request.body, notJson);
    if (notJson) body = request.body;
    return {{"method", request.method}, {"path", request.Path()}, {"headers", headers}, {"body", body}};
}

// Returns false if there are control characters, because a line break in a value could add another header.
bool IsClean(const HttpRequest& request) {
    const auto isPlain = [](std::string_view text) {
        return std::ranges::none_of(text, [](unsigned char letter) { return letter < ' ' || letter == 127; });
    };
    return isPlain(request.url) && isPlain(request.method) &&
           std::ranges::all_of(request.headers,
                               [&](const auto& header) { return isPlain(header.first) && isPlain(header.second); });
}

}  // namespace

std::string_view HttpRequest::Path() const { return ParseUrl(url).path; }

std::string_view HttpResponse::Header(std::string_view name) const {
    const auto found =
        std::ranges::find_if(headers, [name](const auto& header) { return EqualsIgnoringCase(header.first, name); });
    return found == headers.end() ? std::string_view() : found->second;
}

Http::Http() : transfers(std::make_shared<Transfers>()) {}
Http::~Http() = default;

void Http::AddServer(std::string_view url) {
    if (IsOnThisDevice(url)) return;
    hasNetwork = HasNetwork();
    watching = WatchNetwork();
}

// On another thread, because the system may take a while to answer when a network comes or goes.
Task<> Http::WatchNetwork() {
    for (;;) {
        co_await RealSeconds(1);
        hasNetwork = co_await RunJob<bool>(HasNetwork);
    }
}

Task<HttpResponse> Http::Send(HttpRequest request) {
    using enum HttpResponse::Failure;
    const std::function<void(double)> progress = std::exchange(request.progress, nullptr);
    const std::string scheme = ParseUrl(request.url).scheme;
    const bool isReachable = reachable;
    HttpResponse response;
    if (isReachable && IsClean(request) && (scheme == "http" || scheme == "https")) {
        response = co_await SendOverNetwork(std::move(request), progress);
    } else if (isReachable && IsClean(request) && scheme == "file") {
        response = co_await RunJob<HttpResponse>([request] { return ReadFromFolder(request); });
    } else {
        co_await NextFrame();
        if (!isReachable)
            response = {.failure = Resolve, .error = "the device has no network"};
        else if (!IsClean(request))
            response = {.failure = Address, .error = "the request contains control characters"};
        else if (scheme == "local")
            response = SendToLocalHost(request);
        else
            response = {.failure = Address, .error = fmt::format("unsupported protocol \"{}\"", scheme)};
    }
    if (response.failure == None && !response.IsSuccess() && response.error.empty())
        response.error = fmt::format("the server returned the status {}", response.status);
    if (progress && response.IsSuccess()) progress(1);
    co_return response;
}

Task<HttpResponse> Http::SendOverNetwork(HttpRequest request, std::function<void(double)> progress) {
    struct CancelAtEnd {
        std::weak_ptr<Transfers> transfers;
        std::shared_ptr<Transfer> transfer;
        ~CancelAtEnd() {
            const auto running = transfers.lock();
            if (running && !transfer->over) running->Cancel(*transfer);
        }
    };
    const auto transfer = std::make_shared<Transfer>(std::move(request));
    const CancelAtEnd cancelAtEnd{transfers, transfer};
    transfers->Start(transfer);
    std::int64_t reported = 0;
    while (!transfer->over) {
        co_await Until([&] { return transfer->over || (progress && transfer->arrived != reported); });
        if (!progress || transfer->arrived == reported) continue;
        reported = transfer->arrived;
        progress(transfer->share);
    }
    co_return std::move(transfer->response);
}

HttpResponse Http::SendToLocalHost(const HttpRequest& request) {
    const std::string_view host = ParseUrl(request.url).host;
    const auto found = localHosts.find(host);
    if (found == localHosts.end())
        return {.failure = HttpResponse::Failure::Resolve,
                .error = fmt::format("there is no handler for local://{}", host)};
    if (!outbox.empty()) AppendJsonLine(outbox / (found->first + ".jsonl"), OutboxLine(request));
    const Handler handler = found->second;  // a copy, because the handler may replace itself
    try {
        return handler(request);
    } catch (const std::exception& error) {
        spdlog::error("local://{} failed: {}", host, error.what());
        return {.status = 500};
    }
}

}  // namespace Quenvel
