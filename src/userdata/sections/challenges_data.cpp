#include "userdata/sections/challenges_data.h"

#include "core/events/events_manager.h"
#include "core/events/game_events.h"

namespace Quenvel {

bool NewChallenge::TryAddPoint() {
    if (IsCompleted()) return false;
    ++CurrentPointsCount;
    return true;
}

bool NewChallenge::TryAddChapter(const std::string& bookId) {
    const int target = std::max(1, TargetChaptersCount);
    int& chapters = CurrentBooks[bookId];
    chapters = std::min(chapters + 1, target);
    // Count all the completed books: a book may have been completed by chapters that were read on another device.
    const auto isDone = [target](const auto& book) { return book.second >= target; };
    const auto books = static_cast<int>(std::ranges::count_if(CurrentBooks, isDone));
    return books > CurrentPointsCount && TrySetPoints(books);
}

bool NewChallenge::TrySetPoints(int points) {
    if (IsCompleted()) return false;
    CurrentPointsCount = std::clamp(points, 0, TargetPointsCount);
    return true;
}

std::vector<NewChallenge*> ChallengesV2HolderSave::CurrentChallenges() {
    std::vector<NewChallenge*> all;
    for (NewChallenge& challenge : challenges.Edit()) all.push_back(&challenge);
    for (NewChallenge& challenge : chapterInBooksReadingChallenges.Edit()) all.push_back(&challenge);
    return all;
}

void ChallengesV2HolderSave::SetChallenges(std::vector<NewChallenge> list) {
    const auto chapters = std::ranges::stable_partition(
        list, [](const NewChallenge& challenge) { return challenge.Type != ChallengeType::ReadChapterInBooks; });
    chapterInBooksReadingChallenges.Set({chapters.begin(), chapters.end()});
    list.erase(chapters.begin(), chapters.end());
    challenges.Set(std::move(list));
}

void ChallengesV2HolderSave::SaveChallenges() {
    challenges.Save();
    chapterInBooksReadingChallenges.Save();
}

void ChallengesV2UserData::SaveAll() {
    for (ChallengesV2HolderSave* const kind : {&onboarding, &daily, &weekly, &premium}) kind->SaveChallenges();
}

bool ChallengesData::TryMarkFirstActivation() {
    if (!tutorChallangesFinished.Set(true)) return false;
    challengesStartedDate.Set({});
    EventsManager::Get().Publish(ChallengesActivatedEvent());
    return true;
}

}  // namespace Quenvel
