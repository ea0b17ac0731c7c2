#include "platform/cloud_tree_file.h"

#include <spdlog/spdlog.h>

#include <boost/json/parse.hpp>

#include "engine/storage/salvage.h"
#include "platform/json_tree.h"

namespace Quenvel {

using boost::json::value;

value CloudTree::File::Load() {
    value tree = boost::json::object();
    if (!std::filesystem::exists(path) && std::filesystem::exists(replacement))
        std::filesystem::rename(replacement, path);   // the game was killed just before `Replace` did so
    if (!std::filesystem::exists(path)) return tree;  // creating it takes long: the first write does
    try {
        Open();
        ReadRows(tree);
    } catch (const DatabaseError& error) {
        if (!error.IsDamaged()) throw;
        spdlog::error("The cloud tree is damaged: {}", error.what());
        isDamaged = true;
        tree = boost::json::object();
        for (const auto& [number, columns] : SalvageRows(path))
            if (columns.size() == 4 && columns[1]) Restore(tree, *columns[1], columns[3], columns[2] == "1");
    }
    return tree;
}

void CloudTree::File::Write(const Batch& batch) {
    const std::lock_guard hold(lock);
    if (batch.upTo <= written) return;
    try {
        if (batch.isWhole) {
            Replace(batch);
        } else {
            Open();
            WriteRows(*database, batch);
        }
    } catch (const DatabaseError& error) {
        if (error.IsDamaged()) isDamaged = true;
        throw;
    }
    written = batch.upTo;
}

void CloudTree::File::Open() {
    if (!database) database = Create(path);
}

std::unique_ptr<Database> CloudTree::File::Create(const std::filesystem::path& place) {
    auto created = std::make_unique<Database>(place, Database::WaitForDisk::Yes);
    created->Run("PRAGMA secure_delete = ON");  // else `SalvageRows` could take deleted rows for living ones
    created->Run(
        "CREATE TABLE IF NOT EXISTS node (number INTEGER PRIMARY KEY, path TEXT NOT NULL UNIQUE, isNew INTEGER, "
        "json TEXT)");
    return created;
}

void CloudTree::File::ReadRows(value& tree) {
    std::vector<std::int64_t> needless;  // removals of what no earlier row has written
    for (Rows rows = database->Query("SELECT number, path, isNew, json FROM node ORDER BY number"); rows.Next();) {
        std::optional<std::string_view> text;
        if (rows.KindOf(3) != Rows::Kind::None) text = rows.Text(3);
        if (!text && !JsonTree::Find(tree, Decode(rows.Text(1)))) needless.push_back(rows.Integer(0));
        if (!Restore(tree, rows.Text(1), text, rows.Integer(2) != 0)) isDamaged = true;
    }
    for (const std::int64_t number : needless) database->Run("DELETE FROM node WHERE number = ?", number);
}

// False: the row is damaged, and left out.
bool CloudTree::File::Restore(value& tree, std::string_view name, std::optional<std::string_view> text, bool isNew) {
    const Path path = Decode(name);
    value content;
    boost::system::error_code error;
    boost::json::parse_options options;
    options.allow_invalid_utf8 = true;  // a wrong letter costs a letter
    if (text) content = boost::json::parse(*text, error, {}, options);
    if (path.empty() || error) {
        spdlog::error("The node {} cannot be read: {}", name, error ? error.message() : "it has no place");
        return false;
    }
    JsonTree::Write(tree, path, content, isNew);
    return true;
}

void CloudTree::File::WriteRows(Database& to, const Batch& batch) {
    Transaction transaction(to);
    for (const Row& row : batch.rows) {
        std::string behind = row.path;
        behind.back() = '/' + 1;  // all paths below the node's lie between the two
        to.Run("DELETE FROM node WHERE path > ? AND path < ?", row.path, behind);
        if (row.isNew) to.Run("DELETE FROM node WHERE path = ?", row.path);
        to.Run(
            "INSERT INTO node (path, isNew, json) VALUES (?, ?, ?) ON CONFLICT (path) DO UPDATE SET json = "
            "excluded.json",
            row.path, row.isNew, row.text);
    }
    transaction.Commit();
}

// The new file is complete before the damaged one is put aside.
void CloudTree::File::Replace(const Batch& whole) {
    for (const char* const side : {"", "-wal", "-shm"}) std::filesystem::remove(replacement.string() + side);
    WriteRows(*Create(replacement), whole);
    database.reset();
    if (std::filesystem::exists(path))
        spdlog::warn("The damaged cloud tree is now {}", Database::MoveAside(path).string());
    std::filesystem::rename(replacement, path);
    isDamaged = false;
}

}  // namespace Quenvel
