// pack_content CONTENT BASE VERSION: creates the content server's folder BASE from the sources in CONTENT. Equal
// sources give identical files, and unchanged files are not written again.
#include <fmt/ranges.h>
#include <zip.h>

#include <fstream>
#include <iterator>
#include <map>
#include <set>

#include "books/chapters/chapter_backgrounds.h"
#include "books/records/book.h"
#include "books/records/book_chapter.h"
#include "content/bundles/manifest.h"
#include "engine/storage/files.h"
#include "engine/text/strings.h"
#include "story/customization/chapter_item.h"

namespace fs = std::filesystem;
using namespace Quenvel;

namespace {

// Inside a record, the JSON reader adds the position to the message.
template <class... Arguments>
[[noreturn]] void Fail(fmt::format_string<Arguments...> format, Arguments&&... arguments) {
    throw JsonError(fmt::format(format, std::forward<Arguments>(arguments)...));
}

std::string Read(const fs::path& file) {
    std::optional<std::string> content = ReadFile(file);
    if (!content) Fail("there is no file {}", file.filename().string());
    return std::move(*content);
}

std::vector<fs::path> List(const fs::path& folder) {
    std::vector<fs::path> entries;
    if (fs::is_directory(folder)) entries.assign(fs::directory_iterator(folder), {});
    std::ranges::sort(entries);
    return entries;
}

struct Bundle {
    std::string name;
    fs::path folder;
    json::object assets;
    std::map<std::string, fs::path> files;  // by their names in the bundle
};

// Finds the files that a record names, next to the record. A file of another bundle is named with its folder,
// "hero_otto/otto_smile", and packed into both bundles.
class SourceFiles : public AssetFiles {
  public:
    SourceFiles(Bundle& bundle, const fs::path& books) : bundle(bundle), books(books) {}

    PicturePtr FindPicture(const std::string& names) override {
        std::vector<PictureSource> layers;
        for (const std::string& name : Split(names, ' '))
            layers.push_back({AddFile(name, {".svg", ".png", ".jpg"}), {}});
        if (names.find('/') != std::string::npos) renamed[names] = fmt::format("{}", fmt::join(Keys(layers), " "));
        return LoadPicture(std::move(layers));
    }
    TextAssetPtr FindText(const std::string& name) override {
        return std::make_shared<TextAsset>(TextAsset{AddFile(name, {".lua", ".txt"}), {}});
    }

    std::map<std::string, std::string> renamed;

  private:
    static std::vector<std::string> Keys(const std::vector<PictureSource>& layers) {
        std::vector<std::string> keys;
        for (const PictureSource& layer : layers) keys.push_back(layer.key);
        return keys;
    }
    std::string AddFile(const std::string& name, const std::vector<std::string>& extensions) {
        const fs::path base = name.find('/') == std::string::npos ? bundle.folder / name : books / name;
        for (const std::string& extension : extensions) {
            const fs::path file = base.string() + extension;
            if (!fs::is_regular_file(file)) continue;
            const auto [taken, isNew] = bundle.files.try_emplace(file.filename().string(), file);
            if (!isNew && taken->second != file) Fail("there are two files with the name {}", taken->first);
            return file.stem().string();
        }
        Fail("there is no file {}", name);
    }

    Bundle& bundle;
    const fs::path& books;
};

void Rename(json::value& value, const std::map<std::string, std::string>& renamed) {
    if (json::object* const object = value.if_object()) {
        for (auto& [key, member] : *object) Rename(member, renamed);
    } else if (json::array* const array = value.if_array()) {
        for (json::value& element : *array) Rename(element, renamed);
    } else if (const json::string* const text = value.if_string()) {
        if (const auto found = renamed.find(std::string(*text)); found != renamed.end()) value = found->second;
    }
}

// Fails if a record has an unknown member. The game ignores those, so a typo would go unnoticed. `known` is what the
// game reads from the record.
void CheckNames(const json::value& written, const json::value& known, const std::string& place = {}) {
    if (written.is_array() && known.is_array()) {
        for (std::size_t i = 0; i < written.as_array().size(); ++i)
            CheckNames(written.as_array()[i], known.as_array().at(i), fmt::format("{}[{}]", place, i));
    } else if (written.is_object() && known.is_object()) {
        for (const auto& [key, value] : written.as_object()) {
            const std::string name(key), path = place.empty() ? name : place + "." + name;
            const auto found = std::ranges::find_if(
                known.as_object(), [&name](const auto& member) { return EqualsIgnoringCase(member.key(), name); });
            if (found == known.as_object().end()) Fail("there is no member {}", path);
            CheckNames(value, found->value(), path);
        }
    }
}

template <class T>
T ReadRecord(const json::value& written) {
    T record = FromJson<T>(written);
    CheckNames(written, WriteValue(record));
    return record;
}

class Packer {
  public:
    explicit Packer(const fs::path& content) : content(content), books(content / "books") {}

