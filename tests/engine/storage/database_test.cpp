#include "engine/storage/database.h"

#include <gtest/gtest.h>

#include <fstream>

#include "tests/engine/storage/storage_test.h"

namespace Quenvel {
namespace {

using DatabaseTest = StorageTest;

TEST_F(DatabaseTest, BoundValuesAreStoredUnchanged) {
    const std::string odd("Robert'); DROP TABLE t; --\0 ü", 31);
    {
        Database database(folder / "new" / "a.db");
        database.Run("CREATE TABLE t (v)");
        for (const std::string& text : {odd, std::string()}) database.Run("INSERT INTO t VALUES (?)", text);
        database.Run("INSERT INTO t VALUES (?), (?)", 1LL << 62, std::optional<double>(0.1));
        database.Run("INSERT INTO t VALUES (?)", std::optional<double>());
    }
    Database database(folder / "new" / "a.db");
    Rows rows = database.Query("SELECT v FROM t");
    ASSERT_TRUE(rows.Next());
    EXPECT_EQ(rows.Text(0), odd);
    ASSERT_TRUE(rows.Next());
    EXPECT_EQ(rows.KindOf(0), Rows::Kind::Text);
    ASSERT_TRUE(rows.Next());
    EXPECT_EQ(rows.Integer(0), 1LL << 62);
    ASSERT_TRUE(rows.Next());
    EXPECT_EQ(rows.Real(0), 0.1);
    ASSERT_TRUE(rows.Next());
    EXPECT_EQ(rows.KindOf(0), Rows::Kind::None);
    EXPECT_FALSE(rows.Next());
}

TEST_F(DatabaseTest, SameQueryCanRunInsideItsOwnLoop) {
    Database database(folder / "a.db");
    database.Run("CREATE TABLE t (parent, id)");
    database.Run("INSERT INTO t VALUES (0, 1), (0, 2), (1, 3), (2, 4), (2, 5)");
    std::string order;
    const std::function<void(std::int64_t)> walk = [&](std::int64_t parent) {
        for (Rows rows = database.Query("SELECT id FROM t WHERE parent = ? ORDER BY id", parent); rows.Next();) {
            order += rows.Text(0);
            walk(rows.Integer(0));
        }
    };
    walk(0);
    EXPECT_EQ(order, "13245");
}

TEST_F(DatabaseTest, FailedTransactionIsUndoneAndTheNextOneWorks) {
    Database database(folder / "a.db");
    database.Run("CREATE TABLE t (v UNIQUE)");
    const auto insertTwice = [&](int first, int second) {
        Transaction transaction(database);
        database.Run("INSERT INTO t VALUES (?)", first);
        database.Run("INSERT INTO t VALUES (?)", second);
        transaction.Commit();
    };
    EXPECT_THROW(insertTwice(1, 1), DatabaseError);
    insertTwice(1, 2);
    EXPECT_THROW(database.Run("INSERT INTO t VALUES (?)"), DatabaseError);  // a value is missing
    Rows rows = database.Query("SELECT COUNT(*) FROM t");
    ASSERT_TRUE(rows.Next());
    EXPECT_EQ(rows.Integer(0), 2);
}

TEST_F(DatabaseTest, KilledWriterLeavesCompleteTransactions) {
    for (int round = 0; round < 5; ++round) {
        KillWhileRunning([&](const std::function<void()>& confirm) {
            Database database(folder / "a.db");
            database.Run("CREATE TABLE IF NOT EXISTS t (v)");
            for (;;) {
                Transaction transaction(database);
                database.Run("INSERT INTO t VALUES (1)");
                database.Run("INSERT INTO t VALUES (2)");
                transaction.Commit();
                confirm();
            }
        });
        Database database(folder / "a.db");
        Rows rows = database.Query("SELECT SUM(v = 1), SUM(v = 2) FROM t");
        ASSERT_TRUE(rows.Next());
        EXPECT_EQ(rows.Integer(0), rows.Integer(1));
        EXPECT_GE(rows.Integer(0), confirmed);
    }
}

TEST_F(DatabaseTest, OnlyADamagedFileIsReportedAsDamaged) {
    std::ofstream(folder / "a.db") << std::string(5000, 'x');
    try {
        Database database(folder / "a.db");
        FAIL();
    } catch (const DatabaseError& error) {
        EXPECT_TRUE(error.IsDamaged());
    }
    const auto aside = Database::MoveAside(folder / "a.db");
    EXPECT_TRUE(std::filesystem::exists(aside));
    Database(folder / "a.db").Run("CREATE TABLE t (v)");
    try {
        Database database("/proc/nowhere/a.db");
        FAIL();
    } catch (const DatabaseError& error) {
        EXPECT_FALSE(error.IsDamaged());
    }
}

}  // namespace
}  // namespace Quenvel
