#include "chats/conversation/chat_runner.h"

#include <gmock/gmock.h>

#include <set>

#include "core/time/game_time_service.h"
#include "engine/storage/files.h"
#include "tests/userdata/player_test.h"
#include "userdata/sections/chats_data.h"

namespace Quenvel {
namespace {

class ChatRunnerTest : public PlayerTest {
  protected:
    ChatRunnerTest() {
        EXPECT_TRUE(Start());
        process->loop.SetNow(DateTime(2026, 3, 15, 12));
    }
    static ChatScripts Scripts(const std::vector<std::string>& chapters) {
        ChatScripts scripts{.character = {.Id = "ann", .Name = "Ann"}};
        for (const std::string& chapter : chapters)
            scripts.chapters.push_back(ReadChatScript(R"({"main": {)" + chapter + "}}", "test").value());
        scripts.character.ChaptersCount = static_cast<int>(chapters.size());
        return scripts;
    }
    ChatsData& Chats() { return Data().chatsData; }
    ChatRunner Runner(const ChatScripts& scripts) { return {scripts, Chats()}; }
    // Plays up to the end or a sleep, always with the first answer. Returns the message IDs; `?` marks questions.
    std::string Play(const ChatScripts& scripts) {
        ChatRunner chat(scripts, Chats());
        std::string messages;
        for (int i = 0; i < 50; ++i) {
            const ChatStep step = chat.Next();
            if (step.kind == ChatStep::Sleep) return messages + "sleep";
            if (step.kind == ChatStep::Ended) return messages + "end";
            messages += fmt::format("{}{} ", step.kind == ChatStep::Answers ? "?" : "", step.node->id);
            if (step.kind == ChatStep::Answers) chat.Answer(step.answers.front());
        }
        return messages + "for ever";
    }
};

#define LINE(id) "\"" #id "\": {\"type\": 2, \"chat_type\": 1, \"content\": \"" #id "\"}"
#define SAYS(id, more) "\"" #id "\": {\"type\": 2, \"chat_type\": 1, \"content\": \"" #id "\", " more "}"

TEST_F(ChatRunnerTest, SkipsGapsAndMessagesThatCannotBeShown) {
    const struct {
        const char* what;
        std::vector<std::string> chapters;
        const char* messages;
    } cases[] = {
        {"a gap", {LINE(100) "," LINE(200) "," LINE(400) R"(, "500": {"chat_type": 7})"}, "100 200 400 end"},
        {"a jump", {SAYS(100, "\"next_id\": 700") "," LINE(200) "," LINE(700)}, "100 700 end"},
        {"messages that can't be shown",
         {LINE(100) R"(, "200": {"type": 2, "chat_type": 4}, "300": {"type": 1, "chat_type": 3}, )"
                    R"("400": {"type": 1, "chat_type": 2},)" LINE(500)},
         "100 500 end"},
        {"a loop of messages that can't be shown",
         {LINE(100) R"(, "200": {"type": 2, "chat_type": 5}, "300": {"chat_type": 6, "next_id": 200})"},
         "100 end"},
        {"a message without a kind", {R"("100": {"type": 2, "content": "Hello"})"}, "100 end"},
        {"no script", {""}, "end"},
        {"an end sent by the character", {LINE(100) R"(, "200": {"type": 2, "chat_type": 7},)" LINE(300)}, "100 end"},
        {"an end without a sleep", {LINE(100) R"(, "200": {"chat_type": 7})", LINE(100)}, "100 100 end"},
        {"no end at all", {LINE(100), LINE(100)}, "100 100 end"},
        {"a sleep", {LINE(100) R"(, "200": {"chat_type": 7, "duration": 5})", LINE(100)}, "100 sleep"},
        {"an answer that jumps",
         {R"("100": {"type": 1, "chat_type": 2, "choices": [{"choice_id": "a", "next_id": 300}]},)" LINE(200) "," LINE(
             300)},
         "?100 300 end"},
        {"a message by the player",
         {R"("100": {"type": 1, "chat_type": 1, "content": "Hello", "next_id": 300},)" LINE(200) "," LINE(300)},
         "?100 300 end"},
    };
    for (const auto& [what, chapters, messages] : cases) {
        Chats().ResetAllData();
        EXPECT_EQ(Play(Scripts(chapters)), messages) << what;
    }
}

TEST_F(ChatRunnerTest, AnswersWithoutUniqueIdsLeadToTheirOwnMessages) {
    for (const char* const name : {"", R"("choice_id": "yes", )"}) {
        SCOPED_TRACE(name);
        const ChatScripts scripts = Scripts({fmt::format(R"("100": {{"type": 1, "chat_type": 2, "choices": [
            {{{0}"content": "Tea", "next_id": 200}}, {{{0}"content": "Coffee", "next_id": 300}}]}},)",
                                                         name) +
                                             LINE(200) "," LINE(300)});
        Chats().ResetAllData();
        ChatRunner chat = Runner(scripts);
        chat.Answer(chat.Next().answers.at(1));
        EXPECT_EQ(chat.PreviewText(), "Coffee");
        EXPECT_EQ(chat.Next().node->id, 300);
    }
}

