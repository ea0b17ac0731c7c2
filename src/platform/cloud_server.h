#pragma once

#include <boost/json/value.hpp>
#include <filesystem>
#include <string>

#include "engine/current.h"
#include "engine/loop/task.h"

namespace Quenvel {

// The server that all players share. Exists only where one is in use; see the folder cloud. The phone has no key but
// the one of its own account.
class CloudServer : public Current<CloudServer> {
  public:
    CloudServer(std::string itsAddress, std::filesystem::path sessionFile);

    struct Reply {
        int code = 0;  // 0: done
        boost::json::object body;

        bool IsGood() const { return code == 0; }
        // Else another try may succeed.
        bool IsRefusal() const { return code == notFound || code == idTaken || code == noSession; }
        std::string Text(std::string_view name) const;
        std::int64_t Number(std::string_view name) const;
        boost::json::object Object(std::string_view name) const;
    };
    static constexpr int noAnswer = -1, notFound = 101, idTaken = 137, nameTaken = 202, accountTaken = 203,
                         noSession = 209;

    // As whoever is signed in. Never throws, and logs nothing that a player wrote.
    Task<Reply> Ask(std::string method, std::string path, boost::json::value body = nullptr, double timeout = 10);

    // Who is signed in. Every answer that brings a session replaces it.
    const std::string& UserId() const { return session.userId; }
    bool IsSignedIn(const std::string& userId) const { return !userId.empty() && session.userId == userId; }
    void SignOut();

  private:
    struct Session {
        std::string userId;
        std::string token;
    };
    void Keep(Session next);

    const std::string address;
    const std::filesystem::path file;
    Session session;
};

}  // namespace Quenvel
