#include "books/records/asset_files.h"

#include "engine/text/json.h"

namespace Quenvel {

namespace {

thread_local AssetFiles* current = nullptr;

// Returns the file name in the record; empty if it has none.
std::string ReadName(const json::value& from) {
    if (from.is_null()) return {};
    std::string name = Detail::ReadText(from);
    if (!name.empty() && !current) throw JsonError("a record with files is read outside its bundle");
    return name;
}

}  // namespace

AssetFiles::AssetFiles() : previous(current) { current = this; }
AssetFiles::~AssetFiles() { current = previous; }

void ReadValue(const json::value& from, PicturePtr& to) {
    const std::string names = ReadName(from);
    to = names.empty() ? nullptr : current->FindPicture(names);
}
void ReadValue(const json::value& from, TextAssetPtr& to) {
    const std::string name = ReadName(from);
    to = name.empty() ? nullptr : current->FindText(name);
}
json::value WriteValue(const PicturePtr& from) { return json::value(from ? from->Name() : std::string()); }
json::value WriteValue(const TextAssetPtr& from) { return json::value(from ? from->name : std::string()); }

}  // namespace Quenvel
