#pragma once

#include <concepts>
#include <cstdint>
#include <filesystem>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

struct sqlite3;
struct sqlite3_stmt;

namespace Quenvel {

class DatabaseError : public std::runtime_error {
  public:
    DatabaseError(const std::string& text, int resultCode) : std::runtime_error(text), code(resultCode) {}
    // Whether the file itself is corrupt. Other errors may be temporary.
    bool IsDamaged() const;

  private:
    int code;
};

// The text of an SQL statement. It must be a compile-time constant, so that values can only be passed as parameters,
// one for each `?`.
class Sql {
  public:
    consteval Sql(const char* constant) : text(constant) {}  // NOLINT: meant to be implicit
    const char* const text;
};

class Rows;

// An SQLite file that stays consistent if the process is killed. All functions throw DatabaseError. Not thread-safe: a
// second thread needs its own Database for the same file.
//     Database database(folder / "notes.db");
//     database.Run("CREATE TABLE IF NOT EXISTS note (id INTEGER PRIMARY KEY, text TEXT)");
//     Transaction transaction(database);
//     database.Run("INSERT INTO note (text) VALUES (?)", text);
//     transaction.Commit();
//     for (Rows rows = database.Query("SELECT id, text FROM note WHERE id > ?", 5); rows.Next();)
//         Show(rows.Integer(0), rows.Text(1));
class Database {
  public:
    // Whether each commit waits until it is on the disk. If not, a power failure may lose the last transactions, but it
    // never damages the file.
    enum class WaitForDisk { No, Yes };

    explicit Database(const std::filesystem::path& file, WaitForDisk wait = WaitForDisk::No);

    template <class... Values>
    Rows Query(Sql sql, const Values&... values);
    template <class... Values>
    void Run(Sql sql, const Values&... values);

    // Renames a damaged database together with its log files. Returns the new path.
    static std::filesystem::path MoveAside(const std::filesystem::path& file);

  private:
    friend class Rows;
    struct Close {
        void operator()(sqlite3* connection) const;
        void operator()(sqlite3_stmt* statement) const;
    };
    using Statement = std::unique_ptr<sqlite3_stmt, Close>;
    Statement Take(const char* sql);
    void GiveBack(const char* sql, Statement statement);
    [[noreturn]] void Fail(const char* sql) const;

    std::unique_ptr<sqlite3, Close> connection;
    std::unordered_map<const void*, std::vector<Statement>> idle;  // prepared statements, by the address of their text
};

// Reads the result of a query row by row. The first column is 0.
class Rows {
  public:
    ~Rows() { database.GiveBack(sql, std::move(statement)); }
    Rows(const Rows&) = delete;
    Rows& operator=(const Rows&) = delete;

    bool Next();

    enum class Kind { Integer = 1, Real, Text, Bytes, None };  // the values of SQLite's type codes
    Kind KindOf(int column) const;
    std::int64_t Integer(int column) const;
    double Real(int column) const;
    std::string_view Text(int column) const;  // valid until the next row is read

  private:
    friend class Database;
    template <class... Values>
    Rows(Database& of, Sql query, const Values&... values) : Rows(of, query.text) {
        [[maybe_unused]] int index = 0;
        (Bind(++index, values), ...);
        CheckAllBound(index);
    }
    Rows(Database& of, const char* query) : database(of), sql(query), statement(of.Take(query)) {}
    void CheckAllBound(int count) const;

    void Bind(int index, std::int64_t value);
    void Bind(int index, double value);
    void Bind(int index, std::string_view value);
    void Bind(int index, std::nullopt_t);
    template <std::integral T>
    void Bind(int index, T value) {
        Bind(index, static_cast<std::int64_t>(value));
    }
    void Bind(int index, const char* value) { Bind(index, std::string_view(value)); }
    void Bind(int index, const std::string& value) { Bind(index, std::string_view(value)); }
    template <class T>
    void Bind(int index, const std::optional<T>& value) {
        if (value)
            Bind(index, *value);
        else
            Bind(index, std::nullopt);
    }

    Database& database;
    const char* sql;
    Database::Statement statement;
};

// A group of changes that is applied as a whole. The destructor undoes them unless `Commit` has succeeded.
class Transaction {
  public:
    explicit Transaction(Database& of);
    ~Transaction();
    Transaction(const Transaction&) = delete;
    Transaction& operator=(const Transaction&) = delete;
    void Commit();

  private:
    Database& database;
    bool open = true;
};

template <class... Values>
Rows Database::Query(Sql sql, const Values&... values) {
    return Rows(*this, sql, values...);
}

template <class... Values>
void Database::Run(Sql sql, const Values&... values) {
    for (Rows rows = Query(sql, values...); rows.Next();) {
    }
}

}  // namespace Quenvel
