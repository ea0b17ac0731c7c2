#include "engine/storage/database.h"

#include <fmt/format.h>
#include <spdlog/spdlog.h>
#include <sqlite3.h>

#include "engine/storage/files.h"

namespace Quenvel {

namespace fs = std::filesystem;

bool DatabaseError::IsDamaged() const {
    const int kind = code & 0xFF;
    return kind == SQLITE_CORRUPT || kind == SQLITE_NOTADB;
}

void Database::Close::operator()(sqlite3* handle) const { sqlite3_close_v2(handle); }
void Database::Close::operator()(sqlite3_stmt* statement) const { sqlite3_finalize(statement); }

Database::Database(const fs::path& file, WaitForDisk wait) {
    std::error_code ignored;  // opening the file reports the error
    fs::create_directories(file.parent_path(), ignored);
    const int flags = SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_NOMUTEX | SQLITE_OPEN_EXRESCODE;
    sqlite3* opened = nullptr;
    const int result = sqlite3_open_v2(file.c_str(), &opened, flags, nullptr);
    connection.reset(opened);
    if (result != SQLITE_OK) throw DatabaseError(fmt::format("{}: {}", file.string(), sqlite3_errstr(result)), result);
    sqlite3_busy_timeout(opened, 5000);
    Run("PRAGMA journal_mode = WAL");
    if (wait == WaitForDisk::Yes)
        Run("PRAGMA synchronous = FULL");
    else
        Run("PRAGMA synchronous = NORMAL");
}

void Database::Fail(const char* sql) const {
    sqlite3* const failed = connection.get();
    throw DatabaseError(fmt::format("{}: {} in: {}", sqlite3_db_filename(failed, "main"), sqlite3_errmsg(failed), sql),
                        sqlite3_extended_errcode(failed));
}

Database::Statement Database::Take(const char* sql) {
    std::vector<Statement>& unused = idle[sql];
    if (!unused.empty()) {
        Statement statement = std::move(unused.back());
        unused.pop_back();
        return statement;
    }
    sqlite3_stmt* statement = nullptr;
    if (sqlite3_prepare_v3(connection.get(), sql, -1, SQLITE_PREPARE_PERSISTENT, &statement, nullptr) != SQLITE_OK)
        Fail(sql);
    return Statement(statement);
}

void Database::GiveBack(const char* sql, Statement statement) {
    sqlite3_reset(statement.get());
    sqlite3_clear_bindings(statement.get());
    idle[sql].push_back(std::move(statement));
}

fs::path Database::MoveAside(const fs::path& file) {
    fs::path aside = Quenvel::MoveAside(file);
    for (const char* const side : {"-wal", "-shm"}) {
        std::error_code ignored;  // these files often don't exist
        fs::rename(file.string() + side, aside.string() + side, ignored);
    }
    return aside;
}

bool Rows::Next() {
    const int result = sqlite3_step(statement.get());
    if (result != SQLITE_ROW && result != SQLITE_DONE) database.Fail(sql);
    return result == SQLITE_ROW;
}

Rows::Kind Rows::KindOf(int column) const { return static_cast<Kind>(sqlite3_column_type(statement.get(), column)); }
std::int64_t Rows::Integer(int column) const { return sqlite3_column_int64(statement.get(), column); }
double Rows::Real(int column) const { return sqlite3_column_double(statement.get(), column); }
std::string_view Rows::Text(int column) const {
    const auto* const text = reinterpret_cast<const char*>(sqlite3_column_text(statement.get(), column));
    return {text ? text : "", static_cast<std::size_t>(sqlite3_column_bytes(statement.get(), column))};
}

void Rows::Bind(int index, std::int64_t value) {
    if (sqlite3_bind_int64(statement.get(), index, value) != SQLITE_OK) database.Fail(sql);
}
void Rows::Bind(int index, double value) {
    if (sqlite3_bind_double(statement.get(), index, value) != SQLITE_OK) database.Fail(sql);
}
void Rows::Bind(int index, std::string_view value) {
    const char* const text = value.data() ? value.data() : "";  // a null pointer would store NULL
    if (sqlite3_bind_text64(statement.get(), index, text, value.size(), SQLITE_TRANSIENT, SQLITE_UTF8) != SQLITE_OK)
        database.Fail(sql);
}
void Rows::Bind(int index, std::nullopt_t) {
    if (sqlite3_bind_null(statement.get(), index) != SQLITE_OK) database.Fail(sql);
}

void Rows::CheckAllBound(int count) const {
    if (count != sqlite3_bind_parameter_count(statement.get()))
        throw DatabaseError(fmt::format("wrong number of values ({}) for: {}", count, sql), SQLITE_MISUSE);
}

Transaction::Transaction(Database& of) : database(of) { database.Run("BEGIN IMMEDIATE"); }

Transaction::~Transaction() {
    if (open) try {
            database.Run("ROLLBACK");
        } catch (const DatabaseError& error) {
            spdlog::debug("The transaction was undone already: {}",
                          error.what());  // some errors undo the transaction themselves
        }
}

void Transaction::Commit() {
    database.Run("COMMIT");
    open = false;
}

}  // namespace Quenvel