    void ReadSources() {
        for (const fs::path& folder : List(books))
            if (fs::is_directory(folder)) Add(folder.filename().string(), folder);
        for (const fs::path& clip : List(content / "audio")) {
            Bundle& bundle = Add(clip.stem().string(), {});
            bundle.files[clip.filename().string()] = clip;
        }
        for (auto& [name, bundle] : bundles) AddNameToErrors(name, [&] { ReadRecords(bundle); });
        for (auto& [name, bundle] : bundles) AddNameToErrors(name, [&] { CheckReferences(bundle); });
    }

    // Warns of sources that are valid but probably not intended.
    void Warn() const {
        for (const Book& book : catalog.newBooks) {
            if (!covers.empty() && !covers.contains(book.id) && !book.menuImage)
                fmt::print(stderr, "Warning: {} has no cover in book_images\n", book.id);
            WarnOfHiddenTranslations(book.id, {book.locales}, book.localizedNames, book.localizedDescriptions);
            for (const ChapterData& chapter : book.chaptersData) {
                const BookChapter& scripts = chapters.at(chapter.bundleName);
                WarnOfHiddenTranslations(chapter.bundleName, {book.locales, chapter.locales}, chapter.localizedNames,
                                         chapter.localizedDescriptions, scripts.localizedLuas,
                                         scripts.localizedSecondPovLuas);
            }
        }
        const std::optional<std::string> settings = ReadFile(content / "config/remote_defaults.json");
        if (!settings) return;
        const json::value rows = ParseJson(*settings).at("MenuGenresData");
        for (const Book& book : catalog.newBooks)
            if (std::ranges::none_of(rows.as_object(), [&book](const auto& row) {
                    const json::value* const ids = row.value().as_object().if_contains("BookIds");
                    return ids && std::ranges::count(ids->as_array(), json::value(book.id)) > 0;
                }))
                fmt::print(stderr, "Warning: {} isn't in the row of any genre (MenuGenresData)\n", book.id);
    }

    // Returns the content of all files on the server, by their paths relative to its folder.
    std::map<fs::path, std::string> Pack(const std::string& version) const {
        std::map<fs::path, std::string> server;
        for (const auto& [name, bundle] : bundles) {
            const fs::path place = fs::path(bundle.folder.empty() ? "audio" : version) / name;
            std::string packed = Zip(bundle);
            std::vector<std::string> assets;
            for (const auto& asset : bundle.assets) assets.emplace_back(asset.key());
            server[place.string() + std::string(manifestSuffix)] =
                WriteManifest(name, packed, assets, bundle.files.size());
            server[place] = std::move(packed);
        }
        for (const char* const unpacked : {"covers", "images", "featured"})
            for (const fs::path& file : List(content / unpacked))
                server[fs::path(unpacked) / file.filename()] = Read(file);
        const fs::path chats = content / "chats";
        for (const fs::path& entry : List(chats))
            for (const fs::path& file : fs::is_directory(entry) ? List(entry) : std::vector{entry}) {
                std::string bytes = Read(file);
                if (file.extension() != ".png")
                    AddNameToErrors(file.filename().string(), [&bytes] { ParseJson(bytes); });
                server["QuenvelChatsAssets" / fs::relative(file, chats)] = std::move(bytes);
            }
        return server;
    }

  private:
    // A translation is shown only if its language is in all of the `locales`.
    static void WarnOfHiddenTranslations(const std::string& name, const std::vector<std::vector<std::string>>& locales,
                                         const auto&... translations) {
        std::set<std::string> languages;
        const auto add = [&languages](const auto& list) {
            for (const auto& translation : list) languages.insert(translation.key);
        };
        (add(translations), ...);
        for (const std::string& language : languages)
            if (!std::ranges::all_of(locales, [&](const auto& list) { return std::ranges::count(list, language); }))
                fmt::print(stderr, "Warning: {} isn't shown in \"{}\", which is missing in Locales in the catalogue\n",
                           name, language);
    }

