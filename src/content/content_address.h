#pragma once

#include <boost/describe.hpp>
#include <string>
#include <string_view>

namespace Quenvel {

struct StorageConfig {
    static constexpr std::string_view file = "storage.json";
    std::string contentServer;  // URL; if empty, the content that ships with the game is used
    std::string cloud;          // URL of the server for player data; if empty, a local file is used
    std::string alternativeCoversFolder = "covers";
};
BOOST_DESCRIBE_STRUCT(StorageConfig, (), (contentServer, cloud, alternativeCoversFolder))

// Returns the URL of a file on the content server.
std::string ContentAddress(std::string_view folder, std::string_view fileName);
// Returns the URL for an address from the configuration. One without a scheme is on the content server. Empty if the
// scheme isn't allowed.
std::string ContentAddress(std::string_view address);

// The server's folder with the catalog, the chapters and their assets.
std::string ContentFolder();
std::string AudioFolder();

}  // namespace Quenvel
