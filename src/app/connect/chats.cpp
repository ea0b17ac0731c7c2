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
    const bool isThere = co_await ChatsContentLoader::Get().Load(chatId);
    co_return isThere&& ChatRunner(*ChatsContentLoader::Get().Find(chatId), UserData::Get().chatsData).HasEnded();
}

// The characters and their pictures come while the player is in the library.
Task<> StartChats() {
    UserData::Get().chatsData.hasChatEnded = HasChatEnded;
    Game::The<ChatsMenu>();
    if (RemoteConfigProvider::IsEnabled(keys::EnableChats)) ChatsContentLoader::Get().Start();
    co_return;
}

// The chat that is open.
void OnChat(const std::function<void(ChatWindow&)>& act) {
    if (ChatWindow* const chat = WindowsManager::GetOpenWindow<ChatWindow>()) act(*chat);
}

void AddTesterRows() {
    constexpr const char* group = "CHATS_CHEATS";
    TesterRows& rows = Game::The<TesterRows>();
    const std::string& id = rows.AddText(group, 0, "ChatId");
    const std::string& message = rows.AddText(group, 2, "MessageId", "100");
    const std::string& chapter = rows.AddText(group, 4, "ChapterId", "1");
    rows.Add({group, 1, "OpenChatWindow", [&id] { ChatsMenu::Get().OpenChat(id); }});
    rows.Add({group, 3, "GoToMessage", [&message] {
                  OnChat([&](ChatWindow& chat) { chat.CheatSetMessageId(ParseInt(message).value_or(0)); });
              }});
    rows.Add({group, 5, "GoToChapter", [&chapter] {
                  OnChat([&](ChatWindow& chat) { chat.CheatSetChapterId(ParseInt(chapter).value_or(0)); });
              }});
    rows.Add({group, 6, "RestartChat", [] {
                  OnChat([](const ChatWindow& chat) {
                      UserData::Get().chatsData.ResetAllData();
                      ChatsMenu::Get().OpenChat(chat.parameters);
                  });
              }});
    using Wishes = decltype(LocalSettings::RunValues::chatsForTesters);
    const auto addSwitch = [&rows](int order, const char* name, bool Wishes::*wish) {
        rows.AddSwitch(
            group, order, name, [wish] { return LocalSettings::ThisRun().chatsForTesters.*wish; },
            [wish](bool isOn) { LocalSettings::ThisRun().chatsForTesters.*wish = isOn; });
    };
    addSwitch(7, "FastMode", &Wishes::fastMode);
    addSwitch(8, "JumpChoiceToChoice", &Wishes::jumpChoiceToChoice);
    addSwitch(9, "JumpPaidToPaid", &Wishes::jumpPaidToPaid);
}

}  // namespace

void ConnectChats() {
    StartupHooks& start = Game::The<StartupHooks>();
    start.beforeFirstScreen.push_back(ChatsOnboardingService::Initialize);
    start.beforeFirstScreen.push_back(StartChats);
    AddTesterRows();
}

}  // namespace Quenvel
