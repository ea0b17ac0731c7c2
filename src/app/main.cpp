#include <spdlog/spdlog.h>

#include <filesystem>
#include <iostream>
#include <string_view>

#include "app/game/game_process.h"
#include "app/game/tour.h"
#include "app/game/words.h"

using namespace Quenvel;

namespace {
constexpr std::string_view help =
    "play [LINK] [--data DIR] [--cloud ADDRESS] [--tour [DIR]] [--words]\n"
    "  LINK         opens the game as a link does, such as quenvel://open?book=night_train\n"
    "  --data DIR   keep the player's data below DIR, not in the user's own folders\n"
    "  --cloud ADDRESS  keep accounts and data with the server that ./serve starts\n"
    "  --tour DIR   play by itself without a window and write pictures of the screens into DIR\n"
    "  --words      print the words of layouts and scripts, and what stories may name\n";
}

int main(int count, char** arguments) {
    GameOptions options;
    std::optional<std::filesystem::path> tour;
    for (int i = 1; i < count; ++i) {
        const std::string_view argument = arguments[i];
        const bool hasValue = i + 1 < count && arguments[i + 1][0] != '-';
        if (argument == "--data" && hasValue) {
            options.data = std::filesystem::absolute(arguments[++i]);
        } else if (argument == "--cloud" && hasValue) {
            options.cloud = arguments[++i];
        } else if (argument == "--tour") {
            tour = hasValue ? arguments[++i] : "pictures";
        } else if (argument == "--words") {
            PrintWords(std::cout);
            return 0;
        } else if (argument.find("://") != std::string_view::npos) {
            options.link = argument;
        } else {
            std::cout << help;
            return argument == "--help" ? 0 : 2;
        }
    }
    if (!tour && !Screen::HasDisplay()) {
        std::cout
            << "There is no display here: the game plays by itself and leaves pictures of its screens in pictures/.\n";
        tour = "pictures";
    }
    try {
        if (tour) return RunTour(*tour, options.cloud);
        GameProcess game(options);
        game.Start();
        game.engine.Run();
        return 0;
    } catch (const Folders::InUse& refusal) {
        std::cerr << refusal.what() << '\n';
        return 1;
    }
}
