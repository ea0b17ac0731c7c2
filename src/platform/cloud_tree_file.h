#pragma once

#include <atomic>
#include <cstdint>
#include <filesystem>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/storage/database.h"
#include "platform/cloud_tree.h"

namespace Quenvel {

// A written node.
struct CloudTree::Row {
    std::string path;
    std::optional<std::string> text;  // JSON; nullopt if the node was removed
    bool isNew = false;               // placed after its siblings
};

struct CloudTree::Batch {
    std::vector<Row> rows;
    std::uint64_t upTo = 0;  // this and all earlier writes of the run are in the batch or in the file
    bool isWhole = false;    // contains the whole tree, for a new file
};

// The file of the tree: a row for each written node, in the order in which the nodes were first written. A write
// replaces all rows below its node. Applying the rows in order gives the tree.
class CloudTree::File {
  public:
    explicit File(std::filesystem::path file) : path(std::move(file)) {}

    // Throws if the file can't be read now. Returns what can be recovered if it is damaged.
    CloudNode::Json Load();

    // True from the first sign of damage until the whole tree was written to a new file.
    bool IsDamaged() const { return isDamaged; }

    // Thread-safe. Writing the same batch again does nothing. Throws if it fails; the file is then unchanged.
    void Write(const Batch& batch);

  private:
    void Open();
    static std::unique_ptr<Database> Create(const std::filesystem::path& file);
    void ReadRows(CloudNode::Json& tree);
    static bool Restore(CloudNode::Json& tree, std::string_view name, std::optional<std::string_view> text, bool isNew);
    static void WriteRows(Database& to, const Batch& batch);
    void Replace(const Batch& whole);

    const std::filesystem::path path;
    const std::filesystem::path replacement = path.string() + ".new";
    std::mutex lock;
    std::unique_ptr<Database> database;
    std::uint64_t written = 0;
    std::atomic<bool> isDamaged = false;
};

}  // namespace Quenvel
