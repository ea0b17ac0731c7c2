#pragma once

#include "library/game_book.h"

namespace Quenvel {

constexpr int chapterPrice = 1;  // in tickets

// What the large button of a book does.
enum class PlayButtonState { None, Play, Restart, PayAndPlay, ComingSoon, PlayForAd, KeyFree };

// The way into the next chapter. `isOpen`: it was paid for, or needs no ticket.
inline PlayButtonState ChooseWayIn(bool isKeyFree, bool isInPass, bool isOpen, int tickets) {
    if (isKeyFree) return PlayButtonState::KeyFree;
    if (isInPass || isOpen) return PlayButtonState::Play;
    return tickets < chapterPrice ? PlayButtonState::PlayForAd : PlayButtonState::PayAndPlay;
}

}  // namespace Quenvel
