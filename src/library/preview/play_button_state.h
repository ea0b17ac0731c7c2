#pragma once

#include "library/game_book.h"

namespace Quenvel {

constexpr int chapterPrice = 1;  // in tickets

// What the large button of a book does.
enum class PlayButtonState { None, Play, Restart, PayAndPlay, ComingSoon, PlayForAd, KeyFree };

// Chooses how the player can open the next chapter. `isOpen` means that it is paid for or that the player needs no
// tickets.
inline PlayButtonState ChoosePlayButton(bool isKeyFree, bool isInPass, bool isOpen, int tickets) {
    if (isKeyFree) return PlayButtonState::KeyFree;
    if (isInPass || isOpen) return PlayButtonState::Play;
    return tickets < chapterPrice ? PlayButtonState::PlayForAd : PlayButtonState::PayAndPlay;
}

}  // namespace Quenvel
