#include "library/game_book.h"

#include "content/bundles/asset_bundle_storage.h"
#include "ui/localization/localization.h"
#include "userdata/books/books_save_data.h"
#include "userdata/sections/reader_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

GameBook::GameBook(Book catalogRecord) : record(std::move(catalogRecord)) {
    if (record.frGenres.empty()) record.frGenres = {"Fantasy"};
    if (record.menuImage) cover.Set(record.menuImage);
    preview = std::make_unique<BookCoverSprite>(record.id, record.localizedPreviewBundleNames, cover);
    preview->OnSpriteLoaded(record.previewImage);
}

bool GameBook::IsAvailableInCurrentLanguage() const {
    return std::ranges::find(record.locales, Localization::Current().code) != record.locales.end();
}

int GameBook::MaxAmountOfChapters() const {
    return HasCalendar() ? static_cast<int>(allChapters.size()) : ChapterCount();
}

void GameBook::ReleaseChapters(int count) {
    if (!HasCalendar()) allChapters = record.chaptersData;
    record.chaptersData = allChapters;
    record.isFinished = count >= ChapterCount();
    record.chaptersData.resize(static_cast<std::size_t>(std::clamp(count, 0, ChapterCount())));
}

// --- Progress --------------------------------------------------------------------------------------------------------

BookSaveData& GameBook::Saves() const { return UserData::Get().booksSaves.SaveOf(record.id); }

const ChapterData* GameBook::CurrentChapterData() const {
    return IsEndBookProgress() ? nullptr : &record.chaptersData[static_cast<std::size_t>(ChapterProgress())];
}

float GameBook::ProgressPercent() const {
    if (record.chaptersData.empty()) return 0;
    return static_cast<float>(ChapterProgress()) / static_cast<float>(ChapterCount());
}

BookAnalyticsInfo GameBook::AnalyticsInfo() const {
    const bool isOpen = openChapter && openChapter->Index() == ChapterProgress();
    return {.bookId = record.id,
            .chapterNumber = ChapterProgress() + 1,
            .progress = ToIntProgress(Saves().CurrentProgress()),
            .chapterLabel = isOpen ? openChapter->LoadedScriptName() : ""};
}

BookPosition GameBook::Position() const {
    if (openChapter && openChapter->lastLine) return {openChapter->Index(), *openChapter->lastLine};
    return {ChapterProgress(), ToIntProgress(Saves().CurrentProgress())};
}

namespace {

// Sets the chapter last, so that its subscribers find everything else up to date.
void StartChapter(BookSaveData& save, int chapter) {
    save.SetCurrentProgress(BookSaveData::StartOfChapter, false);
    save.SetCurrentProgressPercent(0, false);
    save.currentPaidChoiceIndex.Set(0);
    save.givenInStory.Clear();
    save.givenToPlayer.Clear();
    save.currentBackgroundName.Set("");
    save.currentEffects.Set({});
    save.currentChapterProgress.Set(chapter);
}

void ClearSounds(BookSaveData& save) {
    for (auto* const clip : {&save.currentAudioClipName, &save.currentAmbientClipName, &save.currentVoiceoverClipName})
        clip->Set("");
}

void ClearHero(BookSaveData& save) {
    save.playerName.Set("");
    ClearSounds(save);
    save.currentMotivationText.Set("");
    save.previousMotivationText.Set("");
}

}  // namespace

void GameBook::CompleteChapter() {
    BookSaveData& save = Saves();
    ClearSounds(save);
    save.selectSecondHero.Set(false);
    StartChapter(save, ChapterProgress() + 1);
    if (IsEndBookProgress()) save.bookWasRead.Set(true);
    UserData::Get().readerData.IncrementReadChapters(!record.isFantasy);
}

// Does nothing if the next chapter is unlocked already, for example by a pass.
void GameBook::AdvanceLastPaidChapter() {
    BookSaveData& save = Saves();
    save.lastPaidChapterIndex.Set(std::max<int>(save.lastPaidChapterIndex, ChapterProgress() + 1));
}

void GameBook::RestartChapter() {
    BookSaveData& save = Saves();
    const int chapter = std::max(0, std::min(ChapterProgress(), ChapterCount() - 1));
    if (chapter > 0) {
        save.RestoreHeroesFromChapterStart();
    } else {
        save.heroSavedDatas.Clear();
        ClearHero(save);
    }
    save.RemoveChapterRemDatas(chapter);
    save.RemoveChapterLovePoints(chapter);
    save.lastChoiceDialog.Set("");
    save.remBadgeText.Set("");
    save.MarkChapterRestarted(chapter);
    StartChapter(save, chapter);
}

