#include "story/effects/story_effects_director.h"

#include "books/story_texts.h"
#include "story/dialogue/dialog_system.h"
#include "story/stage/characters_behaviour.h"
#include "story/stage/custom_stage.h"

namespace Quenvel {

namespace {

constexpr std::array<std::string_view, 3> shortEffects{"blinking", "shaking", "flash"};
constexpr std::array<std::string_view, 7> lastingEffects{"blur",  "lightoff", "shyness",     "matebonding",
                                                         "dream", "hearts",   "dominantaura"};

// Effects that move the view closer in steps. Lines without such an effect move it back in steps.
struct StepEffect {
    std::string_view effect;  // also the name of the node that moves
    float scale;              // per step
    float down;
};
constexpr std::array stepEffects{StepEffect{"zoom", 0.08f, 28}, StepEffect{"sit", 0.06f, 300}};
constexpr int maxSteps = 2;
constexpr float stepSeconds = 0.6f;

constexpr float speakerSeconds = 0.5f;  // until the speaker and the text have appeared

// Hides the dialogue during its lifetime, so that only the stage is visible.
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

void StoryEffectsDirector::ForEachMotion(std::string_view effect, const std::function<void(Motion&)>& act) const {
    Root().Parent()->ForEachInChildren<Motion>([&](Motion& motion) {
        if (motion.Object().name == effect) act(motion);
    });
}

void StoryEffectsDirector::PlayMotions(std::string_view effect) const {
    ForEachMotion(effect, [](Motion& motion) { motion.Play(); });
}

bool StoryEffectsDirector::Play(std::string_view effect) {
    if (std::ranges::find(shortEffects, effect) == shortEffects.end()) return false;
    PlayMotions(effect);
    return true;
}

bool StoryEffectsDirector::Add(std::string_view effect) {
    if (std::ranges::find(lastingEffects, effect) == lastingEffects.end()) return false;
    PlayMotions(effect);
    return true;
}

bool StoryEffectsDirector::Remove(std::string_view effect) {
    if (std::ranges::find(lastingEffects, effect) == lastingEffects.end()) return false;
    ForEachMotion(effect, [](Motion& motion) {
        if (motion.Object().IsActive()) motion.PlayReverse([&motion] { motion.Object().SetActive(false); });
    });
    return true;
}

void StoryEffectsDirector::PlayWithLine(std::string_view effect) {
    for (std::size_t i = 0; i < stepEffects.size(); ++i)
        if (stepEffects[i].effect == effect) return MoveCloser(i, 1);
    const auto playWithSpeaker = [this](std::function<void()> play) {
        Sequence(this).Wait(speakerSeconds).Call(std::move(play)).Play();
    };
    if (effect == "shake") return playWithSpeaker([this] { PlayMotions("shake"); });
    if (effect == "eyeshine")
        return playWithSpeaker([] {  // not with the previous speaker, who may still be leaving
            if (CustomCharacter* const speaker = CharactersBehaviour::Get().CurrentCharacter()) speaker->PlayEyeshine();
        });
    for (std::size_t i = 0; i < stepEffects.size(); ++i) MoveCloser(i, -1);
}

void StoryEffectsDirector::MoveCloser(std::size_t index, int change) {
    const int step = std::clamp(steps[index] + change, 0, maxSteps);
    if (std::exchange(steps[index], step) == step) return;
    const StepEffect& row = stepEffects[index];
    Node* const moved = CustomStage::Get().Root().FindNode(row.effect);
    const float distance = static_cast<float>(step);
    Animate(*moved, {Property::Scale, {}, 1 + row.scale * distance, stepSeconds, Ease::InOut});
    Animate(*moved, {Property::OffsetY, {}, row.down * distance, stepSeconds, Ease::InOut});
}

Task<> StoryEffectsDirector::PlaySeeking() { return CustomStage::Get().LookAround(); }

Task<> StoryEffectsDirector::PlayShowCharacter(std::string heroId, std::string emotion) {
    if (heroId.empty()) heroId = StoryTexts::mainHero;
    const WithoutDialogue stageAlone;
    const DialogSide side = heroId == StoryTexts::mainHero ? DialogSide::Left : DialogSide::Right;
    co_await CharactersBehaviour::Get().SelectAndShow(heroId, std::move(emotion), side);
    const CustomCharacter* const shown = CharactersBehaviour::Get().CurrentCharacter();
    if (!shown) co_return;  // there is no such hero, or the story has already hidden them
    Node& character = shown->Root();
    co_await Sequence(this)
        .Append(character, {Property::Scale, {}, 1.1f, 0.6f, Ease::InOut})
        .Wait(0.5f)
        .Append(character, {Property::Scale, {}, 1, 0.5f, Ease::InOut})
        .Play();
}

}  // namespace Quenvel
