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

// One written node.
struct CloudTree::Row {
    std::string path;
    std::optional<std::string> text;  // none: removed
    bool isNew = false;               // comes after its siblings
};

struct CloudTree::Batch {
    std::vector<Row> rows;
    std::uint64_t upTo = 0;  // all writes of this run up to this one are in it or in the file
    bool isWhole = false;    // holds the whole tree, for a new file
};

// The tree on disk: a row for each written node, in the order in which they were first written. A write replaces the
// rows below its node, so that reading all rows in order gives the tree again.
class CloudTree::File {
  public:
    explicit File(std::filesystem::path place) : path(std::move(place)) {}

    // Throws when the file cannot be read now; of a damaged one it gives what can be read.
    CloudNode::Json Load();

    // From the first sign of damage until the whole tree was written.
    bool IsDamaged() const { return isDamaged; }

    // May be called by two threads with the same batch: the second finds the work done. Throws when the disk refuses;
    // then nothing has changed.
    void Write(const Batch& batch);

  private:
    void Open();
    static std::unique_ptr<Database> Create(const std::filesystem::path& place);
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
