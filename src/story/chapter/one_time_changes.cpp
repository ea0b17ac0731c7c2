#include "story/chapter/one_time_changes.h"

#include "userdata/books/book_save_data.h"

namespace Quenvel {

namespace {
std::string KeyOf(std::string_view position, std::string_view name) { return fmt::format("{} {}", position, name); }
std::string KeyOf(std::string_view position, OneTimeChange change) {
    return KeyOf(position, boost::describe::enum_to_string(change, ""));
}
}  // namespace

OneTimeChanges::OneTimeChanges(BookSaveData& save) : save(save), resumedAt(save.CurrentProgress()) {}

void OneTimeChanges::Enter(const std::string& position) {
    isResumed = position == std::exchange(resumedAt, "");
    requests.clear();
    const auto rems = *save.remDatas;
    for (const auto& [key, rem] : rems)
        if (save.givenInStory.Erase(KeyOf(position, key)) && isResumed) save.remDatas.Erase(key);
    if (isResumed)
        BookProgressCounter::ResumePaidChoice(save);
    else if (*save.lastPaidChoiceDialog == position)
        save.lastPaidChoiceDialog.Set("");  // the story itself has returned here: the choice is offered again
}

bool OneTimeChanges::TryRecord(OneTimeChange change) {
    StoredMap<std::string, int>& given = change < OneTimeChange::Diamonds ? save.givenInStory : save.givenToPlayer;
    const std::string key = KeyOf(save.CurrentProgress(), change);
    const int count = ++requests[change];
    const int* const storedCount = given.Find(key);
    if (storedCount && count <= *storedCount && (isResumed || change != OneTimeChange::Look)) return false;
    given.Put(key, count);
    save.SaveProgress();
    return true;
}

void OneTimeChanges::RecordRem() {
    const bool isInStory = resumedAt.empty();  // false while the hero is created, before the first position
    if (isInStory) save.givenInStory.Put(KeyOf(save.CurrentProgress(), std::prev(save.remDatas->end())->first), 1);
}

void OneTimeChanges::ForgetLooks(BookSaveData& save, std::string_view position) {
    save.givenInStory.Erase(KeyOf(position, OneTimeChange::Look));
}

}  // namespace Quenvel
