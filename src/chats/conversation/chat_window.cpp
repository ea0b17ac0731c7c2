#include "chats/conversation/chat_window.h"

#include <algorithm>

#include "analytics/analytics_sender.h"
#include "analytics/events/choices.h"
#include "analytics/screen_path.h"
#include "chats/content/chats_content_loader.h"
#include "core/config/remote_config_provider.h"
#include "core/events/events_manager.h"
#include "core/events/game_events.h"
#include "core/game_manager.h"
#include "core/utils/useful_coroutines.h"
#include "economy/memberships/subscription_service.h"
#include "economy/memberships/vip_daily_windows.h"
#include "economy/rewards/reward_service.h"
#include "engine/render/text_block.h"
#include "engine/view/stage.h"
#include "story/dialogue/choice_rules.h"
#include "story/phone/glide_to_end.h"
#include "ui/localization/localization.h"
#include "ui/sound/sound_manager.h"
#include "ui/widgets/safe_area.h"
#include "ui/windows/windows_manager.h"
#include "userdata/local_settings.h"
#include "userdata/sections/chats_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

void Play(const char* sound) { SoundManager::Get().Player.PlaySfx(sound); }

double TypingSeconds(const std::string& content) {
    constexpr double charactersPerSecond = 20;
    return std::clamp(static_cast<double>(CountCharacters(content)) / charactersPerSecond, 1., 3.);
}

// Whether a tester has chosen to speed up the chat or to skip to the next question.
bool IsFastForwarding() {
    const auto& options = LocalSettings::ThisRun().chatsForTesters;
    return options.fastMode || options.jumpChoiceToChoice || options.jumpPaidToPaid;
}

// The membership may have ended while the game was in the background.
Task<> GiveChoicesOfNewDay() {
    co_await SubscriptionService::Get().Connect();
    co_await GiveDailyChoices();
}

// Adds a copy at the end of the conversation. By default it would be placed beside its template, and each kind of
// message has its own template.
template <class T>
T& AddLast(Copies<T>& copies, Node& list) {
    T& added = copies.Add();
    added.Root().MoveTo(list);
    return added;
}

}  // namespace

// --- The header ------------------------------------------------------------------------------------------------------

void ChatWindowTopPanel::OnCreated() {
    diamondsBadge->Tapped.Connect(this, [] { GameManager::Get().ChatsShopRequested.Raise(); });
}

void ChatWindowTopPanel::SetPortraitAndName(const ChatData& character) {
    characterName->SetText(EscapeMarkup(character.FullName));
    Run(ShowWhenLoaded(*portraitImage, ChatsContentLoader::GetPortrait(character.Id)));
}

void ChatWindowTopPanel::SetStatusText(bool isOnline) {
    status->ShowState(isOnline ? "online" : "offline");
    statusText->SetText(Localization::Translate(isOnline ? "TXT_ONLINE" : "TXT_CHATS_OFFLINE"));
}

void ChatTip::Show(std::string_view tips) {
    const std::string tip = ExtractTip(tips);
    if (tip.empty()) return;
    constexpr float fading = 0.5f;
    constexpr float reading = 3;
    text->SetText(EscapeMarkup(tip));
    icon->SetPicture(ChatReactions::PictureOf(ChatReactions::ChooseSprites(1).front()));
    Root().SetActive(true);
    showing.Stop();
    showing = Sequence(this)
                  .Append(Root(), {Property::Opacity, 0.f, 1, fading})
                  .Wait(reading)
                  .Append(Root(), {Property::Opacity, {}, 0, fading})
                  .Play([this] { Root().SetActive(false); });
}

// --- The window ------------------------------------------------------------------------------------------------------

void ChatWindow::OnCreated() {
    topPanel->arrowBack->Tapped.Connect(this, &ChatWindow::OnBackKey);
    SafeArea::Get().ResolutionChanged.Connect(this, [this] { Glide([] {}); });
    bottomPanel->Chosen.Connect(this, [this](const ChatDialogChoiceNode& answer) {
        conversation = ShowPlayerMessage(answer, chatRunner->Answer(answer));
    });
    bottomPanel->WokenUp.Connect(this, [this] {
        chatRunner->Wake();
        Glide([this] { bottomPanel->Clear(); });
        conversation = ShowNext(false);
    });
    UserData::Get().chatsData.ChangedElsewhere.Connect(this, &ChatWindow::Reload);
    EventsManager::Get().Subscribe<NewDayEvent>(this, [this](const NewDayEvent&) { Run(GiveChoicesOfNewDay()); });
}

