#include "app/game/words.h"

#include <fmt/ranges.h>
#include <unistd.h>

#include "app/game/game_process.h"
#include "engine/storage/files.h"
#include "engine/text/json.h"
#include "engine/view/layouts.h"
#include "story/commands/command_listener.h"

namespace Quenvel {

namespace {

// Returns what chapters can refer to, by kind, from the sources of all bundles. The name of "hero_otto/otto_smile" is
// "otto_smile".
std::map<std::string, std::set<std::string>> ContentNames(const std::filesystem::path& content) {
    std::map<std::string, std::set<std::string>> names;
    const auto add = [&names](const char* kind, std::string_view name) {
        names[kind].emplace(name.substr(name.rfind('/') + 1));
    };
    const auto forEach = [](const json::value& record, std::string_view list, const auto& visit) {
        if (const json::value* const found = record.as_object().if_contains(list))
            for (const json::value& entry : found->as_array()) visit(entry);
    };
    const auto lastLayer = [](const json::value& picture) {
        const std::string_view layers = picture.as_string();
        return layers.substr(layers.rfind(' ') + 1);
    };
    for (const auto& folder : std::filesystem::directory_iterator(content / "books")) {
        const std::optional<std::string> text = ReadFile(folder.path() / "bundle.json");
        const json::object records = text ? ParseJson(*text).as_object() : json::object();
        if (const json::value* const hero = records.if_contains("ChapterHero")) {
            forEach(*hero, "Names", [&](const json::value& name) { add("heroes", name.as_string()); });
            forEach(*hero, "Hairs", [&](const json::value& hair) { add("hairs", lastLayer(hair.at("Front"))); });
            forEach(*hero, "Clothes", [&](const json::value& item) { add("clothes", lastLayer(item.at("Item"))); });
            forEach(*hero, "ExtraItems", [&](const json::value& item) { add("extras", lastLayer(item.at("Item"))); });
            forEach(*hero, "Bodies", [&](const json::value& body) {
                forEach(body, "Emotions", [&](const json::value& face) {
                    add("faces", std::string_view(face.as_string()).substr(face.as_string().rfind('_') + 1));
                });
            });
        }
        if (const json::value* const places = records.if_contains("ChapterBackgrounds"))
            forEach(*places, "Backgrounds", [&](const json::value& name) { add("places", name.as_string()); });
    }
    for (const auto& clip : std::filesystem::directory_iterator(content / "audio"))
        add("sounds", clip.path().stem().string());
    return names;
}

}  // namespace

void PrintWords(std::ostream& out) {
    const std::filesystem::path folder =
        std::filesystem::temp_directory_path() / fmt::format("quenvel-words-{}", getpid());
    {
        // Modules register their layout attributes when a game is created.
        const GameProcess game({.data = folder, .screen = {.isOffscreen = true}, .sound = Audio::Output::Silence});
        out << "return {\n  layouts = {\n";
        for (const auto& [kind, words] : LayoutAttributes())
            out << fmt::format("    {} = \"{}\",\n", kind, fmt::join(words, " "));
        out << R"(  },
  -- The types of the arguments: s text, n number, b true or false, f block, t table, N numbers, S texts, x any.
  -- A ? means that the argument can be nil.
  commands = {
)";
        for (const ScriptCommand& command : CommandListener::Commands(nullptr))
            out << fmt::format("    {} = {{ waits = {}, arguments = \"{}\" }},\n", command.name, command.waits,
                               command.arguments);
        out << "  },\n";
        for (const auto& [kind, names] : ContentNames(GameProcess::ResourceFolder() / "content"))
            out << fmt::format("  {} = \"{}\",\n", kind, fmt::join(names, " "));
        out << "}\n";
    }
    std::filesystem::remove_all(folder);
}

}  // namespace Quenvel
