#include "library/rem_position_store.h"

#include "engine/storage/device_settings.h"
#include "library/game_book.h"

namespace Quenvel {

namespace {

using Rems = std::map<int, std::string>;

std::string KeyOf(const std::string& bookId, int chapter) { return fmt::format("rems_{}_{}", bookId, chapter); }

Rems Load(const std::string& key) {
    const std::string stored = DeviceSettings::Get().GetText(key);
    return stored.empty() ? Rems() : TryFromJson<Rems>(stored, key).value_or(Rems());
}

void Save(const std::string& key, const Rems& rems) {
    if (rems.empty())
        DeviceSettings::Get().Remove(key);
    else
        DeviceSettings::Get().Set(key, ToJson(rems));
}

}  // namespace

void RemPositionStore::Add(const std::string& rem, const GameBook& book, int chapter, int position) {
    const std::string key = KeyOf(book.Id(), chapter);
    Rems rems = Load(key);
    std::string& stored = rems[position];
    // The book has forgotten the stored one if the player has restarted it on another device.
    if (!stored.empty() && book.HasRemData(stored)) return;
    stored = rem;
    Save(key, rems);
}

void RemPositionStore::Delete(const std::string& bookId, int chapter) {
    DeviceSettings::Get().Remove(KeyOf(bookId, chapter));
}

void RemPositionStore::DeleteBook(const GameBook& book) {
    for (int chapter = 0; chapter < book.MaxAmountOfChapters(); ++chapter) Delete(book.Id(), chapter);
}

void RemPositionStore::RollBack(GameBook& book, int chapter, int position) {
    const std::string key = KeyOf(book.Id(), chapter);
    Rems rems = Load(key);
    const auto first = rems.lower_bound(position);
    if (first == rems.end()) return;
    const Rems undone(first, rems.end());
    rems.erase(first, rems.end());
    const auto isRememberedEarlier = [&](const std::string& rem) {
        return std::ranges::any_of(rems, [&](const auto& earlier) { return earlier.second == rem; });
    };
    for (const auto& [at, rem] : undone)
        if (!isRememberedEarlier(rem)) book.Saves().RemoveRemData(rem, chapter);
    Save(key, rems);
}

}  // namespace Quenvel