// Opening the list closes the chat.
void ChatWindow::OnBackKey() { GameManager::Get().ChatsListRequested.Raise(); }

void ChatWindow::HandleParameters() {
    scripts = ChatsContentLoader::Get().Find(parameters);
    if (!scripts) {
        spdlog::error("The chat with {} was opened without its scripts", parameters);
        return Close();
    }
    chatRunner.emplace(*scripts, UserData::Get().chatsData);
    topPanel->SetPortraitAndName(scripts->character);
    topPanel->SetStatusText(true);
    bottomPanel->SetPortraitAndName(scripts->character);
    RestoreMessages();
    conversation = ShowNext(false);
}

// The player may have answered or bought a photo on another device. The messages on the screen refer to the history by
// index, so they are created again.
void ChatWindow::Reload() {
    conversation = {};
    bottomPanel->Clear();
    heroMessages.Clear();
    playerMessages.Clear();
    photoMessages.Clear();
    HandleParameters();
}

// Leaves out messages that the scripts no longer have.
void ChatWindow::RestoreMessages() {
    const std::vector<ChatMessageData>& history =
        UserData::Get().chatsData.GetChatDataById(parameters).ChatsMessagesData;
    for (std::size_t i = 0; i < history.size(); ++i) {
        const ChatMessageData& message = history[i];
        const ChatDialogNode* const node = scripts->Find(message.Chapter, message.Id);
        if (!node) continue;
        const ChatDialogChoiceNode* const answer = ChatScripts::FindAnswer(*node, message.ChoiceId);
        if (!message.ResourceId.empty())
            AddPhoto(i);
        else if (node->type == ChatDialogOwner::LoveInterest)
            AddHeroMessage(node->content, i);
        else if (answer || node->choices.empty())
            AddLast(playerMessages, *chatContent).Show(answer ? answer->content : node->content, RefTo(i));
    }
    Glide([] {});
    Animate(*chatContent, {Property::Opacity, 0.f, 1, 0.5f});
}

void ChatWindow::Glide(const std::function<void()>& change) {
    GlideToEnd(*chatContainer, *chatContent, [&] {
        Node& panel = bottomPanel->Root();
        const float before = panel.Place().h;
        change();
        Stage::Get().LayOut();
        const float height = panel.Place().h;
        chatContainer->ChangeRules().bottom = height;
        if (height > before) Animate(panel, {Property::OffsetY, height - before, 0, glideSeconds});
    });
}

// --- The conversation ------------------------------------------------------------------------------------------------

// The conversation pauses while another window is on top.
Task<> ChatWindow::ShowNext(bool withDots) {
    for (;; withDots = true) {
        co_await Until([this] { return WindowsManager::GetTopWindow() == this; });
        co_await GiveDailyChoices();  // unless the library has given them
        const int chapter = chatRunner->Chapter();
        const ChatStep step = chatRunner->Next();
        if (chatRunner->Chapter() != chapter) withDots = false;  // a chapter's first message isn't typed
        topPanel->SetProgress(chatRunner->GetCurrentProgress());
        topPanel->SetStatusText(step.kind != ChatStep::Sleep && step.kind != ChatStep::Ended);
        if (step.kind == ChatStep::Line || step.kind == ChatStep::Photo) {
            co_await ShowHeroMessage(step, withDots && !IsFastForwarding());
            continue;
        }
        Glide([&] {
            if (step.kind == ChatStep::Answers) OfferAnswers(step);
            if (step.kind == ChatStep::Sleep) bottomPanel->Sleep(step.wakes, step.wakePrice);
            if (step.kind == ChatStep::Ended) bottomPanel->ShowChatEndPanel();
        });
        co_return;
    }
}

Task<> ChatWindow::ShowHeroMessage(ChatStep step, bool withDots) {
    constexpr double pause = 0.5;
    const bool isPhoto = step.kind == ChatStep::Photo;
    const int reactions = CountReactions(step.node->emojis);
    if (reactions > 0)
        UserData::Get().chatsData.AddActiveEmojiIndexes(RefTo(step.message).Get(),
                                                        ChatReactions::ChooseSprites(reactions));
    SendDialogueShownEvent(step);
    chatTip->Show(step.node->tips);
    if (isPhoto) {
        Glide([&] { AddPhoto(step.message); });
        if (ExtractPrice(step.node->price) > 0) CheckStartingHearts();
    } else {
        Ref<ChatHeroMessage> message;
        Glide([&] {
            message = AddHeroMessage(step.node->content, step.message);
            if (withDots) message->ShowDots();
        });
        if (withDots) {
            co_await Seconds(TypingSeconds(step.node->content));
            Glide([&] { message->HideDots(); });
        }
    }
    Play("phone_message_in");
    if (isPhoto || !withDots) co_await Seconds(pause);
}

