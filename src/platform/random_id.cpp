#include "platform/random_id.h"

#include <fmt/format.h>
#include <sys/random.h>

#include <array>
#include <boost/uuid/random_generator.hpp>
#include <boost/uuid/uuid_io.hpp>
#include <cerrno>
#include <system_error>

#include "engine/storage/device_settings.h"

namespace Quenvel {

std::string RandomId() {
    std::array<unsigned char, 32> bytes;
    if (getrandom(bytes.data(), bytes.size(), 0) != static_cast<ssize_t>(bytes.size()))
        throw std::system_error(errno, std::generic_category(), "no random numbers");
    return fmt::format("{:02x}", fmt::join(bytes, ""));
}

std::string NewGuid() {
    static boost::uuids::random_generator generator;
    return to_string(generator());
}

std::string PersistentId(const char* settingsKey) {
    std::string id = DeviceSettings::Get().GetText(settingsKey);
    if (id.empty()) {
        id = 'a' + RandomId().substr(0, 31);  // the players' server rejects names that consist only of digits
        DeviceSettings::Get().Set(settingsKey, id);
    }
    return id;
}

}  // namespace Quenvel
