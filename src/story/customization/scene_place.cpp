#include "story/customization/scene_place.h"

#include "library/game_book.h"
#include "story/chapter/game_controller.h"
#include "story/stage/custom_stage.h"

namespace Quenvel {

void ScenePlace::OnCreated() {
    const CustomStage* const stage = CustomStage::Find();
    const GameController* const story = GameController::Find();
    if (!story || (stage && stage->BackgroundSprite())) return;
    const ScriptCall* const arrival = story->Script().FindCall("ShowBackground");
    std::optional<ChapterBackground> place;
    if (arrival) place = story->Book().GetChapterBackground(arrival->FirstText());
    if (!place) place = story->Book().GetChapterBackgroundByIndex(0);
    if (place) static_cast<Pic&>(Object()).SetPicture(place->picture);
}

}  // namespace Quenvel
