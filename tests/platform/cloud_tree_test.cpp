#include "platform/cloud_tree.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <fstream>
#include <random>

#include "engine/loop/jobs.h"
#include "engine/storage/database.h"
#include "engine/storage/files.h"

namespace Quenvel {
namespace {

namespace fs = std::filesystem;
using boost::json::parse;
using boost::json::serialize;
using boost::json::value;
using testing::ElementsAre;

// One run of the program. The next one reads the tree from the same file.
struct Program {
    explicit Program(const fs::path& file) : tree(file) {}
    FrameLoop loop;
    Jobs jobs{2};
    CloudTree tree;

    std::string Stored(const CloudNode& node) {
        const std::optional<value> found = node.Read();
        return found ? serialize(*found) : "none";
    }
    void Save() {
        const Task<> saved = tree.Saved();
        while (!saved.IsDone()) {
            loop.Step(0.01);
            jobs.WaitUntilIdle();
        }
    }
};

class CloudTreeTest : public testing::Test {
  public:
    CloudTreeTest() { fs::create_directories(folder); }
    ~CloudTreeTest() override { fs::remove_all(folder); }
    fs::path folder = fs::temp_directory_path() / fmt::format("quenvel-tree-{}", getpid());
    fs::path file = folder / "tree.db";
};

struct Listener : Owner {
    std::vector<std::string> received;
    void Follow(const CloudNode& node) {
        node.OnValue(this, [this](const value* now) { received.push_back(now ? serialize(*now) : "none"); });
    }
};

TEST_F(CloudTreeTest, HandlerGetsLatestValueInLaterFrame) {
    Program program(file);
    const CloudNode balance = program.tree.Root().Child("users").Child("ann").Child("diamonds");
    Listener listener;
    listener.Follow(balance);
    EXPECT_THAT(listener.received, ElementsAre());
    program.loop.Step(0.1);
    EXPECT_THAT(listener.received, ElementsAre("none"));

    balance.Write(90);
    balance.Write(80);  // in the same frame, so the handler never gets the 90
    EXPECT_EQ(listener.received.size(), 1u);
    program.loop.Step(0.1);
    program.loop.Step(0.1);
    EXPECT_THAT(listener.received, ElementsAre("none", "80"));

    balance.Write(80);  // no change
    balance.Parent().Write({{"diamonds", 70}, {"tickets", 1}});
    balance.Parent().Child("tickets").Write(2);  // a sibling, so the handler isn't called
    program.loop.Step(0.1);
    balance.Parent().Parent().Remove();
    program.loop.Step(0.1);
    EXPECT_THAT(listener.received, ElementsAre("none", "80", "70", "none"));
}

TEST_F(CloudTreeTest, HandlersCanWriteThrowAndDestroyTheirOwner) {
    Program program(file);
    const CloudNode node = program.tree.Root().Child("a");
    node.Write({{"x", 1}, {"y", 2}});

    auto owner = std::make_unique<Listener>();
    std::vector<std::string> children;
    node.OnChildren(owner.get(), [&](std::string_view key, const value&) {
        children.emplace_back(key);
        owner.reset();
    });
    Listener listener;
    node.OnValue(&listener, [](const value*) { throw std::runtime_error("on purpose"); });
    node.OnValue(&listener, [&](const value* now) {
        node.Child("x").Write(3);
        listener.received.push_back(serialize(*now));
    });
    for (int frame = 0; frame < 5; ++frame) program.loop.Step(0.1);
    EXPECT_THAT(children, ElementsAre("x"));
    EXPECT_THAT(listener.received, ElementsAre(R"({"x":1,"y":2})", R"({"x":3,"y":2})"));
}

TEST_F(CloudTreeTest, HandlerIsCalledForAddedAndChangedChildren) {
    Program program(file);
    const CloudNode shop = program.tree.Root().Child("shop");
    shop.Child("Small").Write("a");
    shop.Child("Large").Write("b");
    Listener listener;
    shop.OnChildren(&listener, [&](std::string_view key, const value& child) {
        listener.received.push_back(std::string(key) + serialize(child));
    });
    program.loop.Step(0.1);
    EXPECT_THAT(listener.received, ElementsAre("Small\"a\"", "Large\"b\""));
    listener.received.clear();
    shop.Child("Small").Write("c");
    shop.Child("Large").Remove();
    shop.Child("New").Write(true);
    program.loop.Step(0.1);
    EXPECT_THAT(listener.received, ElementsAre("Small\"c\"", "Newtrue"));
    listener.received.clear();
    shop.Write(parse("[null, 7]"));
    program.loop.Step(0.1);
    EXPECT_THAT(listener.received, ElementsAre("17"));
}

TEST_F(CloudTreeTest, OnTopReturnsHighestChildrenInDescendingOrder) {
    Program program(file);
    const CloudNode board = program.tree.Root().Child("board");
    board.Write(parse(R"({"a": {"HOT": 5}, "b": {"HOT": 20}, "c": {}, "d": {"HOT": 7}, "e": 3})"));
    Listener listener;
    board.OnTop(&listener, "HOT", 3,
                [&](const boost::json::object& top) { listener.received.push_back(serialize(top)); });
    program.loop.Step(0.1);
    EXPECT_THAT(listener.received, ElementsAre(R"({"b":{"HOT":20},"d":{"HOT":7},"a":{"HOT":5}})"));
}

TEST_F(CloudTreeTest, KeysCanContainAnyCharacters) {
    const std::vector<std::string> keys = {"a/b", "..", ".", "%2F", "50%", "\xC3\xA9 \n'\"", "a", std::string("\0", 1)};
    {
        Program program(file);
        const CloudNode node = program.tree.Root().Child("names");
        for (const std::string& key : keys) node.Child(key).Write(boost::json::string(key));
        node.Child("").Write("lost");
        node.Child("").Child("a").Write("lost");
    }
    Program program(file);
    const value names = *program.tree.Root().Child("names").Read();
    std::vector<std::string> found;
    for (const auto& [key, name] : names.as_object()) {
        EXPECT_EQ(name.as_string(), key);
        found.emplace_back(key);
    }
    EXPECT_EQ(found, keys);
}

TEST_F(CloudTreeTest, ChildrenKeepTheirOrderAfterRestart) {
    std::string before;
    {
        Program program(file);
        const CloudNode map = program.tree.Root().Child("map");
        map.Write({{"b", 1}, {"c", 2}, {"d", 3}});
        map.Child("a").Write(4);
        map.Child("b").Write(5);  // stays first
        map.Child("c").Remove();
        map.Child("c").Write(6);  // comes back last
        map.Child("d").Remove();
        before = program.Stored(map);
        EXPECT_EQ(before, R"({"b":5,"a":4,"c":6})");
    }
    Program program(file);
    EXPECT_EQ(program.Stored(program.tree.Root().Child("map")), before);
}

// The random writes also replace parents and children of nodes that were written earlier.
TEST_F(CloudTreeTest, TreeIsTheSameAfterRestart) {
    std::mt19937 random(7);
    const std::vector<value> contents = {nullptr, 5, "text", parse("[1, 2]"), parse("{}"), parse(R"({"a":{"b":1}})")};
    std::string before = "none";
    for (int start = 0; start < 30; ++start) {
        Program program(file);
        const CloudNode top = program.tree.Root().Child("top");
        EXPECT_EQ(top.Read().value_or(nullptr), before == "none" ? value() : parse(before));
        for (int change = 0; change < 40; ++change) {
            CloudNode node = top;
            for (unsigned depth = random() % 4; depth > 0; --depth)
                node = node.Child(std::string(1, "ab01"[random() % 4]));
            node.Write(contents[random() % contents.size()]);
            if (random() % 5 == 0) program.loop.Step(0.1);
        }
        before = program.Stored(top);
    }
}

TEST_F(CloudTreeTest, SavedWritesSurviveKilledProcess) {
    for (int round = 0; round < 10; ++round) {
        int savedSteps[2];  // a pipe
        ASSERT_EQ(pipe(savedSteps), 0);
        const pid_t child = fork();
        if (child == 0) {
            Program program(file);
            const CloudNode player = program.tree.Root().Child("player");
            for (int step = 1;; ++step) {
                player.Child("diamonds").Write(1'000'000 - step);
                player.Child("choices").Child(fmt::format("choice {}", step)).Write(step);
                program.Save();
                if (write(savedSteps[1], &step, sizeof step) < 0) _exit(1);
            }
        }
        close(savedSteps[1]);
        int step = 0;
        for (int count = 0; count < 5 + round; ++count) ASSERT_GT(read(savedSteps[0], &step, sizeof step), 0);
        usleep(static_cast<useconds_t>(round * 300));
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        while (read(savedSteps[0], &step, sizeof step) > 0) {
        }
        close(savedSteps[0]);

        Program program(file);
        const value player = *program.tree.Root().Child("player").Read();
        const std::int64_t spent = 1'000'000 - player.at("diamonds").as_int64();
        EXPECT_GE(spent, step);
        EXPECT_EQ(player.at("choices").as_object().size(), static_cast<std::size_t>(spent))
            << "both writes of a frame are saved together";
        program.tree.Root().Child("player").Remove();
    }
}

TEST_F(CloudTreeTest, FailedSaveIsRetried) {
    Program program(file);
    const CloudNode node = program.tree.Root().Child("a");
    node.Write(1);
    program.Save();

    Database database(file);
    database.Run("ALTER TABLE node RENAME TO away");
    node.Write(2);
    int warnings = 0;
    program.tree.SavingFails.Connect([&warnings] { ++warnings; });
    const Task<> saved = program.tree.Saved();
    Task<bool> attempt = program.tree.TrySave();
    for (int frame = 0; frame < 50; ++frame) {
        program.loop.Step(0.1);
        program.jobs.WaitUntilIdle();
    }
    node.Write(3);
    EXPECT_FALSE(saved.IsDone());
    EXPECT_FALSE(attempt.Take());
    EXPECT_EQ(warnings, 1);
    database.Run("ALTER TABLE away RENAME TO node");
    program.Save();
    EXPECT_TRUE(saved.IsDone());
    for (Rows rows = database.Query("SELECT json FROM node"); rows.Next();) EXPECT_EQ(rows.Text(0), "3");
}

TEST_F(CloudTreeTest, UnreadableFileIsAnErrorAndNotAnEmptyTree) {
    {
        Program program(file);
        program.tree.Root().Child("a").Write(1);
    }
    fs::rename(file, folder / "intact");
    fs::create_directory(file);

    Program program(file);
    const CloudNode node = program.tree.Root().Child("a");
    Listener listener;
    listener.Follow(node);
    node.Write(2);
    program.loop.Step(0.1);
    EXPECT_THAT(listener.received, ElementsAre());
    EXPECT_THROW(node.Read(), std::exception);

    fs::remove(file);
    fs::rename(folder / "intact", file);
    EXPECT_EQ(program.Stored(node), "1");
    program.loop.Step(0.1);
    EXPECT_THAT(listener.received, ElementsAre("1"));
}

class DamagedTreeTest : public CloudTreeTest {
  public:
    static constexpr int entries = 300;

