#pragma once

#include <map>
#include <string>

#include "engine/text/json.h"
#include "platform/cloud_tree.h"

namespace Quenvel {

// The player whose data is synced with the server.
struct SyncedPlayer {
    std::string id;  // empty if nobody is signed in

    CloudNode Data() const { return CloudTree::Get().Root().Child("users").Child(id); }
    // Paths of single values start below the player: "userdata/currencyData/DiamondsAmount/".
    CloudNode At(const std::string& path) const {
        return CloudTree::Get().At(CloudTree::Decode(CloudTree::Encode({"users", id}) + path));
    }
    CloudTree::Values ValuesIn(const json::value& node, const CloudTree::Path& at) const {
        CloudTree::Values values;
        const std::size_t start = CloudTree::Encode({"users", id}).size();
        for (auto& [path, text] : CloudTree::ValuesIn(node, at))
            values.emplace_hint(values.end(), path.substr(start), std::move(text));
        return values;
    }
    CloudTree::Values Values() const { return ValuesIn(Data().Read().value_or(nullptr), {"users", id}); }

    // The sync state of this device, which isn't sent: "state", "unsent", "deliveries", "gifts", "payments".
    CloudNode Local(const char* name) const { return CloudTree::Get().Root().Child("server").Child(id).Child(name); }
    template <class T>
    T ReadLocal(const char* name) const {
        return TryFromJson<T>(Local(name).Read().value_or(nullptr), name).value_or(T());
    }
};

}  // namespace Quenvel