TEST_F(ChatRunnerTest, ClockChangeDoesNotProlongSleep) {
    const ChatScripts scripts = Scripts({LINE(100) R"(, "200": {"chat_type": 7, "duration": 10, "price": "*8"})",
                                         R"("100": {"type": 1, "chat_type": 1, "content": "Awake?"})"});
    const DateTime evening = GameTimeService::Now();
    const auto next = [&] { return Runner(scripts).Next(); };
    EXPECT_EQ(next().kind, ChatStep::Line);
    EXPECT_TRUE(Chats().GetHasNewMessage("ann"));
    ChatStep step = next();
    EXPECT_EQ(step.kind, ChatStep::Sleep);
    EXPECT_EQ(step.wakes, evening.PlusSeconds(600));
    EXPECT_EQ(step.wakePrice, 8);
    EXPECT_FALSE(Chats().GetHasNewMessage("ann"));

    process->loop.SetNow(evening.PlusSeconds(-86400));
    EXPECT_EQ(next().wakes, evening.PlusSeconds(600 - 86400));
    process->loop.SetNow(evening.PlusSeconds(600 - 86400 - 1));
    EXPECT_EQ(next().kind, ChatStep::Sleep);
    process->loop.SetNow(evening.PlusSeconds(600 - 86400 - 0.5));
    EXPECT_EQ(next().kind, ChatStep::Answers);

    // After the sleep, the character stays awake until the new chapter begins, even if the clock is set back.
    process->loop.SetNow(evening);
    step = next();
    EXPECT_EQ(step.kind, ChatStep::Answers);
    EXPECT_FALSE(Chats().GetChatDataById("ann").CurrentSleep.empty());
    ChatRunner chat = Runner(scripts);
    chat.Answer(chat.Next().answers.front());
    EXPECT_EQ(Chats().GetChatDataById("ann").CurrentSleep, "");
    EXPECT_TRUE(Runner(scripts).HasEnded());
}

TEST_F(ChatRunnerTest, PreviewIsTheLastTextMessage) {
    const ChatScripts scripts = Scripts(
        {LINE(100) R"(, "200": {"type": 2, "chat_type": 3, "resource_id": "cat", "price": "*15"},)"
                   R"("300": {"type": 1, "chat_type": 2, "choices": [{"choice_id": "a", "content": "Miaow"}]})"});
    ChatRunner chat = Runner(scripts);
    EXPECT_EQ(chat.PreviewText(), "100");
    chat.Next();
    chat.Next();
    EXPECT_EQ(chat.PreviewText(), "100");
    EXPECT_EQ(Chats().GetChatDataById("ann").ChatsMessagesData.back().Price, 15);
    chat.Answer(chat.Next().answers.front());
    EXPECT_EQ(chat.PreviewText(), "Miaow");
    EXPECT_FLOAT_EQ(chat.GetCurrentProgress(), 1);
    Chats().AddMessage("ann", 400, 1, 0, "", "");  // a newer script doesn't have it any more
    EXPECT_EQ(chat.PreviewText(), "Miaow");
}

