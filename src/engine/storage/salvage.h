#pragma once

#include <cstdint>
#include <filesystem>
#include <map>
#include <optional>
#include <string>
#include <vector>

namespace Quenvel {

// What can still be read of a damaged database that has one table, without the help of whatever lists, orders or
// describes it: the rows by their numbers, each as the texts of its columns. Whole numbers come as text, too; none
// stands for NULL, and for the column that is the number itself. Whoever uses a row checks what it says.
//     for (const auto& [number, columns] : SalvageRows(damaged)) …
using SalvagedRows = std::map<std::int64_t, std::vector<std::optional<std::string>>>;
SalvagedRows SalvageRows(const std::filesystem::path& file);

}  // namespace Quenvel
