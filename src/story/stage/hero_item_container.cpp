#include "story/stage/hero_item_container.h"

#include "books/story_texts.h"
#include "engine/motion/cross_fade.h"

namespace Quenvel {

namespace {

// A new face appears slowly, but a surprise is sudden.
float FadeSeconds(std::string_view emotion) { return emotion == "surprised" ? 0.5f : 0.7f; }

// The parts of a hero, from back to front. An extra item is in front of the part to which its layer belongs.
enum class Part { First, BackHair, Body, Clothes, Emotion, FrontHair, Last };

Part PartOfLayer(int layer) {
    switch (layer) {
        case -1: return Part::First;
        case 0: return Part::BackHair;
        case 1: return Part::Body;
        case 2:
        case 11:
        case 13: return Part::Clothes;
        case 3:
        case 12: return Part::Emotion;
        case 4:
        case 14: return Part::FrontHair;
        default: return Part::Last;
    }
}

struct Layer {
    Part part;
    std::vector<int> order;  // within the part; the part itself comes first
    PicturePtr picture;
};

}  // namespace

HeroLook HeroLook::Of(const BookHeroState& hero) {
    return {hero.Body(), hero.Hair(), hero.Clothes(), hero.ExtraItems()};
}

PicturePtr FindEmotion(const ChapterHeroBody& body, std::string_view emotion) {
    if (body.emotions.size() == 1) return body.emotions.front();
    const std::string_view name = emotion.empty() ? StoryTexts::defaultEmotion : emotion;
    const auto found = std::ranges::find_if(
        body.emotions, [name](const PicturePtr& face) { return face && face->Name().find(name) != std::string::npos; });
    return found == body.emotions.end() ? nullptr : *found;
}

PicturePtr ComposeHero(const HeroLook& look, std::string_view emotion, Color light, bool isMirrored) {
    std::vector<Layer> layers;
    if (look.hair) {
        layers.push_back({Part::BackHair, {}, look.hair->back});
        layers.push_back({Part::FrontHair, {}, look.hair->front});
    }
    if (look.body) {
        const PicturePtr face = FindEmotion(*look.body, emotion);
        layers.push_back({Part::Body, {}, look.body->item});
        layers.push_back({Part::Emotion, {}, face ? face : FindEmotion(*look.body, {})});
    }
    if (look.clothes) layers.push_back({Part::Clothes, {}, look.clothes->item});
    for (const ChapterHeroExtraItem* const extra : look.extraItems) {
        const std::vector<int>& chain = extra->additionalLayers;
        Layer layer{PartOfLayer(extra->layer), chain.empty() ? std::vector{extra->layer} : chain, extra->item};
        // An extra item replaces an earlier one with the same layers.
        std::erase_if(layers,
                      [&layer](const Layer& one) { return one.part == layer.part && one.order == layer.order; });
        layers.push_back(std::move(layer));
    }
    std::ranges::stable_sort(layers, {}, [](const Layer& layer) { return std::tie(layer.part, layer.order); });

    std::vector<PicturePtr> pictures;
    for (const Layer& layer : layers) pictures.push_back(layer.picture);
    return CombinePictures(pictures, light, isMirrored);
}

void HeroItemContainer::ShowLook(const HeroLook& look, std::string_view emotion) {
    const PicturePtr next = ComposeHero(look, emotion, light, isMirrored);
    Pic& pic = static_cast<Pic&>(Object());
    CancelTasks();
    if (pic.Shown() == next) return;
    if (IsRunning())
        Run(CrossFade(pic, next, FadeSeconds(emotion)));
    else
        pic.SetPicture(next);
}

}  // namespace Quenvel
