#include "userdata/sections/book_pass_data.h"

#include "core/time/game_time_service.h"

namespace Quenvel {

void BookPassV8SaveData::ActivateBookPassForBookId(const std::string& bookId, DateTime expirationDate) {
    activatedBooks.Edit()[bookId] = {expirationDate};
    activatedBooks.Save();
}

DateTime BookPassSaves::GetExpireTime(const std::string& bookId) const {
    const DateTime now = GameTimeService::Now();
    for (const auto& endOfPass : passes)
        if (const DateTime end = endOfPass(bookId); end > now) return end;
    return {};
}

bool BookPassSaves::IsBookInPass(const std::string& bookId) const {
    if (bookId.empty()) return false;
    if (GetExpireTime(bookId) != DateTime()) return true;
    const auto selected = selectedBooks->find(bookId);
    return selected != selectedBooks->end() && GameTimeService::Now().SecondsSince(selected->second) < 24 * 3600;
}

}  // namespace Quenvel