void GameBook::RestartBook() {
    BookSaveData& save = Saves();
    save.selectSecondHero.Set(false);
    save.ResetAllHeroSavedDatas();
    ClearHero(save);
    save.remDatas.Clear();
    save.lovePointDatas.Clear();
    save.changedNamesSavedDatas.Clear();
    save.lastChoiceDialog.Set("");
    save.remBadgeText.Set("");
    save.ResetRestartedChaptersInfo();
    save.MarkChapterRestarted(0);
    // The later chapters count their paid answers again. The first one doesn't, because it is marked as restarted.
    std::erase_if(save.chapterTotalPaidDialods.Edit(), [](const auto& count) { return count.first > 0; });
    save.chapterTotalPaidDialods.Save();
    save.restartTimes.Add(1);
    StartChapter(save, 0);
}

void GameBook::ResetSavesToChapter(int chapter) {
    if (chapter < 1) return RestartBook();
    Saves().selectSecondHero.Set(false);
    StartChapter(Saves(), chapter);
}

// --- The state of the story ------------------------------------------------------------------------------------------

bool GameBook::IsPaidChoiceBought(int chapter, const std::string& position, PaidChoiceKind kind,
                                  const std::string& answer) const {
    constexpr int before = 5;
    constexpr int after = 4;
    const auto& bought = Saves().paidChoiseDatas;
    const int asked = ToIntProgress(position);
    if (bought.Find(BookSaveData::PaidChoiceKey(chapter, asked, std::nullopt, answer))) return true;
    for (int near = asked - before; near <= asked + after; ++near)
        if (bought.Find(BookSaveData::PaidChoiceKey(chapter, near, kind, answer))) return true;
    return false;
}

void GameBook::AddPaidChoice(int chapter, const std::string& position, PaidChoiceKind kind, const std::string& answer) {
    Saves().AddPaidChoiceData(chapter, position, kind, answer);
}

void GameBook::AddLovePoints(const std::string& character, int points) {
    Saves().AddLovePoints(character, ChapterProgress(), points);
}

int GameBook::GetLovePoints(const std::string& character) const {
    const LovePointSaves* const saved = Saves().lovePointDatas.Find(character);
    return saved ? saved->Total() : 0;
}

bool GameBook::HasRemData(std::string_view rem) const {
    return std::ranges::any_of(*Saves().remDatas, [&](const auto& entry) { return entry.second.Rem == rem; });
}

std::function<void()> GameBook::Remember() {
    return [this, restore = Saves().Remember()] {
        restore();
        if (openChapter) openChapter->heroes.clear();  // they are recreated with their restored looks
    };
}

// --- The open chapter ------------------------------------------------------------------------------------------------

void GameBook::OpenChapter(std::shared_ptr<const BookChapter> chapter) {
    if (!chapter) return UnloadChapterHeroBundles();
    openChapter = std::make_unique<BookChapterContent>(std::move(chapter));
}

void GameBook::UnloadChapterHeroBundles() {
    const std::unique_ptr<BookChapterContent> closed = std::exchange(openChapter, nullptr);
    if (!closed) return;
    AssetBundleStorage& bundles = AssetBundleStorage::Get();
    for (const std::string& bundle : GetAllDependencies(closed->Chapter())) bundles.Unload(bundle);
    const std::size_t index = static_cast<std::size_t>(closed->Index());
    if (index < record.chaptersData.size()) bundles.Unload(record.chaptersData[index].bundleName);
}

TextAssetPtr GameBook::GetChapterTextAsset(std::string_view language) {
    return openChapter ? openChapter->ChooseScript(Saves(), record.id, language, record.locales) : nullptr;
}

namespace {

std::shared_ptr<ChapterBackgrounds> BackgroundsOf(const BookChapterContent* chapter) {
    if (!chapter) return nullptr;
    const AssetBundlePtr bundle = AssetBundleStorage::Get().Find(chapter->Chapter().backgroundBundle);
    return bundle ? bundle->Load<ChapterBackgrounds>() : nullptr;
}

}  // namespace

std::optional<ChapterBackground> GameBook::GetChapterBackgroundByIndex(std::size_t index) const {
    const std::shared_ptr<ChapterBackgrounds> places = BackgroundsOf(openChapter.get());
    if (!places || index >= places->backgrounds.size()) return std::nullopt;
    const std::string light = index < places->presetName.size() ? places->presetName[index] : "";
    return ChapterBackground{places->backgrounds[index],
                             ParseAmbianceColorKey(light).value_or(AmbianceColorKey::without_effects)};
}

std::optional<ChapterBackground> GameBook::GetChapterBackground(std::string_view name) const {
    const std::shared_ptr<ChapterBackgrounds> places = BackgroundsOf(openChapter.get());
    if (!places) return std::nullopt;
    const auto place = std::ranges::find_if(
        places->backgrounds, [&](const PicturePtr& picture) { return picture && picture->Name() == name; });
    return GetChapterBackgroundByIndex(static_cast<std::size_t>(place - places->backgrounds.begin()));
}

}  // namespace Quenvel
