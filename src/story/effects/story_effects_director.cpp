#include "story/effects/story_effects_director.h"

#include "books/story_texts.h"
#include "story/dialogue/dialog_system.h"
#include "story/stage/characters_behaviour.h"
#include "story/stage/custom_stage.h"

namespace Quenvel {

namespace {

// The view comes nearer by steps, and with other lines goes back by steps.
struct ApproachRow {
    std::string_view effect;  // and what moves
    float scale;              // for each step
    float down;
};
constexpr std::array approaches{ApproachRow{"zoom", 0.08f, 28}, ApproachRow{"sit", 0.06f, 110}};
constexpr int maxSteps = 2;
constexpr float approachSeconds = 0.6f;

constexpr float speakerSeconds = 0.3f;  // until who speaks is there, and the words

// The reader sees the stage alone. However that ends, the words and buttons come back.
class WithoutDialogue {
  public:
    WithoutDialogue() { Set(false); }
    ~WithoutDialogue() { Set(true); }
    WithoutDialogue(const WithoutDialogue&) = delete;
    WithoutDialogue& operator=(const WithoutDialogue&) = delete;

  private:
    void Set(bool isShown) {
        if (!dialogue) return;
        dialogue->SetVisible(isShown);
        dialogue->SetInteractive(isShown);
    }
    Ref<Node> dialogue{DialogSystem::Get().Root()};
};

}  // namespace

bool StoryEffectsDirector::EachMotion(std::string_view effect, const std::function<void(Motion&)>& act) const {
    bool isKnown = false;
    Root().Parent()->EachInChildren<Motion>([&](Motion& motion) {
        if (motion.Object().name != effect) return;
        isKnown = true;
        act(motion);
    });
    return isKnown;
}

bool StoryEffectsDirector::Play(std::string_view effect) {
    return EachMotion(effect, [](Motion& motion) { motion.Play(); });
}

bool StoryEffectsDirector::Remove(std::string_view effect) {
    return EachMotion(effect, [](Motion& motion) {
        if (motion.Object().IsActive()) motion.PlayReverse([&motion] { motion.Object().SetActive(false); });
    });
}

void StoryEffectsDirector::PlayWithLine(std::string_view effect) {
    for (std::size_t i = 0; i < approaches.size(); ++i)
        if (approaches[i].effect == effect) return Approach(i, 1);
    if (effect == "shake" || effect == "eyeshine") {
        Sequence(this).Wait(speakerSeconds).Call([this, name = std::string(effect)] { Play(name); }).Play();
        return;
    }
    for (std::size_t i = 0; i < approaches.size(); ++i) Approach(i, -1);
}

void StoryEffectsDirector::Approach(std::size_t which, int by) {
    const int step = std::clamp(steps[which] + by, 0, maxSteps);
    if (std::exchange(steps[which], step) == step) return;
    const ApproachRow& row = approaches[which];
    Node* const moved = CustomStage::Get().Root().FindNode(row.effect);
    const float distance = static_cast<float>(step);
    Animate(*moved, {Property::Scale, {}, 1 + row.scale * distance, approachSeconds, Ease::InOut});
    Animate(*moved, {Property::OffsetY, {}, row.down * distance, approachSeconds, Ease::InOut});
}

Task<> StoryEffectsDirector::PlaySeeking() { return CustomStage::Get().LookAround(); }

Task<> StoryEffectsDirector::PlayShowCharacter(std::string heroId, std::string emotion) {
    if (heroId.empty()) heroId = StoryTexts::mainHero;
    const WithoutDialogue stageAlone;
    const DialogSide side = heroId == StoryTexts::mainHero ? DialogSide::Left : DialogSide::Right;
    co_await CharactersBehaviour::Get().SelectAndShow(heroId, std::move(emotion), side);
    const CustomCharacter* const shown = CharactersBehaviour::Get().CurrentCharacter();
    if (!shown) co_return;  // there is none, or somebody has sent them away
    Node& character = shown->Root();
    const TweenHandle stepForward = Sequence(this)
                                        .Append(character, {Property::Scale, {}, 1.1f, 0.6f, Ease::InOut})
                                        .Wait(0.5f)
                                        .Append(character, {Property::Scale, {}, 1, 0.5f, Ease::InOut})
                                        .Play();
    co_await stepForward;
}

}  // namespace Quenvel
