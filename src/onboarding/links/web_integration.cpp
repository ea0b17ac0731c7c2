#include "onboarding/links/web_integration.h"

#include "analytics/analytics_sender.h"
#include "analytics/events/messages.h"
#include "analytics/screen_path.h"
#include "core/config/pay_segment.h"
#include "core/config/remote_config_provider.h"
#include "core/game_manager.h"
#include "core/scenes/scenes_service.h"
#include "engine/net/url.h"
#include "engine/render/text_block.h"
#include "engine/text/strings.h"
#include "library/books_service.h"
#include "library/localized_pick.h"
#include "onboarding/book_choice.h"
#include "ui/localization/localization.h"
#include "userdata/sections/onboarding_data.h"
#include "userdata/sections/small_sections.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

using Parameters = OrderedMap<std::string, std::string>;

struct HeroIds {
    std::string mainhero_id;
    std::string secondhero_id;
};
BOOST_DESCRIBE_STRUCT(HeroIds, (), (mainhero_id, secondhero_id))

struct WebIntegrationConfigData {
    std::string overrideSegment;
    std::map<std::string, HeroIds> heroesData;  // by book
};
BOOST_DESCRIBE_STRUCT(WebIntegrationConfigData, (), (overrideSegment, heroesData))

BookSetupData Read(const Parameters& parameters) {
    const auto text = [&parameters](std::string_view name) {
        const auto found = parameters.find(name);
        return found == parameters.end() ? "" : found->second;
    };
    const std::string encodedName = ReplaceAll(text("hero_name"), "+", " ");  // web forms encode spaces as "+"
    std::string heroName = WithoutInvalidBytes(DecodeUrlPart(encodedName).value_or(encodedName));
    std::erase_if(heroName, [](unsigned char character) { return character < 0x20 || character == 0x7f; });
    const auto item = [&text](std::string_view name) { return ReplaceAll(text(name), ".png", ""); };
    const auto number = [&text](std::string_view name) { return ParseInt(text(name)).value_or(0); };
    return {.book_name = text("book_name"),
            .chapter_num = number("chapterOrder"),
            .dialogue_number = number("dialogue_number"),
            .mainhero_name = std::string(Trim(heroName)),
            .mainhero_body = item("body"),
            .mainhero_hair = item("hair"),
            .mainhero_cloths = item("cloths"),
            .secondhero_body = item("love_interest_body"),
            .secondhero_hair = item("love_interest_hair"),
            .secondhero_cloths = item("love_interest_cloths")};
}

// Returns an error message, or an empty text if no field is missing.
std::string FindMissingField(const BookSetupData& data) {
    for (const auto& [name, value] : {std::pair{"book_name", &data.book_name},
                                      {"mainhero_name", &data.mainhero_name},
                                      {"mainhero_body", &data.mainhero_body},
                                      {"mainhero_hair", &data.mainhero_hair},
                                      {"secondhero_body", &data.secondhero_body}})
        if (value->empty()) return fmt::format("{} is null or empty", name);
    return "";
}

ChapterHeroSavedData LookOf(const std::string& id, const std::string& body, const std::string& hair,
                            const std::string& clothes) {
    return {.ID = id,
            .BodyName = body,
            .HairName = "front_" + hair,
            .PreviousHairName = "front_" + hair,
            .ClothesName = clothes,
            .PreviousClothesName = clothes,
            .SelectedClothesName = clothes,
            .BodyWasSelected = true};
}

