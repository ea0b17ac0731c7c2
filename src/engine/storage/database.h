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
    // The file itself is broken; otherwise another try may succeed.
    bool IsDamaged() const;

  private:
    int code;
};

// The text of a statement. Only constants of the program are accepted; values go in as parameters, one for each `?`.
class Sql {
  public:
    consteval Sql(const char* constant) : text(constant) {}  // NOLINT: meant to be implicit
    const char* const text;
};

class Rows;

// A table file that survives a kill at any moment. Everything throws DatabaseError. One thread at a time may use it;
// a second thread opens the same file for itself.
//     Database database(folder / "notes.db");
//     database.Run("CREATE TABLE IF NOT EXISTS note (id INTEGER PRIMARY KEY, text TEXT)");
//     Transaction transaction(database);
//     database.Run("INSERT INTO note (text) VALUES (?)", text);
//     transaction.Commit();
//     for (Rows rows = database.Query("SELECT id, text FROM note WHERE id > ?", 5); rows.Next();)
//         Show(rows.Integer(0), rows.Text(1));
class Database {
  public:
    // Losing power may cost the last transactions, unless each waits for the disk; it never damages the file.
    enum class WaitForDisk { No, Yes };

    explicit Database(const std::filesystem::path& file, WaitForDisk wait = WaitForDisk::No);

    template <class... Values>
    Rows Query(Sql sql, const Values&... values);
    template <class... Values>
    void Run(Sql sql, const Values&... values);

    // Puts a damaged database out of the way, with its side files. Gives its new place.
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
    std::unordered_map<const void*, std::vector<Statement>> idle;  // prepared once for each place in the program
};

// The answer to a query, row by row. Columns count from 0.
class Rows {
  public:
    ~Rows() { database.GiveBack(sql, std::move(statement)); }
    Rows(const Rows&) = delete;
    Rows& operator=(const Rows&) = delete;

    bool Next();

    enum class Kind { Integer = 1, Real, Text, Bytes, None };  // as the database numbers them
    Kind KindOf(int column) const;
    std::int64_t Integer(int column) const;
    double Real(int column) const;
    std::string_view Text(int column) const;  // until the next row

  private:
    friend class Database;
    template <class... Values>
    Rows(Database& of, Sql query, const Values&... values) : Rows(of, query.text) {
        [[maybe_unused]] int place = 0;
        (Bind(++place, values), ...);
        CheckAllBound(place);
    }
    Rows(Database& of, const char* query) : database(of), sql(query), statement(of.Take(query)) {}
    void CheckAllBound(int count) const;

    void Bind(int place, std::int64_t value);
    void Bind(int place, double value);
    void Bind(int place, std::string_view value);
    void Bind(int place, std::nullopt_t);
    template <std::integral T>
    void Bind(int place, T value) {
        Bind(place, static_cast<std::int64_t>(value));
    }
    void Bind(int place, const char* value) { Bind(place, std::string_view(value)); }
    void Bind(int place, const std::string& value) { Bind(place, std::string_view(value)); }
    template <class T>
    void Bind(int place, const std::optional<T>& value) {
        if (value)
            Bind(place, *value);
        else
            Bind(place, std::nullopt);
    }

    Database& database;
    const char* sql;
    Database::Statement statement;
};

// Changes that happen together or not at all: undone unless committed.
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
