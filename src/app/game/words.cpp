#include "app/game/words.h"

#include <fmt/ranges.h>
#include <unistd.h>

#include "app/game/game_process.h"
#include "engine/view/layouts.h"

namespace Quenvel {

void PrintWords(std::ostream& out) {
    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / fmt::format("quenvel-words-{}", getpid());
    {
        // The rooms make their words known when a game begins.
        const GameProcess game({.data = folder, .screen = {.isOffscreen = true}, .sound = Audio::Output::Silence});
        out << "return {\n  layouts = {\n";
        for (const auto& [kind, words] : LayoutWords())
            out << fmt::format("    {} = \"{}\",\n", kind, fmt::join(words, " "));
        out << "  },\n}\n";
    }
    std::filesystem::remove_all(folder);
}

}  // namespace Quenvel
