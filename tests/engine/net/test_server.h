#pragma once

#include <arpa/inet.h>
#include <fmt/format.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <functional>
#include <string>
#include <thread>
#include <vector>

namespace Quenvel {

// A web server on this machine. The handler gets the whole request and returns the whole response. If that is empty,
// the server never responds.
class TestServer {
  public:
    explicit TestServer(std::function<std::string(const std::string&)> handleRequest)
        : handler(std::move(handleRequest)) {
        sockaddr_in address{.sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
        socklen_t size = sizeof address;
        bind(listener, reinterpret_cast<sockaddr*>(&address), size);
        listen(listener, 16);
        getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
        port = ntohs(address.sin_port);
        acceptor = std::thread([this] { Accept(); });
    }
    ~TestServer() {
        shutdown(listener, SHUT_RDWR);
        acceptor.join();
        for (const int connection : connections) shutdown(connection, SHUT_RDWR);
        for (std::thread& talk : talks) talk.join();
        for (const int connection : connections) close(connection);
        close(listener);
    }

    std::string Address(const std::string& path) const { return fmt::format("http://127.0.0.1:{}{}", port, path); }

    static std::string Response(const std::string& status, const std::string& body, const std::string& headers = "") {
        return fmt::format("HTTP/1.1 {}\r\nContent-Length: {}\r\n{}\r\n{}", status, body.size(), headers, body);
    }

    int port = 0;

  private:
    void Accept() {
        for (int connection; (connection = accept(listener, nullptr, nullptr)) >= 0;) {
            connections.push_back(connection);
            talks.emplace_back([this, connection] { Talk(connection); });
        }
    }
    void Talk(int connection) {
        std::string request;
        char part[4096];
        for (ssize_t size; (size = recv(connection, part, sizeof part, 0)) > 0;) {
            request.append(part, static_cast<std::size_t>(size));
            const std::size_t headersEnd = request.find("\r\n\r\n");
            if (headersEnd == std::string::npos) continue;
            const std::size_t length = request.find("Content-Length: ");
            const std::size_t body = length < headersEnd ? std::stoul(request.substr(length + 16)) : 0;
            if (request.size() < headersEnd + 4 + body) continue;
            const std::string response = handler(std::exchange(request, ""));
            for (std::size_t sent = 0; sent < response.size();) {
                const ssize_t now = send(connection, response.data() + sent, response.size() - sent, MSG_NOSIGNAL);
                if (now <= 0) return;
                sent += static_cast<std::size_t>(now);
            }
        }
    }

    std::function<std::string(const std::string&)> handler;
    int listener = socket(AF_INET, SOCK_STREAM, 0);
    std::vector<int> connections;
    std::vector<std::thread> talks;
    std::thread acceptor;
};

}  // namespace Quenvel
