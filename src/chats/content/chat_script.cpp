#include "chats/content/chat_script.h"

#include <algorithm>

#include "userdata/user_data.h"

namespace Quenvel {

namespace {

struct ChatDialogsSection {
    ChatDialogs main;
};
BOOST_DESCRIBE_STRUCT(ChatDialogsSection, (), (main))

constexpr std::string_view digits = "0123456789";

// The history refers to an answer by its ID alone, so IDs must be present and unique within a question.
void MakeChoiceIdsUnique(std::vector<ChatDialogChoiceNode>& choices) {
    for (auto choice = choices.begin(); choice != choices.end(); ++choice)
        if (choice->choiceId.empty() ||
            std::ranges::find(choices.begin(), choice, choice->choiceId, &ChatDialogChoiceNode::choiceId) != choice)
            choice->choiceId += fmt::format("#{}", choice - choices.begin() + 1);
}

}  // namespace

std::optional<ChatDialogs> ReadChatScript(const std::string& text, std::string_view source) {
    if (Trim(text).empty()) return std::nullopt;
    std::optional<ChatDialogsSection> section = TryFromJson<ChatDialogsSection>(text, source);
    if (!section) return std::nullopt;
    for (auto& [id, node] : section->main) {
        node.id = id;
        MakeChoiceIdsUnique(node.choices);
    }
    return std::move(section->main);
}

const ChatDialogs& ChatScripts::Chapter(int number) const {
    static const ChatDialogs noDialogs;
    return number < 1 || number > static_cast<int>(chapters.size()) ? noDialogs
                                                                    : chapters[static_cast<std::size_t>(number - 1)];
}

const ChatDialogNode* ChatScripts::Find(int chapter, int id) const {
    const ChatDialogs& dialogs = Chapter(chapter);
    const auto found = dialogs.find(id);
    return found == dialogs.end() ? nullptr : &found->second;
}

const ChatDialogChoiceNode* ChatScripts::FindAnswer(const ChatDialogNode& node, const std::string& choiceId) {
    const auto found = std::ranges::find(node.choices, choiceId, &ChatDialogChoiceNode::choiceId);
    return found == node.choices.end() ? nullptr : &*found;
}

int ExtractPrice(std::string_view text) {
    for (std::size_t star = text.find('*'); star != text.npos; star = text.find('*', star + 1)) {
        const std::string_view rest = text.substr(star + 1);
        const std::string_view number = rest.substr(0, rest.find_first_not_of(digits));
        if (!number.empty()) return ParseInt(number).value_or(0);
    }
    return 0;
}

std::string ExtractTip(std::string_view text) {
    for (const std::string& line : Split(text, '\n')) {
        const std::size_t begin = line.find_first_not_of("0123456789+*");
        const std::size_t end = line.rfind('*');
        if (begin != line.npos && end != line.npos && begin < end) return line.substr(begin, end - begin);
    }
    return "";
}

int CountReactions(std::string_view emojis) {
    return emojis.empty() ? 0 : static_cast<int>(std::ranges::count(emojis, '#')) + 1;
}

std::string ReplacePlayerName(std::string_view text) {
    const std::string& name = UserData::Get().chatsData.userChatsName;
    return ReplaceAll(std::string(text), "$[playername]", name.empty() ? "dear" : name);
}

}  // namespace Quenvel
