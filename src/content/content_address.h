#pragma once

#include <boost/describe.hpp>
#include <string>
#include <string_view>

namespace Quenvel {

struct StorageConfig {
    static constexpr std::string_view file = "storage.json";
    std::string contentServer;  // an address; when empty, the content that came with the game
    std::string cloud;          // the address of the players' server; when empty, a file of this machine
    std::string alternativeCoversFolder = "covers";
};
BOOST_DESCRIBE_STRUCT(StorageConfig, (), (contentServer, cloud, alternativeCoversFolder))

// Where a file of the content server is to be had.
std::string ContentAddress(std::string_view folder, std::string_view fileName);
// An address from configuration: one without a scheme lies on the content server. Empty for other schemes than https.
std::string ContentAddress(std::string_view address);

// The server's folder of the catalogue, the chapters and all that belongs to them.
std::string ContentFolder();
std::string AudioFolder();

}  // namespace Quenvel
