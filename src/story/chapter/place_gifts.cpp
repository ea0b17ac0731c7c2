#include "story/chapter/place_gifts.h"

#include "userdata/books/book_save_data.h"

namespace Quenvel {

PlaceGifts::PlaceGifts(BookSaveData& itsSave) : save(itsSave), returnedTo(itsSave.CurrentProgress()) {}

void PlaceGifts::Enter(const std::string& place) {
    isReturned = place == std::exchange(returnedTo, "");
    asked.clear();
    if (isReturned)
        BookProgressCounter::ResumePaidChoice(save);
    else if (*save.lastPaidChoiceDialog == place)
        save.lastPaidChoiceDialog.Set("");  // the story has led here again: it asks anew
}

bool PlaceGifts::IsDue(Gift gift) {
    StoredMap<std::string, int>& given = gift < Gift::Diamonds ? save.givenInStory : save.givenToPlayer;
    const std::string note = fmt::format("{} {}", save.CurrentProgress(), boost::describe::enum_to_string(gift, ""));
    const int number = ++asked[gift];
    const int* const known = given.Find(note);
    if (known && number <= *known && (isReturned || gift != Gift::Look)) return false;
    given.Put(note, number);
    save.SaveProgress();
    return true;
}

}  // namespace Quenvel
