#include "story/stage/in_game_emotions.h"

#include <array>

#include "core/utils/random.h"
#include "engine/motion/tween.h"
#include "userdata/sections/offers_data.h"
#include "userdata/user_data.h"

namespace Quenvel {

namespace {

struct Emotion {
    EmotionsType type;
    const char* picture;
};
constexpr std::array emotions{Emotion{EmotionsType::NAUGHTY, "interface/mood_naughty"},
                              Emotion{EmotionsType::HOT, "interface/mood_hot"},
                              Emotion{EmotionsType::ROMANTIC, "interface/mood_romantic"},
                              Emotion{EmotionsType::WEALTHY, "interface/mood_wealthy"}};

constexpr int minPoints = 5;
constexpr int maxPoints = 12;
constexpr float riseDistance = 500;  // in units

}  // namespace

void InGameEmotions::Show(int motivationId) {
    if (motivationId < 1 || motivationId > static_cast<int>(emotions.size())) return;
    const Emotion& emotion = emotions[static_cast<std::size_t>(motivationId - 1)];
    const int points = minPoints + Random::Below(maxPoints - minPoints + 1);
    UserData::Get().offerData.AddMotivationPoints(emotion.type, points);

    icon->SetPicture(emotion.picture);
    amount->SetText("+" + std::to_string(points));
    badge->SetActive(true);
    rising.Stop();  // otherwise its end would hide the new badge
    rising = Sequence(this)
                 .Append(*badge, {Property::Scale, 0.4f, 1, 0.4f, Ease::Overshoot})
                 .Join(*badge, {Property::Opacity, 0.f, 1, 0.15f})
                 .Join(*badge, {Property::OffsetY, 0.f, -riseDistance, 2})
                 .Wait(0.5f)
                 .Append(*badge, {Property::Opacity, {}, 0, 0.5f})
                 .Play([this] { badge->SetActive(false); });
}

}  // namespace Quenvel
