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
    "./play [LINK] [--data DIR] [--cloud ADDRESS] [--screen 1080x2400] [--covered 100,60] [--tour [DIR]] [--words]\n"
    "  LINK             open the game through a link, such as quenvel://open?book=night_train\n"
    "  --data DIR       keep the player's data in DIR instead of the user's own folders\n"
    "  --cloud ADDRESS  keep accounts and players' data on the server that ./serve starts\n"
    "  --screen         the size of the phone's screen in pixels\n"
    "  --covered        how many of these pixels the phone's camera covers at the top, and its bar at the bottom\n"
    "  --tour DIR       play automatically, without a window, and save screenshots to DIR (default: pictures)\n"
    "  --words          print everything that layouts and story scripts can use\n";

// Parses "1080x2400" or "100,60".
std::optional<Vec> ParsePair(std::string_view text) {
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
            const std::optional<Vec> pixels = ParsePair(arguments[++i]);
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
