#include <gtest/gtest.h>

#include "tests/helpers/random_player.h"

namespace Quenvel {
namespace {

//     ./test '*AtRandom*'                                   runs a few seeds
//     AT_RANDOM=7 ./test '*AtRandom*'                       runs seed 7 only, which always does the same
//     AT_RANDOM=7 AT_RANDOM_STEPS=5000 ./test '*AtRandom*'  runs longer
// AT_RANDOM_TRAIL=1 prints every step.
class AtRandom : public testing::TestWithParam<unsigned> {};

TEST_P(AtRandom, PlayerOwnsWhatTheEventsSay) { RandomPlayer(GetParam()).Play(RandomPlayer::Steps(150)); }
INSTANTIATE_TEST_SUITE_P(, AtRandom, testing::ValuesIn(RandomPlayer::Seeds({1, 2, 3, 4})),
                         testing::PrintToStringParamName());

}  // namespace
}  // namespace Quenvel