    DamagedTreeTest() {
        Program program(file);
        const CloudNode player = program.tree.Root().Child("users").Child("ann");
        for (int i = 0; i < entries; ++i) player.Child(fmt::format("{}", i)).Write(boost::json::string(100, 'x'));
        player.Child("long").Write(boost::json::string(50'000, 'y'));
    }
    void Overwrite(std::size_t offset, const std::string& bytes) {
        std::fstream stream(file, std::ios::in | std::ios::out | std::ios::binary);
        stream.seekp(static_cast<std::streamoff>(offset));
        stream << bytes;
    }
    std::size_t CountEntries(Program& program) {
        const std::optional<value> player = program.tree.Root().Child("users").Child("ann").Read();
        return player ? player->as_object().size() : 0;
    }
};

TEST_F(DamagedTreeTest, ReadableEntriesAreRecoveredAndDamagedFileIsKept) {
    constexpr std::size_t page = 4096;
    const struct {
        const char* name;
        std::function<void()> damage;
        std::size_t minEntries;  // that must be recovered
    } cases[] = {
        {"file header", [this] { Overwrite(0, std::string(page, '\0')); }, entries + 1},
        {"root page of the table", [this] { Overwrite(page, std::string(page, 'x')); }, entries + 1},
        {"page with entries", [this] { Overwrite(5 * page, std::string(page, 'x')); }, entries - 50},
        {"truncated file", [this] { fs::resize_file(file, 8 * page + 100); }, 100},
        {"path without a slash at the end",
         [this] { Database(file).Run("UPDATE node SET path = rtrim(path, '/') WHERE number = 7"); }, entries},
        {"invalid JSON", [this] { Database(file).Run("UPDATE node SET json = '{' WHERE number = 7"); }, entries},
        {"not a database", [this] { std::ofstream(file) << std::string(5000, 'x'); }, 0},
    };
    const std::string intact = ReadFile(file).value();
    for (const auto& [name, damage, minEntries] : cases) {
        SCOPED_TRACE(name);
        fs::remove_all(folder);
        WriteFile(file, intact);
        damage();
        std::size_t found = 0;
        {
            Program program(file);
            EXPECT_TRUE(program.tree.WasDamaged());
            found = CountEntries(program);
            EXPECT_GE(found, minEntries);
            program.tree.Root().Child("users").Child("ann").Child("new").Write(1);
            program.Save();
        }
        EXPECT_TRUE(fs::exists(folder / "tree.db.damaged-1"));
        Program program(file);
        EXPECT_FALSE(program.tree.WasDamaged());
        EXPECT_EQ(CountEntries(program), found + 1);
    }
}

// The tree in memory is complete, so a new file can be written from it.
TEST_F(DamagedTreeTest, DamageFoundWhileSavingLosesNothing) {
    Overwrite(2 * 4096, std::string(4096, 'x'));  // the index of paths, which is only used for writing
    {
        Program program(file);
        EXPECT_FALSE(program.tree.WasDamaged());
        program.tree.Root().Child("users").Child("ann").Child("new").Write(1);
        program.Save();
    }
    Program program(file);
    EXPECT_FALSE(program.tree.WasDamaged());
    EXPECT_EQ(CountEntries(program), entries + 2u);
}

// The program was killed after it had renamed the damaged file, but before it renamed the new one.
TEST_F(DamagedTreeTest, InterruptedReplacementIsCompleted) {
    fs::rename(file, folder / "tree.db.new");
    Program program(file);
    EXPECT_EQ(CountEntries(program), entries + 1u);
}

}  // namespace
}  // namespace Quenvel
