#include "story/chapter/new_art.h"

#include "core/config/remote_config_provider.h"
#include "library/game_book.h"
#include "userdata/sections/reader_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

struct TransferToNewArtData {
    int rewardAmount = 0;
    OrderedMap<std::string, std::string> redesignedArtItems;  // old name to new name
    OrderedMap<std::string, std::string> redesignedCharactersIds;
};
BOOST_DESCRIBE_STRUCT(TransferToNewArtData, (), (rewardAmount, redesignedArtItems, redesignedCharactersIds))

using Looks = StoredMap<std::string, ChapterHeroSavedData>;

void Rename(ChapterHeroSavedData& look, const OrderedMap<std::string, std::string>& names) {
    std::vector<std::string*> fields{
        &look.BodyName,           &look.HairName, &look.PreviousHairName, &look.ClothesName, &look.PreviousClothesName,
        &look.SelectedClothesName};
    for (ExtraItemData& item : look.ExtraItemsDatas) fields.push_back(&item.Name);
    for (const auto& [oldName, newName] : names)
        for (std::string* const name : fields)
            if (*name == oldName) *name = newName;
}

// If a hero has a new ID, the look is kept under the old ID, too.
void Transfer(Looks& looks, const TransferToNewArtData& data) {
    const Looks::Map oldLooks = *looks;
    for (auto [hero, look] : oldLooks) {
        Rename(look, data.redesignedArtItems);
        const auto id = data.redesignedCharactersIds.find(hero);
        looks.Put(id == data.redesignedCharactersIds.end() ? hero : id->second, std::move(look));
    }
}

}  // namespace

bool NewArt::ShouldAnnounce(const GameBook& book) {
    if (!book.record.redesigned) return false;
    Stored<std::vector<std::string>>& announced = UserData::Get().readerData.newArtStylePopupsShownByBookId;
    const BookSaveData& save = book.Saves();
    if (book.ChapterProgress() == 0 && save.CurrentProgress() == BookSaveData::StartOfChapter)
        announced.AddIfMissing(book.Id());
    return std::ranges::find(*announced, book.Id()) == announced->end();
}

void NewArt::ReAssignAssets(const GameBook& book) {
    const auto data = RemoteConfigProvider::Get<TransferToNewArtData>(keys::RedesignedAssetNamesData);
    if (!data) return;
    Transfer(book.Saves().heroSavedDatas, *data);
    Transfer(book.Saves().heroStartChapterSavedDatas, *data);
}

int NewArt::RewardAmount() {
    return RemoteConfigProvider::GetOrDefault<TransferToNewArtData>(keys::RedesignedAssetNamesData).rewardAmount;
}

}  // namespace Quenvel
