// The program. To follow the game from its start to the first chapter, read these files of `src`:
//     app/game/game_process.cpp          creates the engine, the outside services and the game
//     app/game/startup/starter.cpp       starts the services that app/game/services.cpp lists, behind a splash screen
//     app/game/startup/first_screen.cpp  opens the onboarding for new players, and the main menu for all others
//     library/menu/menu_controller.cpp   runs the main menu, where the player opens a book
//     story/reading_scene.cpp            creates the scene in which the player reads a chapter
#include <spdlog/sinks/stdout_color_sinks.h>
#include <spdlog/spdlog.h>

#include <algorithm>
#include <filesystem>
#include <iostream>
#include <optional>
#include <string_view>
#include <vector>

#include "app/game/game_process.h"
#include "app/game/tour.h"
#include "app/game/words.h"
#include "engine/text/strings.h"

using namespace Quenvel;

namespace {

constexpr std::string_view help =
    "./play [LINK] [OPTION…]\n"
    "  LINK                open the game through a link, such as quenvel://open?book=night_train\n"
    "  --data DIR          keep the player's data in DIR instead of the user's own folders\n"
    "  --cloud ADDRESS     keep accounts and players' data on the server that ./serve starts\n"
    "  --screen 1080x2400  the size of the screen in pixels\n"
    "  --covered 100,60    how many of these pixels the camera covers at the top, and the system's bar at the bottom\n"
    "  --tour [DIR]        play automatically, without a window, and save screenshots to DIR (default: pictures)\n"
    "  --words             print everything that layouts and story scripts can use\n";

struct CommandLine {
    GameOptions game;
    std::optional<std::filesystem::path> tour;  // the folder for the screenshots
    bool wantsWords = false;
    bool wantsHelp = false;
};

// Parses "1080x2400" or "100,60".
std::optional<Vec> ParsePair(std::string_view text) {
    const std::size_t middle = std::min(text.find_first_of("x,"), text.size() - 1);
    const std::optional<unsigned short> x = ParseInt<unsigned short>(text.substr(0, middle));
    const std::optional<unsigned short> y = ParseInt<unsigned short>(text.substr(middle + 1));
    return x && y ? std::optional(Vec{static_cast<float>(*x), static_cast<float>(*y)}) : std::nullopt;
}

// Returns nullopt if an argument is invalid.
std::optional<CommandLine> Parse(const std::vector<std::string_view>& arguments) {
    CommandLine command;
    for (auto argument = arguments.begin(); argument != arguments.end(); ++argument) {
        const std::string_view name = *argument;
        const bool hasValue = std::next(argument) != arguments.end() && !std::next(argument)->starts_with('-');
        if (name == "--data" && hasValue) {
            command.game.data = std::filesystem::absolute(*++argument);
        } else if (name == "--cloud" && hasValue) {
            command.game.cloud = *++argument;
        } else if (name == "--screen" && hasValue) {
            const std::optional<Vec> size = ParsePair(*++argument);
            if (!size || std::min(size->x, size->y) < 100) return std::nullopt;
            command.game.screen.size = *size;
        } else if (name == "--covered" && hasValue) {
            const std::optional<Vec> covered = ParsePair(*++argument);
            if (!covered) return std::nullopt;
            command.game.covered = *covered;
        } else if (name == "--tour") {
            command.tour = hasValue ? *++argument : "pictures";
        } else if (name == "--words") {
            command.wantsWords = true;
        } else if (name == "--help") {
            command.wantsHelp = true;
        } else if (name.find("://") != std::string_view::npos) {
            command.game.link = name;
        } else {
            return std::nullopt;
        }
    }
    return command;
}

}  // namespace

int main(int count, char** arguments) {
    // The log goes to stderr, because the output of --words is a Lua file.
    spdlog::default_logger()->sinks() = {std::make_shared<spdlog::sinks::stderr_color_sink_mt>()};
    std::optional<CommandLine> command = Parse({arguments + 1, arguments + count});
    if (!command || command->wantsHelp) {
        (command ? std::cout : std::cerr) << help;
        return command ? 0 : 2;
    }
    if (command->wantsWords) {
        PrintWords(std::cout);
        return 0;
    }
    if (!command->tour && !Screen::HasDisplay()) {
        std::cout << "There is no display: the game plays by itself and saves screenshots to pictures/.\n";
        command->tour = "pictures";
    }
    try {
        if (command->tour) return RunTour(*command->tour, command->game);
        GameProcess game(command->game);
        game.Start();
        game.engine.Run();  // until the player closes the window
        return 0;
    } catch (const Folders::Unusable& refusal) {
        std::cerr << refusal.what() << '\n';
        return 1;
    }
}
