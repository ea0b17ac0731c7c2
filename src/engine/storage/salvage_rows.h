#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <optional>
#include <string>
#include <vector>

namespace Quenvel {

// Reads the remaining rows of a damaged database that has a single table. It needs neither the schema nor the indexes.
// Returns the columns of each row, by the row's ID. Integers are converted to text. A column is nullopt if it is NULL
// or if it is the row's ID itself. Rows with floating-point numbers are skipped. The values may be wrong, so callers
// must validate them.
//     for (const auto& [number, columns] : SalvageRows(damaged)) …
using SalvagedRows = std::map<std::int64_t, std::vector<std::optional<std::string>>>;
SalvagedRows SalvageRows(const std::filesystem::path& file);

}  // namespace Quenvel
