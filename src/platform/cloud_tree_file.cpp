#include "platform/cloud_tree_file.h"

#include <spdlog/spdlog.h>

#include <boost/json/parse.hpp>

#include "engine/storage/salvage_rows.h"
#include "platform/json_tree.h"

namespace Quenvel {

using boost::json::value;

value CloudTree::File::Load() {
    value tree = boost::json::object();
    if (!std::filesystem::exists(path) && std::filesystem::exists(replacement))
        std::filesystem::rename(replacement, path);   // the game was killed in `Replace`, before this step
    if (!std::filesystem::exists(path)) return tree;  // created by the first write, because it is slow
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

std::unique_ptr<Database> CloudTree::File::Create(const std::filesystem::path& file) {
    auto created = std::make_unique<Database>(file, Database::WaitForDisk::Yes);
    created->Run("PRAGMA secure_delete = ON");  // otherwise `SalvageRows` could restore deleted rows
    created->Run(
        "CREATE TABLE IF NOT EXISTS node (number INTEGER PRIMARY KEY, path TEXT NOT NULL UNIQUE, isNew INTEGER, "
        "json TEXT)");
    return created;
}

void CloudTree::File::ReadRows(value& tree) {
    std::vector<std::int64_t> obsolete;  // removals of nodes that no earlier row has written
    for (Rows rows = database->Query("SELECT number, path, isNew, json FROM node ORDER BY number"); rows.Next();) {
        std::optional<std::string_view> text;
        if (rows.KindOf(3) != Rows::Kind::None) text = rows.Text(3);
        if (!text && !JsonTree::Find(tree, Decode(rows.Text(1)))) obsolete.push_back(rows.Integer(0));
        if (!Restore(tree, rows.Text(1), text, rows.Integer(2) != 0)) isDamaged = true;
    }
    for (const std::int64_t number : obsolete) database->Run("DELETE FROM node WHERE number = ?", number);
}

// Returns false and skips the row if it is damaged.
bool CloudTree::File::Restore(value& tree, std::string_view name, std::optional<std::string_view> text, bool isNew) {
    const Path path = Decode(name);
    value content;
    boost::system::error_code error;
    boost::json::parse_options options;
    options.allow_invalid_utf8 = true;  // loses a character instead of the node
    if (text) content = boost::json::parse(*text, error, {}, options);
    if (path.empty() || error) {
        spdlog::error("The node {} cannot be read: {}", name, error ? error.message() : "invalid path");
        return false;
    }
    JsonTree::Write(tree, path, content, isNew);
    return true;
}

void CloudTree::File::WriteRows(Database& to, const Batch& batch) {
    Transaction transaction(to);
    for (const Row& row : batch.rows) {
        std::string end = row.path;
        end.back() = '/' + 1;  // the paths of all descendants are between `row.path` and this
        to.Run("DELETE FROM node WHERE path > ? AND path < ?", row.path, end);
        if (row.isNew) to.Run("DELETE FROM node WHERE path = ?", row.path);
        to.Run(
            "INSERT INTO node (path, isNew, json) VALUES (?, ?, ?) ON CONFLICT (path) DO UPDATE SET json = "
            "excluded.json",
            row.path, row.isNew, row.text);
    }
    transaction.Commit();
}

// The damaged file is renamed only after the new one is complete.
void CloudTree::File::Replace(const Batch& whole) {
    for (const char* const side : {"", "-wal", "-shm"}) std::filesystem::remove(replacement.string() + side);
    WriteRows(*Create(replacement), whole);
    database.reset();
    if (std::filesystem::exists(path))
        spdlog::warn("The damaged cloud tree was renamed to {}", Database::MoveAside(path).string());
    std::filesystem::rename(replacement, path);
    isDamaged = false;
}

}  // namespace Quenvel