    static void AddNameToErrors(const std::string& bundle, const std::function<void()>& work) {
        try {
            work();
        } catch (const std::exception& error) {
            Fail("{}: {}", bundle, error.what());
        }
    }

    Bundle& Add(const std::string& name, const fs::path& folder) {
        if (!IsBundleName(name)) Fail("{}: names may contain only a-z, 0-9, _ and -", name);
        const auto [bundle, isNew] = bundles.try_emplace(name, Bundle{name, folder, {}, {}});
        if (!isNew) Fail("{}: there are two bundles with this name", name);
        return bundle->second;
    }

    void ReadRecords(Bundle& bundle) {
        if (bundle.folder.empty()) return;
        json::value assets = ParseJson(Read(bundle.folder / "bundle.json"));
        SourceFiles files(bundle, books);
        for (auto& [type, record] : assets.as_object()) {
            if (type == "Books") {
                catalog = ReadRecord<Books>(record);
            } else if (type == "BookChapter") {
                const BookChapter chapter = ReadRecord<BookChapter>(record);
                if (chapter.luaFileNamesJson.empty()) record.as_object()["LuaFileNamesJson"] = ScriptNames(bundle);
                chapters[bundle.name] = chapter;
            } else if (type == "ChapterHero") {
                heroes[bundle.name] = ReadRecord<ChapterHero>(record);
                Check(heroes[bundle.name]);
            } else if (type == "ChapterBackgrounds") {
                Check(ReadRecord<ChapterBackgrounds>(record));
            } else if (type == "ChapterItems") {
                ReadRecord<ChapterItems>(record);
            } else if (type == "BookImages") {
                for (const BookImage& cover : ReadRecord<BookImages>(record).images) covers.insert(cover.bookId);
            } else if (type == "BookImage") {
                ReadRecord<BookImage>(record);
            } else {
                Fail("there are no records of type {}", std::string(type));
            }
        }
        Rename(assets, files.renamed);
        bundle.assets = assets.as_object();
        for (const fs::path& file : List(bundle.folder))
            if (file.filename() != "bundle.json" && !bundle.files.contains(file.filename().string()))
                Fail("no record refers to the file {}", file.filename().string());
    }

    static std::string ScriptNames(const Bundle& bundle) {
        json::object names;
        for (const auto& [name, file] : bundle.files)
            if (file.extension() == ".lua") names[name] = name;
        return ToJson(json::value(names));
    }

    static void Check(const ChapterHero& hero) {
        const auto isDefault = [](const PicturePtr& face) { return face->Name().find("default") != std::string::npos; };
        for (const ChapterHeroBody& body : hero.bodies)
            if (!hero.clothes.empty() && std::ranges::none_of(body.emotions, isDefault))
                Fail("the body {} has no default expression, which a hero with clothes needs", body.Name());
    }
    static void Check(const ChapterBackgrounds& places) {
        if (places.presetName.size() != places.backgrounds.size())
            Fail("PresetName must have an entry for each background: there are {} for {}", places.presetName.size(),
                 places.backgrounds.size());
        for (const std::string& light : places.presetName)
            if (!ParseAmbianceColorKey(light)) Fail("there is no preset {}", light);
    }

    const Bundle& Find(const std::string& name, const std::string& type) const {
        const auto bundle = bundles.find(name);
        if (bundle == bundles.end()) Fail("there is no bundle {}", name);
        if (!bundle->second.assets.contains(type)) Fail("the bundle {} has no {}", name, type);
        return bundle->second;
    }

    void CheckReferences(const Bundle& bundle) const {
        if (bundle.assets.contains("Books")) {
            for (const Book& book : catalog.newBooks) {
                if (book.id.find_first_not_of("abcdefghijklmnopqrstuvwxyz_") != std::string::npos)
                    Fail("book IDs may contain only a-z and _: {}", book.id);
                Find(book.id + "_preview", "BookImage");
                for (const LocalizedText& preview : book.localizedPreviewBundleNames) Find(preview.text, "BookImage");
                if (&*std::ranges::find(catalog.newBooks, book.id, &Book::id) != &book)
                    Fail("there are two books with the ID {}", book.id);
                for (int expected = 0; const ChapterData& chapter : book.chaptersData) {
                    Find(chapter.bundleName, "BookChapter");
                    if (const int index = chapters.at(chapter.bundleName).index; index != expected)
                        Fail("{} has the Index {} instead of {}", chapter.bundleName, index, expected);
                    ++expected;
                }
            }
        }
        if (const auto chapter = chapters.find(bundle.name); chapter != chapters.end()) Check(chapter->second);
        if (const auto hero = heroes.find(bundle.name); hero != heroes.end()) {
            if (hero->second.id != bundle.name)
                Fail("the hero's ID must be the folder's name, not {}", hero->second.id);
            if (!hero->second.parentId.empty()) Find(hero->second.parentId, "ChapterHero");
        }
    }

