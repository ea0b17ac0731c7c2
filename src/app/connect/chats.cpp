#include "app/connect/connect.h"
#include "app/game/startup/startup_hooks.h"
#include "chats/chats_onboarding_service.h"
#include "chats/content/chats_content_loader.h"
#include "chats/conversation/chat_runner.h"
#include "chats/conversation/chat_window.h"
#include "chats/menu/chats_menu.h"
#include "core/config/remote_config_provider.h"
#include "core/tester_rows.h"
#include "ui/windows/windows_manager.h"
#include "userdata/local_settings.h"
#include "userdata/sections/chats_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

Task<bool> HasChatEnded(std::string chatId) {
    if (!co_await ChatsContentLoader::Get().Load(chatId)) co_return false;
    co_return ChatRunner(*ChatsContentLoader::Get().Find(chatId), UserData::Get().chatsData).HasEnded();
}

// Downloads the characters and their pictures while the player is in the library.
Task<> StartChats() {
    UserData::Get().chatsData.hasChatEnded = HasChatEnded;
    ChatsMenu::Get();
    if (RemoteConfigProvider::IsEnabled(keys::EnableChats)) ChatsContentLoader::Get().Start();
    co_return;
}

// Calls the function with the open chat, if there is one.
void WithOpenChat(const std::function<void(ChatWindow&)>& act) {
    if (ChatWindow* const chat = WindowsManager::GetOpenWindow<ChatWindow>()) act(*chat);
}

void AddTesterRows() {
    constexpr const char* group = "CHATS_CHEATS";
    TesterRows& rows = TesterRows::Get();
    const std::string& id = rows.AddText(group, 0, "ChatId");
    const std::string& message = rows.AddText(group, 2, "MessageId", "100");
    const std::string& chapter = rows.AddText(group, 4, "ChapterId", "1");
    rows.Add({group, 1, "OpenChatWindow", [&id] { ChatsMenu::Get().OpenChat(id); }});
    rows.Add({group, 3, "GoToMessage", [&message] {
                  WithOpenChat([&](ChatWindow& chat) { chat.CheatSetMessageId(ParseInt(message).value_or(0)); });
              }});
    rows.Add({group, 5, "GoToChapter", [&chapter] {
                  WithOpenChat([&](ChatWindow& chat) { chat.CheatSetChapterId(ParseInt(chapter).value_or(0)); });
              }});
    rows.Add({group, 6, "RestartChat", [] {
                  WithOpenChat([](const ChatWindow& chat) {
                      UserData::Get().chatsData.ResetAllData();
                      ChatsMenu::Get().OpenChat(chat.parameters);
                  });
              }});
    using Options = decltype(LocalSettings::RunValues::chatsForTesters);
    const auto addSwitch = [&rows](int order, const char* name, bool Options::*option) {
        rows.AddSwitch(
            group, order, name, [option] { return LocalSettings::ThisRun().chatsForTesters.*option; },
            [option](bool isOn) { LocalSettings::ThisRun().chatsForTesters.*option = isOn; });
    };
    addSwitch(7, "FastMode", &Options::fastMode);
    addSwitch(8, "JumpChoiceToChoice", &Options::jumpChoiceToChoice);
    addSwitch(9, "JumpPaidToPaid", &Options::jumpPaidToPaid);
}

}  // namespace

void ConnectChats() {
    StartupHooks& start = StartupHooks::Get();
    start.beforeFirstScreen.push_back(ChatsOnboardingService::Initialize);
    start.beforeFirstScreen.push_back(StartChats);
    AddTesterRows();
}

}  // namespace Quenvel
