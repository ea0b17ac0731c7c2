#include "story/chapter/place_gifts.h"

#include "userdata/books/book_save_data.h"

namespace Quenvel {

namespace {
std::string KeyOf(const std::string& position, std::string_view name) { return fmt::format("{} {}", position, name); }
}  // namespace

PositionGifts::PositionGifts(BookSaveData& save) : save(save), resumedAt(save.CurrentProgress()) {}

void PositionGifts::Enter(const std::string& position) {
    isResumed = position == std::exchange(resumedAt, "");
    requests.clear();
    const auto remembered = *save.remDatas;
    for (const auto& [key, memory] : remembered)
        if (save.givenInStory.Erase(KeyOf(position, key)) && isResumed) save.remDatas.Erase(key);
    if (isResumed)
        BookProgressCounter::ResumePaidChoice(save);
    else if (*save.lastPaidChoiceDialog == position)
        save.lastPaidChoiceDialog.Set("");  // the story itself has returned here: the choice is offered again
}

bool PositionGifts::IsDue(Gift gift) {
    StoredMap<std::string, int>& given = gift < Gift::Diamonds ? save.givenInStory : save.givenToPlayer;
    const std::string key = KeyOf(save.CurrentProgress(), boost::describe::enum_to_string(gift, ""));
    const int count = ++requests[gift];
    const int* const storedCount = given.Find(key);
    if (storedCount && count <= *storedCount && (isResumed || gift != Gift::Look)) return false;
    given.Put(key, count);
    save.SaveProgress();
    return true;
}

void PositionGifts::RecordMemory() {
    const bool isInStory = resumedAt.empty();  // a look chosen before the first position belongs to none
    if (isInStory) save.givenInStory.Put(KeyOf(save.CurrentProgress(), std::prev(save.remDatas->end())->first), 1);
}

}  // namespace Quenvel