    void Check(const BookChapter& chapter) const {
        for (const HeroInfo& hero : chapter.heroBundles) {
            Find(hero.bundleName, "ChapterHero");
            if (heroes.at(hero.bundleName).names != hero.ids)
                Fail("{} has the Names {}, but its Ids are {}", hero.bundleName,
                     fmt::join(heroes.at(hero.bundleName).names, ", "), fmt::join(hero.ids, ", "));
            if (hero.ContainsNames("MAINHERO") != (&hero == &chapter.heroBundles.front()))
                Fail("MAINHERO must be the first of the HeroBundles");
        }
        if (!chapter.backgroundBundle.empty()) Find(chapter.backgroundBundle, "ChapterBackgrounds");
        if (!chapter.chapterItemsBundle.empty()) Find(chapter.chapterItemsBundle, "ChapterItems");
    }

    static std::string Zip(const Bundle& bundle) {
        std::vector<std::pair<std::string, std::string>> entries{
            {"bundle.json", ToJson(json::value{{"name", bundle.name}, {"assets", bundle.assets}})}};
        for (const auto& [name, file] : bundle.files) entries.emplace_back(name, Read(file));

        zip_error_t error;
        zip_error_init(&error);
        zip_source_t* const target = zip_source_buffer_create(nullptr, 0, 0, &error);
        zip_source_keep(target);
        zip_t* const archive = zip_open_from_source(target, ZIP_TRUNCATE, &error);
        for (const auto& [name, bytes] : entries) {
            const std::string extension = fs::path(name).extension();
            const bool isText =
                extension == ".json" || extension == ".lua" || extension == ".txt" || extension == ".svg";
            const auto index = static_cast<zip_uint64_t>(
                zip_file_add(archive, name.c_str(), zip_source_buffer(archive, bytes.data(), bytes.size(), 0), 0));
            zip_set_file_compression(archive, index, isText ? ZIP_CM_DEFLATE : ZIP_CM_STORE, isText ? 9 : 0);
            constexpr zip_uint16_t firstOfJanuary1980 = 0x21;
            zip_file_set_dostime(archive, index, 0, firstOfJanuary1980, 0);
        }
        if (zip_close(archive) != 0) Fail("{}", zip_strerror(archive));

        zip_stat_t stat;
        zip_source_stat(target, &stat);
        std::string packed(stat.size, '\0');
        zip_source_open(target);
        zip_source_read(target, packed.data(), packed.size());
        zip_source_close(target);
        zip_source_free(target);
        return packed;
    }

    const fs::path content;
    const fs::path books;
    std::map<std::string, Bundle> bundles;
    Books catalog;
    std::set<std::string> covers;  // IDs of the books that have one
    std::map<std::string, BookChapter> chapters;
    std::map<std::string, ChapterHero> heroes;
};

void Write(const std::map<fs::path, std::string>& server, const fs::path& base) {
    for (const auto& [place, bytes] : server) {
        const fs::path file = base / place;
        if (fs::exists(file) && Read(file) == bytes) continue;
        fs::create_directories(file.parent_path());
        std::ofstream stream(file, std::ios::binary | std::ios::trunc);
        stream.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
        stream.close();  // may fail, too, for example on a full disk
        if (!stream) Fail("{} cannot be written", file.string());
    }
}

}  // namespace

int main(int count, char** arguments) {
    if (count != 4) {
        fmt::print(stderr, "usage: pack_content CONTENT BASE VERSION\n");
        return 2;
    }
    try {
        Packer packer(arguments[1]);
        packer.ReadSources();
        packer.Warn();
        Write(packer.Pack(arguments[3]), arguments[2]);
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
    return 0;
}
