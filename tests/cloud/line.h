#pragma once

#include <atomic>
#include <string>
#include <thread>

namespace Quenvel {

std::string ServerAddress();  // http://127.0.0.1:1337/parse

// The way to the server, on which whatever a phone sends can get lost.
class Line {
  public:
    enum class Fault { None, NoConnection, NoData, Silent, RequestCut, AnswerLost, Late, JustInTime };

    explicit Line(const std::string& server);
    ~Line();
    std::string Address() const;  // which leads there

    std::atomic<Fault> fault = Fault::None;  // some meet only what changes the player's data
    std::atomic<std::size_t> sentBytes = 0;
    std::atomic<int> requests = 0;

  private:
    void Listen();
    void Carry(int phone);
    std::string Ask(const std::string& request, bool isCut = false) const;
    std::string late;  // arrives with the next one
    bool isFirst = false;
    int serverPort = 0;
    int port = 0;
    int listener = -1;
    std::thread thread;
};

}  // namespace Quenvel
