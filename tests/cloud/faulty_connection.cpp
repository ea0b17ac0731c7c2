#include "tests/cloud/faulty_connection.h"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cstdlib>
#include <stdexcept>
#include <utility>

namespace Quenvel {

namespace {

sockaddr_in Local(int port) {
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(static_cast<std::uint16_t>(port));
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    return address;
}

// Returns the headers and the body, or an empty text if the connection was closed.
std::string ReadRequest(int from) {
    std::string text;
    char part[65536];
    for (std::size_t whole = std::string::npos; text.size() < whole;) {
        const ssize_t count = read(from, part, sizeof part);
        if (count <= 0) return {};
        text.append(part, static_cast<std::size_t>(count));
        const std::size_t end = text.find("\r\n\r\n");
        if (end == std::string::npos) continue;
        const std::size_t length = text.find("Content-Length: ");
        whole = end + 4 + (length < end ? std::strtoul(text.c_str() + length + 16, nullptr, 10) : 0);
    }
    return text;
}

void Send(int to, const std::string& text) {
    for (std::size_t sent = 0; sent < text.size();) {
        const ssize_t count = send(to, text.data() + sent, text.size() - sent, MSG_NOSIGNAL);
        if (count <= 0) return;
        sent += static_cast<std::size_t>(count);
    }
}

}  // namespace

std::string ServerAddress() {
    const char* const address = std::getenv("QUENVEL_CLOUD");
    return address ? address : "http://127.0.0.1:1337/parse";
}

FaultyConnection::FaultyConnection(const std::string& server)
    : serverPort(std::atoi(server.c_str() + server.rfind(':') + 1)), listener(socket(AF_INET, SOCK_STREAM, 0)) {
    sockaddr_in address = Local(0);
    socklen_t size = sizeof address;
    if (bind(listener, reinterpret_cast<sockaddr*>(&address), size) != 0 || listen(listener, 16) != 0)
        throw std::runtime_error("no port is free");
    getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
    port = ntohs(address.sin_port);
    thread = std::thread(&FaultyConnection::Listen, this);
}

FaultyConnection::~FaultyConnection() {
    fault = Fault::None;
    shutdown(listener, SHUT_RDWR);
    thread.join();
    close(listener);
}

std::string FaultyConnection::Address() const { return "http://127.0.0.1:" + std::to_string(port) + "/parse"; }

void FaultyConnection::Listen() {
    for (int device; (device = accept(listener, nullptr, nullptr)) >= 0; close(device)) Forward(device);
}

// Handles one request per connection.
void FaultyConnection::Forward(int device) {
    std::string request = ReadRequest(device);
    while (fault == Fault::NoResponse) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    Fault now = fault;
    if (now == Fault::NoData && request.find("/classes/Player/") < request.find('\n')) now = Fault::NoConnection;
    if (now != Fault::NoConnection && !request.starts_with("PUT")) now = Fault::None;
    if (request.empty() || now == Fault::NoConnection) return;
    if (now == Fault::TooManyRequests) {
        const std::string body = R"({"code":100,"error":"Too many requests."})";
        return Send(device, "HTTP/1.1 429 Too Many Requests\r\nContent-Length: " + std::to_string(body.size()) +
                                "\r\n\r\n" + body);
    }
    sentBytes += request.size();
    ++requests;
    request.insert(request.find("\r\n") + 2, "Connection: close\r\n");
    if (now == Fault::RequestCut) request.resize(request.size() - 10);
    if (now == Fault::LateRequest || now == Fault::LastMomentRequest) {
        delayed = request;
        isDelayedFirst = now == Fault::LastMomentRequest;
        return;
    }
    if (isDelayedFirst && !delayed.empty() && request.starts_with("PUT")) Ask(std::exchange(delayed, ""));
    const std::string response = Ask(request, now == Fault::RequestCut);
    if (!delayed.empty() && request.starts_with("PUT")) Ask(std::exchange(delayed, ""));
    if (now == Fault::None) Send(device, response);
}

std::string FaultyConnection::Ask(const std::string& request, bool isCut) const {
    std::string response;
    const int server = socket(AF_INET, SOCK_STREAM, 0);
    const sockaddr_in address = Local(serverPort);
    if (connect(server, reinterpret_cast<const sockaddr*>(&address), sizeof address) == 0) {
        Send(server, request);
        if (isCut) shutdown(server, SHUT_WR);
        char part[65536];
        for (ssize_t count; (count = read(server, part, sizeof part)) > 0;)
            response.append(part, static_cast<std::size_t>(count));
    }
    close(server);
    return response;
}

}  // namespace Quenvel
