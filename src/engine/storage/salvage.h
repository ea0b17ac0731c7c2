#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <optional>
#include <string>
#include <vector>

namespace Quenvel {

// What can still be read of a damaged database with one table, from its pages alone, without schema or indexes: the
// rows by their numbers, each as the texts of its columns. Whole numbers come as text, too; none stands for NULL, and
// for the column that is the number itself. Check what a row says before you use it.
//     for (const auto& [number, columns] : SalvageRows(damaged)) …
using SalvagedRows = std::map<std::int64_t, std::vector<std::optional<std::string>>>;
SalvagedRows SalvageRows(const std::filesystem::path& file);

}  // namespace Quenvel
