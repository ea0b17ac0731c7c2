#pragma once

#include <atomic>
#include <string>
#include <thread>

namespace Quenvel {

std::string ServerAddress();  // such as http://127.0.0.1:1337/parse

// A proxy between the game and the server that can lose or delay requests and responses.
class FaultyConnection {
  public:
    enum class Fault {
        None,
        NoConnection,  // closes every connection
        NoData,        // the same, only for requests about the player's data
        NoResponse,    // keeps connections open without a response until the fault changes
        // These affect only requests that change the player's data.
        RequestCut,         // the server gets an incomplete request
        TooManyRequests,    // the server's limits refuse the request
        ResponseLost,       // the device gets no response
        LateRequest,        // the server gets the request after the next one
        LastMomentRequest,  // the server gets the request immediately before the next one
    };

    explicit FaultyConnection(const std::string& server);
    ~FaultyConnection();
    std::string Address() const;  // of the proxy

    std::atomic<Fault> fault = Fault::None;
    std::atomic<std::size_t> sentBytes = 0;
    std::atomic<int> requests = 0;

  private:
    void Listen();
    void Forward(int device);
    std::string Ask(const std::string& request, bool isCut = false) const;
    std::string delayed;  // a request that is sent together with the next one
    bool isDelayedFirst = false;
    int serverPort = 0;
    int port = 0;
    int listener = -1;
    std::thread thread;
};

}  // namespace Quenvel
