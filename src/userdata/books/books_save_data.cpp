#include "userdata/books/books_save_data.h"

namespace Quenvel {

BookSaveData& BooksSaveData::Saves::Of(const std::string& bookId) {
    const auto [entry, isNew] = books.try_emplace(bookId);
    if (isNew) {
        entry->second = std::make_unique<BookSaveData>(nullptr, entry->first.c_str());
        entry->second->Bind(Node().Child(bookId));
    }
    return *entry->second;
}

const BookSaveData* BooksSaveData::Saves::Find(const std::string& bookId) const {
    const auto entry = books.find(bookId);
    return entry == books.end() ? nullptr : entry->second.get();
}

void BooksSaveData::Saves::Load(const json::value& stored) {
    if (const json::object* const all = stored.if_object())
        for (const auto& [bookId, book] : *all) Of(bookId).Load(book);
}

void BooksSaveData::Saves::Bind(const CloudNode& node) {
    for (const auto& [bookId, book] : books) book->Bind(node.Child(bookId));
}

void BooksSaveData::Saves::Save() {
    for (const auto& [bookId, book] : books) book->Save();
}

}  // namespace Quenvel
