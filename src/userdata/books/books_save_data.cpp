#include "userdata/books/books_save_data.h"

#include "userdata/stored_details.h"

namespace Quenvel {

BooksSaveData::Saves::Saves(Section* parent) : StoredItem(parent, "saves") {}
BooksSaveData::Saves::~Saves() = default;

BookSaveData& BooksSaveData::Saves::Of(const std::string& bookId) {
    if (const auto known = books.find(bookId); known != books.end()) return *known->second;
    BookSaveData& book = Make(bookId);
    book.Bind(Node().Child(bookId));
    return book;
}

BookSaveData& BooksSaveData::Saves::Make(const std::string& bookId) {
    const auto entry = books.try_emplace(bookId).first;
    entry->second = std::make_unique<BookSaveData>(nullptr, entry->first.c_str());
    return *entry->second;
}

const BookSaveData* BooksSaveData::Saves::Find(const std::string& bookId) const {
    const auto entry = books.find(bookId);
    return entry == books.end() ? nullptr : entry->second.get();
}

void BooksSaveData::Saves::Load(const json::value& all) {
    const json::object* const list = all.if_object();
    if (!list) return;
    for (const auto& [bookId, stored] : *list) {
        BookSaveData& book = Make(bookId);
        book.Load(stored);
        if (book.currentChapterProgress < 0) book.currentChapterProgress.Assign(0);  // damaged data
    }
}

void BooksSaveData::Saves::LoadChanges(const json::value& before, const json::value& now) {
    const json::object none;
    const json::object& earlier = before.is_object() ? before.get_object() : none;
    for (const auto& [bookId, stored] : now.is_object() ? now.get_object() : none) {
        const json::value* const old = earlier.if_contains(bookId);
        if (old && *old == stored) continue;
        BookSaveData& book = Of(bookId);
        book.LoadChanges(old ? *old : json::value(), stored);
        book.ChapterProgressChanged.Raise(book.currentChapterProgress);
    }
}

void BooksSaveData::Saves::Follow() {
    const CloudNode node = Node();
    for (const auto& [bookId, book] : books) book->Bind(node.Child(bookId));
}

void BooksSaveData::Saves::Save() {
    for (const auto& [bookId, book] : books) book->Save();
}

}  // namespace Quenvel
