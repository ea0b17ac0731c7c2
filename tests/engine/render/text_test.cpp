#include <gtest/gtest.h>

#include "engine/loop/jobs.h"
#include "engine/render/screen.h"
#include "tests/engine/logged.h"

namespace Quenvel {
namespace {

TEST(TextBlockTest, LetterIsASingleStepOfTheCaret) {
    struct Case {
        const char* markup;
        int letters;
        std::size_t lastByte;  // where the last letter begins
    };
    const std::vector<Case> cases{
        {"", 0, 0},
        {"abc", 3, 2},
        {"<b>ab</b>c", 3, 2},
        {"a &amp; b", 5, 4},
        {"e\u0301te", 3, 4},                                     // a combining accent
        {"\U0001F468\u200D\U0001F469\u200D\U0001F467!", 2, 18},  // an emoji of a family counts as one letter
        {"שלום", 4, 6},
    };
    for (const Case& text : cases) {
        SCOPED_TRACE(text.markup);
        const TextBlockPtr block = LayOutText(text.markup, {.isEditable = true}, 0);
        EXPECT_EQ(block->Letters(), text.letters);
        EXPECT_EQ(block->ByteOf(block->Letters() - 1), text.lastByte);
        for (int letter = 0; letter < block->Letters(); ++letter) {
            const Rect caret = block->CaretBefore(letter);
            const bool isFromRight = block->CaretBefore(block->Letters()).x < block->CaretBefore(0).x;
            EXPECT_EQ(block->LetterAt({caret.x + (isFromRight ? -2.f : 2.f), caret.Middle().y}), letter);
        }
    }
}

TEST(TextBlockTest, SizeIsKnownBeforeDrawing) {
    const TextStyle style{.size = 40, .line = 50};
    const TextBlockPtr line = LayOutText("One line of text", style, 0);
    EXPECT_EQ(line->Size().y, 50);
    EXPECT_EQ(LayOutText("One line of text", style, line->Size().x)->Lines(), 1);  // its own width is sufficient
    const TextBlockPtr wrapped = LayOutText("One line of text", style, line->Size().x * 0.6f);
    EXPECT_EQ(wrapped->Lines(), 2);
    EXPECT_EQ(wrapped->Size().y, 100);
    EXPECT_LE(wrapped->Size().x, line->Size().x * 0.6f);
    TextStyle cut = style;
    cut.maxLines = 1;
    EXPECT_EQ(LayOutText("One line of text", cut, line->Size().x * 0.6f)->Lines(), 1);
}

TEST(TextBlockTest, LineThatBeginsWithAHebrewNameRunsFromLeftToRight) {
    const TextBlockPtr line = LayOutText("עדי, are you there?", {}, 900);
    EXPECT_NEAR(line->CaretBefore(line->Letters() - 1).x, line->Size().x, TextStyle().size) << "the last letter";
}

TEST(TextBlockTest, InvalidMarkupIsShownAsPlainText) {
    const std::string markup = "5 < 6 & <b>so";
    const std::string log = Logged([&markup] {
        EXPECT_EQ(LayOutText(markup, {}, 0)->Letters(), 13);
        LayOutText(markup, {}, 0);
    });
    EXPECT_EQ(std::ranges::count(log, '\n'), 1);
    EXPECT_NE(log.find(markup), std::string::npos);
    EXPECT_EQ(LayOutText(EscapeMarkup(markup), {}, 0)->Letters(), 13);
}

// The visible letters look the same as in the whole text, from left to right and from right to left.
TEST(TextBlockTest, HidingLettersDoesNotMoveTheOthers) {
    FrameLoop loop;
    for (const char* text : {"Some longer text that needs three lines", "טקסט ארוך יותר שצריך שלוש שורות כאן"}) {
        SCOPED_TRACE(text);
        Screen screen({.isOffscreen = true, .scale = 0.5f});
        const TextBlockPtr block = LayOutText(text, {.size = 60, .line = 80}, 400);
        const auto show = [&](int letters) {
            screen.BeginFrame().Text(1, {100, 100, 400, 400}, block, {}, letters);
            screen.EndFrame();
            return screen.ReadPixels().pixels;
        };
        const auto whole = show(-1);
        std::ptrdiff_t lastInk = 0;
        for (int letters = 1; letters <= block->Letters(); ++letters) {
            const auto part = show(letters);
            std::ptrdiff_t ink = 0;
            for (std::size_t i = 0; i < part.size(); ++i) {
                ASSERT_TRUE(part[i] == whole[i] || part[i] == 0xff000000) << letters;
                ink += part[i] != 0xff000000;
            }
            EXPECT_GE(ink, lastInk);
            lastInk = ink;
        }
        EXPECT_EQ(show(block->Letters()), whole);
    }
}

}  // namespace
}  // namespace Quenvel
