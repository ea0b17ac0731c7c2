#include <spdlog/spdlog.h>

#include <filesystem>
#include <iostream>
#include <string_view>

#include "app/game/game_process.h"
#include "app/game/tour.h"
#include "app/game/words.h"
#include "engine/text/strings.h"

using namespace Quenvel;

namespace {
constexpr std::string_view help =
    "play [LINK] [--data DIR] [--cloud ADDRESS] [--screen 1080x2400] [--covered 100,60] [--tour [DIR]] [--words]\n"
    "  LINK         opens the game as a link does, such as quenvel://open?book=night_train\n"
    "  --data DIR   keep the player's data below DIR, not in the user's own folders\n"
    "  --cloud ADDRESS  keep accounts and data with the server that ./serve starts\n"
    "  --screen     a screen of this shape\n"
    "  --covered    so many of its pixels lie below a phone's camera, and below its bar at the lower edge\n"
    "  --tour DIR   play by itself without a window and write pictures of the screens into DIR\n"
    "  --words      print the words of layouts and scripts, and what stories may name\n";

// "1080x2400" or "100,60"
std::optional<Vec> ToPair(std::string_view text) {
    const std::size_t middle = std::min(text.find_first_of("x,"), text.size() - 1);
    const std::optional<unsigned short> x = ParseInt<unsigned short>(text.substr(0, middle));
    const std::optional<unsigned short> y = ParseInt<unsigned short>(text.substr(middle + 1));
    return x && y ? std::optional(Vec{static_cast<float>(*x), static_cast<float>(*y)}) : std::nullopt;
}
}  // namespace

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
        } else if ((argument == "--screen" || argument == "--covered") && hasValue) {
            const std::optional<Vec> pixels = ToPair(arguments[++i]);
            const bool isSize = argument == "--screen";
            if (!pixels || (isSize && std::min(pixels->x, pixels->y) < 100)) {
                std::cout << help;
                return 2;
            }
            (isSize ? options.screen.size : options.covered) = *pixels;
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
        if (tour) return RunTour(*tour, options);
        GameProcess game(options);
        game.Start();
        game.engine.Run();
        return 0;
    } catch (const Folders::InUse& refusal) {
        std::cerr << refusal.what() << '\n';
        return 1;
    }
}