// The answer is already in the history.
Task<> ChatWindow::ShowPlayerMessage(ChatDialogChoiceNode answer, std::size_t index) {
    const int price = ExtractPrice(answer.price);
    AnalyticsSender::SendEvent(events::ChoicesSelected2({.type = "chat_message",
                                                         .price = price,
                                                         .payment = price > 0 ? "diamonds" : "free",
                                                         .text = answer.content,
                                                         .language = Localization::Current().code}));
    chatTip->Show(answer.tips);
    co_await Seconds(DialogAnswerButton::leavingSeconds);
    Glide([&] {
        bottomPanel->Clear();
        ChatPlayerMessage& message = AddLast(playerMessages, *chatContent);
        message.Show(answer.content, RefTo(index));
        if (!answer.emojis.empty()) message.React(RefTo(index));
    });
    Play("phone_message_out");
    co_await ShowNext(true);
}

void ChatWindow::OfferAnswers(const ChatStep& step) {
    const bool isPaid = std::ranges::any_of(step.answers, [](const auto& one) { return ExtractPrice(one.price) > 0; });
    if (step.node->chatType == ChatDialogType::Default) chatTip->Show(step.node->tips);
    bottomPanel->Offer(step.answers);
    if (isPaid) CheckStartingHearts();
    const auto& options = LocalSettings::ThisRun().chatsForTesters;
    const bool hasQuestion = step.node->chatType == ChatDialogType::Choice;
    if (hasQuestion ? options.jumpPaidToPaid && !isPaid : options.jumpPaidToPaid || options.jumpChoiceToChoice)
        Run(UsefulCoroutines::DoAfterDelay(appearSeconds, [this] { bottomPanel->ClickPlayerMessage(); }));
}

ChatHeroMessage& ChatWindow::AddHeroMessage(std::string_view content, std::size_t index) {
    ChatHeroMessage& message = AddLast(heroMessages, *chatContent);
    message.Show(content, RefTo(index));
    return message;
}

ChatPhotoMessage& ChatWindow::AddPhoto(std::size_t index) {
    ChatPhotoMessage& photo = AddLast(photoMessages, *chatContent);
    photo.Show(scripts->character.Name, RefTo(index));
    photo.Bought.Connect(this, [this, shown = Ref(photo)] {
        Stage::Get().LayOut();
        chatContainer->GoTo(shown->Root());
    });
    return photo;
}

// Gives the player some diamonds, once, when the first paid answer or photo appears.
void ChatWindow::CheckStartingHearts() {
    Stored<bool>& given = UserData::Get().chatsData.startingDiamondsGiven;
    const int amount = given ? 0 : RemoteConfigProvider::GetOrDefault<int>(keys::ChatsStaringHeartsData);
    if (amount < 1) return;
    given.Set(true);
    RewardService::Get().GrantRewards(
        {RewardFactory::CreateDiamonds(amount)},
        {.analytics = {"chats", GetScreenPath(), ""}, .once = "chats", .showWindow = true, .checkOnOffer = true});
}

void ChatWindow::SendDialogueShownEvent(const ChatStep& step) {
    const bool isPhoto = step.kind == ChatStep::Photo;
    const std::string id = std::to_string(step.node->id);
    AnalyticsSender::SendEvent(events::DialogueShown2({.isChoice = true,
                                                       .text = isPhoto ? "" : step.node->content,
                                                       .language = Localization::Current().code,
                                                       .sounds = ChoiceRules::GetSoundStateText(),
                                                       .isPaid = isPhoto && ExtractPrice(step.node->price) > 0,
                                                       .kind = isPhoto ? "ChatImage" : "DefaultChoice",
                                                       .source = "chat",
                                                       .speaker = scripts->character.Name,
                                                       .progress = id}));
}

// --- For testers -----------------------------------------------------------------------------------------------------

void ChatWindow::CheatSetMessageId(int id) {
    if (!chatRunner || id <= chatRunner->MessageId()) return;
    chatRunner->JumpTo(chatRunner->Chapter(), id);
    bottomPanel->Clear();
    conversation = ShowNext(false);
}

void ChatWindow::CheatSetChapterId(int chapter) {
    if (!chatRunner || chapter < 1) return;
    chatRunner.emplace(*scripts, UserData::Get().chatsData);  // counts the chapter's messages anew
    chatRunner->JumpTo(chapter);
    bottomPanel->Clear();
    conversation = ShowNext(false);
}

}  // namespace Quenvel