TEST_F(ChatRunnerTest, MarkupOfTextsIsParsed) {
    for (const auto& [text, price] : std::map<std::string, int>{
             {"*25", 25}, {"25", 0}, {"*", 0}, {"a *7 b *9", 7}, {"** *8", 8}, {"*99999999999", 0}, {"", 0}})
        EXPECT_EQ(ExtractPrice(text), price) << text;
    for (const auto& [text, tip] : std::map<std::string, std::string>{{"*He looks up*", "He looks up"},
                                                                      {"+10 *Trust* and more* x", " *Trust* and more"},
                                                                      {"no end", ""},
                                                                      {"", ""},
                                                                      {"*", ""},
                                                                      {"first\n*second*", "second"}})
        EXPECT_EQ(ExtractTip(text), tip) << text;
    for (const auto& [text, count] : std::map<std::string, int>{{"", 0}, {"1", 1}, {"1#2#3", 3}})
        EXPECT_EQ(CountReactions(text), count) << text;
    EXPECT_EQ(ReplacePlayerName("$[playername], $[playername]!"), "dear, dear!");
    Chats().userChatsName.Set("Ann");
    EXPECT_EQ(ReplacePlayerName("$[playername]!"), "Ann!");
}

// --- The chats of the game -------------------------------------------------------------------------------------------

class ChatContentTest : public ChatRunnerTest {
  protected:
    const std::filesystem::path folder = Game::Content() / "chats";

    // Tries every answer once. Ends at a question that was already explored.
    void PlayAll(const ChatScripts& scripts, const std::vector<ChatMessageData>& history) {
        Chats().GetChatDataById(scripts.character.Id).ChatsMessagesData = history;
        ChatRunner chat(scripts, Chats());
        ChatStep step = chat.Next();
        while (step.kind == ChatStep::Line || step.kind == ChatStep::Photo) {
            seen.emplace(chat.Chapter(), step.node->id);
            step = chat.Next();
        }
        ends += step.kind == ChatStep::Ended;
        if (step.kind == ChatStep::Sleep) {
            chat.Wake();
            PlayAll(scripts, HistoryOf(scripts));
        }
        if (step.kind != ChatStep::Answers || !seen.emplace(chat.Chapter(), step.node->id).second) return;
        const std::vector<ChatMessageData> here = HistoryOf(scripts);
        bool hasFreeAnswer = false;
        for (const ChatDialogChoiceNode& answer : step.answers) {
            hasFreeAnswer = hasFreeAnswer || ExtractPrice(answer.price) == 0;
            Chats().GetChatDataById(scripts.character.Id).ChatsMessagesData = here;
            ChatRunner again(scripts, Chats());
            again.Next();
            again.Answer(answer);
            PlayAll(scripts, HistoryOf(scripts));
        }
        EXPECT_TRUE(hasFreeAnswer) << scripts.character.Id << " " << step.node->id;
    }
    std::vector<ChatMessageData> HistoryOf(const ChatScripts& scripts) {
        return Chats().GetChatDataById(scripts.character.Id).ChatsMessagesData;
    }
    std::set<std::pair<int, int>> seen;
    int ends = 0;
};

TEST_F(ChatContentTest, EveryAnswerLeadsToAnEndAndEveryMessageIsReachable) {
    const json::value list = ParseJson(ReadFile(folder / "characters_data.txt").value());
    int chapters = 0;
    for (const json::value& entry : list.at("Characters").as_array()) {
        ChatScripts scripts{.character = FromJson<ChatData>(entry)};
        const std::string& id = scripts.character.Id;
        std::size_t shown = 0;
        for (int chapter = 1; chapter <= scripts.character.ChaptersCount; ++chapter, ++chapters) {
            const std::string script = fmt::format("{}_{}.json", id, chapter);
            scripts.chapters.push_back(ReadChatScript(ReadFile(folder / id / script).value(), script).value());
            for (const auto& [number, node] : scripts.chapters.back()) {
                using enum ChatDialogType;
                shown += node.chatType == Default || node.chatType == Choice || node.chatType == Picture;
                const std::string file = node.resourceId + ".png";
                EXPECT_TRUE(node.chatType != Picture || exists(folder / id / file)) << file;
            }
        }
        for (const char* const ending : {"_avatar", "_card_organic", "_card_marketing"})
            EXPECT_TRUE(exists(folder / id / (id + ending + ".png"))) << id << ending;
        seen.clear();
        ends = 0;
        PlayAll(scripts, {});
        EXPECT_GT(ends, 0) << id;
        EXPECT_EQ(seen.size(), shown) << id;
    }
    EXPECT_GT(chapters, 0);
}

}  // namespace
}  // namespace Quenvel
