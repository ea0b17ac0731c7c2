#include "story/chapter/place_gifts.h"

#include "userdata/books/book_save_data.h"

namespace Quenvel {

namespace {
std::string NoteOf(const std::string& place, std::string_view what) { return fmt::format("{} {}", place, what); }
}  // namespace

PlaceGifts::PlaceGifts(BookSaveData& itsSave) : save(itsSave), returnedTo(itsSave.CurrentProgress()) {}

void PlaceGifts::Enter(const std::string& place) {
    isReturned = place == std::exchange(returnedTo, "");
    asked.clear();
    const auto remembered = *save.remDatas;
    for (const auto& [key, memory] : remembered)
        if (save.givenInStory.Erase(NoteOf(place, key)) && isReturned) save.remDatas.Erase(key);
    if (isReturned)
        BookProgressCounter::ResumePaidChoice(save);
    else if (*save.lastPaidChoiceDialog == place)
        save.lastPaidChoiceDialog.Set("");  // the story has led here again: it asks anew
}

bool PlaceGifts::IsDue(Gift gift) {
    StoredMap<std::string, int>& given = gift < Gift::Diamonds ? save.givenInStory : save.givenToPlayer;
    const std::string note = NoteOf(save.CurrentProgress(), boost::describe::enum_to_string(gift, ""));
    const int number = ++asked[gift];
    const int* const known = given.Find(note);
    if (known && number <= *known && (isReturned || gift != Gift::Look)) return false;
    given.Put(note, number);
    save.SaveProgress();
    return true;
}

void PlaceGifts::NoteMemory() {
    const bool isInStory = returnedTo.empty();  // a look that was chosen before it is no part of a place
    if (isInStory) save.givenInStory.Put(NoteOf(save.CurrentProgress(), std::prev(save.remDatas->end())->first), 1);
}

}  // namespace Quenvel
