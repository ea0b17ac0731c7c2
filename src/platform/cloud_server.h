#pragma once

#include <boost/json/value.hpp>
#include <filesystem>
#include <string>

#include "engine/current.h"
#include "engine/loop/task.h"

namespace Quenvel {

// Sends requests to the players' server (folder `cloud`). Exists only if the game uses one. The device can access
// only the player's own account.
class CloudServer : public Current<CloudServer> {
  public:
    CloudServer(std::string serverAddress, std::filesystem::path sessionFile);

    struct Response {
        int code = 0;  // 0 on success, otherwise one of the codes below or the server's own
        boost::json::object body;

        bool IsSuccess() const { return code == 0; }
        // Whether the server refuses the account or session. After other failures, a retry may succeed.
        bool IsRefusal() const { return code == notFound || code == idTaken || code == noSession; }
        std::string Text(std::string_view name) const;
        std::int64_t Number(std::string_view name) const;
        boost::json::object Object(std::string_view name) const;
    };
    static constexpr int noResponse = -1, notFound = 101, idTaken = 137, nameTaken = 202, accountTaken = 203,
                         noSession = 209;

    // Sends a request for the signed-in player. Never throws, and never logs what players have written. Large requests
    // have more time than `timeout`.
    Task<Response> Ask(std::string method, std::string path, boost::json::value body = nullptr, double timeout = 10);

    // The account of the current session, or an empty ID. A response with a new session replaces it.
    const std::string& UserId() const { return session.userId; }
    bool IsSignedIn(const std::string& userId) const { return !userId.empty() && session.userId == userId; }
    void SignOut();

  private:
    struct Session {
        std::string userId;
        std::string token;
    };
    void SetSession(Session next);

    const std::string address;
    const std::filesystem::path file;
    Session session;
};

}  // namespace Quenvel
