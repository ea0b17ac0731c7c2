#include "story/customization/scene_background.h"

#include "library/game_book.h"
#include "story/chapter/game_controller.h"
#include "story/stage/custom_stage.h"

namespace Quenvel {

void SceneBackground::OnCreated() {
    const CustomStage* const stage = CustomStage::Find();
    const GameController* const story = GameController::Find();
    if (!story || (stage && stage->BackgroundSprite())) return;
    const ScriptCall* const firstCall = story->Script().FindCall("ShowBackground");
    std::optional<ChapterBackground> background;
    if (firstCall) background = story->Book().GetChapterBackground(firstCall->FirstText());
    if (!background) background = story->Book().GetChapterBackgroundByIndex(0);
    if (background) static_cast<Pic&>(Object()).SetPicture(background->picture);
}

}  // namespace Quenvel
