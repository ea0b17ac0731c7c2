#include "story/reading_scene.h"

#include "core/scenes/scenes_service.h"
#include "library/books_service.h"
#include "story/challenges/challenge_completed_handler.h"
#include "story/chapter/chapter_progress_canvas.h"
#include "story/chapter/game_controller.h"
#include "story/dialogue/dialog_system.h"
#include "story/effects/story_effects_director.h"
#include "story/stage/custom_stage.h"
#include "story/stage/in_game_emotions.h"
#include "story/stage/top_panel_dialog.h"

namespace Quenvel {

std::unique_ptr<SceneObject> MakeReadingScene() {
    const GameBook* const book = BooksService::Get().SelectedBook();
    if (!book || !book->CurrentChapter()) {
        spdlog::error("There is no open chapter to read");
        ScenesService::Get().LoadMenuScene();
        return std::make_unique<Node>();
    }
    std::unique_ptr<Node> scene = Layouts::Get().Build("reading_scene");
    scene->Add<GameController>();
    scene->Add<ChallengeCompletedHandler>();
    scene->Add<InBookTimeTracker>();
    // Layers from back to front.
    Open<CustomStage>(*scene);
    Open<StoryEffectsDirector>(*scene);
    Open<DialogSystem>(*scene);
    Open<InGameEmotions>(*scene);
    Open<ChapterProgressCanvas>(*scene);
    Open<TopPanelDialog>(*scene);
    scene->Adopt(Layouts::Get().Build("effects_before_all"));
    return scene;
}

}  // namespace Quenvel