void WriteSave(const BookSetupData& data, const GameBook& book) {
    constexpr std::size_t nameLength = 20;
    BookSaveData& save = book.Saves();
    const int chapter = std::clamp(data.chapter_num, 1, std::max(1, book.ChapterCount()));
    save.playerName.Set(std::string(Characters(data.mainhero_name, 0, nameLength)));
    save.lastPaidChapterIndex.Set(chapter);
    for (const ChapterHeroSavedData& look :
         {LookOf(data.mainhero_id, data.mainhero_body, data.mainhero_hair, data.mainhero_cloths),
          LookOf(data.secondhero_id, data.secondhero_body, data.secondhero_hair, data.secondhero_cloths)})
        save.heroSavedDatas.Put(look.ID, look);
    save.SaveHeroesAtChapterStart();
    save.SetCurrentProgress(
        data.dialogue_number > 0 ? fmt::format("showDialog{}", data.dialogue_number) : BookSaveData::StartOfChapter,
        false);
    save.currentChapterProgress.Set(chapter - 1);
}

}  // namespace

void WebIntegration::Import(const Parameters& parameters) {
    const auto source = parameters.find("utm_source");
    if (source == parameters.end() || source->second != "web_funnel_quenvel") {  // the link of another ad
        if (source != parameters.end()) spdlog::info("Incorrect utm_source: {}", source->second);
        return;
    }
    if (UserData::Get().onboardingData.cameFromFunnel) return;
    BookSetupData data = Read(parameters);
    std::string fault = FindMissingField(data);
    const auto configuration = RemoteConfigProvider::GetOrDefault<WebIntegrationConfigData>(keys::WebIntegrationData);
    if (const auto heroes = configuration.heroesData.find(data.book_name); heroes != configuration.heroesData.end()) {
        data.mainhero_id = heroes->second.mainhero_id;
        data.secondhero_id = heroes->second.secondhero_id;
    }
    if (fault.empty() && (data.mainhero_id.empty() || data.secondhero_id.empty()))
        fault = "the configuration lacks the heroes of " + data.book_name;
    if (!fault.empty()) return spdlog::error("A book from the website can't be imported: {}", fault);

    BooksService& books = BooksService::Get();
    if (books.IsLoaded()) return Accept(data);
    books.BooksLoaded.Connect(this, [this, data] {
        DisconnectAll();  // later links are ignored
        Accept(data);
    });
}

void WebIntegration::Accept(const BookSetupData& data) {
    const GameBook* const book = BooksService::Get().TryGetBook(data.book_name);
    if (!book || book->ChapterCount() == 0)
        return spdlog::error("A book from the website isn't in the library: {}", data.book_name);
    UserData& player = UserData::Get();
    player.onboardingData.cameFromFunnel.Set(true);
    GameManager::Get().PendingBookId = data.book_name;
    const auto configuration = RemoteConfigProvider::GetOrDefault<WebIntegrationConfigData>(keys::WebIntegrationData);
    if (const std::string& segment = configuration.overrideSegment; !segment.empty())
        if (const auto known = TryFromJson<PaySegment>(json::value(segment), "the segment of players from the website"))
            player.SetCurrentSegment(*known);
    if (book->Saves().HasProgress())
        spdlog::info("{} keeps its progress on this device", data.book_name);
    else
        WriteSave(data, *book);
    player.onboardingData.selectedBookId.Set(
        player.onboardingData.selectedBookId->empty() ? data.book_name : *player.onboardingData.selectedBookId);
    MarkOnboardingPassed();
    player.progressionData.lastBookID.Set(data.book_name);
    WindowsManager::OpenWindow<WebIntegrationInfoWindow>(data.book_name, GetScreenPath());
}

void WebIntegrationInfoWindow::HandleParameters() {
    GameBook* const book = BooksService::Get().TryGetBook(parameters);
    if (!book) return;
    bookName->SetText(fmt::format("'{}'", EscapeMarkup(GetLocalizedName(book->record))));
    book->PreviewCover().RequestSprite(this, [this](const PicturePtr& picture) { preview->SetPicture(picture); });
    // While the game is starting, the library opens anyway.
    continueButton->Tapped.Connect(this, [this] {
        if (GameManager::Get().StartupCompleted) ScenesService::Get().LoadMenuScene();
        Close();
    });
    AnalyticsSender::SendEvent(
        events::MessageShown(header->GetText(), "text", GetWindowPath(), "UserFromWebOnboardingMessage"));
}

}  // namespace Quenvel
