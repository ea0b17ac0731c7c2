#include "library/passes/binge_reading_pass_book_preview_label.h"

#include "library/passes/free_books.h"

namespace Quenvel {

void BingeReadingPassBookPreviewLabel::SetUpReadingPass(const std::string& bookId) {
    const DateTime end = FreeBooks::GetEnd(bookId);
    Root().SetActive(end != DateTime());
    if (end != DateTime()) timerText->StartCountdownTo(end);
}

}  // namespace Quenvel
