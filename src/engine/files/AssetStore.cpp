#include "engine/files/AssetStore.h"

#include <algorithm>
#include <map>
#include <utility>

#include "engine/Log.h"
#include "engine/drawing/TextureImage.h"
#include "engine/files/MissingContent.h"
#include "engine/values/Text.h"

namespace {

AssetStore* storeBeingRead = nullptr;
long assetFilesRead = 0;

// Filled while the program starts, before anything else is sure to exist.
std::map<std::type_index, AssetStore::Kind>& AssetKinds() {
    static auto* kinds = new std::map<std::type_index, AssetStore::Kind>;
    return *kinds;
}

const AssetStore::Kind SHEET{"sheet", {".sheet"}};

std::string FoldedPath(std::string_view path) {
    std::string folded = Text::ToLower(path);
    std::replace(folded.begin(), folded.end(), '\\', '/');
    return folded.substr(std::min(folded.find_first_not_of('/'), folded.size()));
}

std::string LastPart(std::string_view path) { return std::string(path.substr(path.rfind('/') + 1)); }

// The words of a line; a "#" starts a remark.
std::vector<std::string_view> WordsOf(std::string_view line) {
    std::vector<std::string_view> words;
    line = line.substr(0, line.find('#'));
    while (true) {
        line.remove_prefix(std::min(line.find_first_not_of(" \t\r"), line.size()));
        if (line.empty()) return words;
        words.push_back(line.substr(0, line.find_first_of(" \t\r")));
        line.remove_prefix(words.back().size());
    }
}

}  // namespace

void AssetStore::AddKind(std::type_index type, Kind kind) { AssetKinds()[type] = std::move(kind); }

std::string AssetStore::NameOf(std::type_index type) {
    if (type == typeid(Sprite)) return "sprite";
    auto kind = AssetKinds().find(type);
    return kind == AssetKinds().end() ? "asset of an unknown kind" : kind->second.name;
}

AssetStore* AssetStore::Reading() { return storeBeingRead; }
long AssetStore::FilesRead() { return assetFilesRead; }

Ref<Asset> AssetStore::Load(std::string_view path, const std::type_info& type) {
    std::string folded = FoldedPath(path);
    if (type == typeid(Sprite)) {
        if (SheetSprite* row = FindInSheets(folded)) return MakeSprite(*row);
        return LoadWholePicture(folded);
    }
    auto kind = AssetKinds().find(type);
    return kind == AssetKinds().end() ? nullptr : Read(folded, kind->second);
}

Ref<Asset> AssetStore::Read(const std::string& path, const Kind& kind) {
    std::string key = kind.name + ":" + path;
    auto known = _assets.find(key);
    if (known != _assets.end() && known->second) return known->second;
    if (!_missing.insert(key).second) return nullptr;  // also while it is being read, so none contains itself

    auto file = _place->Read(kind, path);
    if (!file) return nullptr;
    ++assetFilesRead;
    AssetStore* outer = std::exchange(storeBeingRead, this);
    Owned<Asset> read;
    try {
        read = kind.loader(path, std::move(file->bytes));
    } catch (const std::exception& error) {
        Log::Error("reading the " + kind.name + " " + path + ": " + error.what());
    }
    storeBeingRead = outer;
    if (!read) return nullptr;
    if (read->name.empty()) read->name = std::move(file->name);
    _missing.erase(key);
    return _assets[key] = Resources::Keep(std::move(read));
}

std::vector<Ref<Asset>> AssetStore::LoadAll(std::string_view path, const std::type_info& type) {
    std::string folded = FoldedPath(path);
    std::vector<Ref<Asset>> all;
    if (type == typeid(Sprite)) {
        ReadSheets();
        for (Sheet& sheet : _sheets)
            if (folded.empty() || sheet.name == LastPart(folded))
                for (SheetSprite& row : sheet.sprites) all.push_back(MakeSprite(row));
        if (!all.empty()) return all;
    }
    auto kind = AssetKinds().find(type == typeid(Sprite) ? typeid(Texture) : type);
    if (kind == AssetKinds().end()) return all;
    for (const std::string& found : _place->List(kind->second, folded))
        if (auto asset = Load(found, type)) all.push_back(asset);
    return all;
}

// The textures of sheets come with their sprites.
void AssetStore::LoadEverything() {
    LoadAll("", typeid(Sprite));
    for (const auto& [type, kind] : AssetKinds())
        if (type != typeid(Texture))
            for (const std::string& path : _place->List(kind, "")) Read(path, kind);
}

bool AssetStore::Has(std::string_view path) {
    std::string folded = FoldedPath(path);
    return FindInSheets(folded) || std::any_of(AssetKinds().begin(), AssetKinds().end(),
                                               [&](auto& kind) { return _place->Has(kind.second, folded); });
}

std::vector<Ref<Asset>> AssetStore::Loaded() const {
    std::vector<Ref<Asset>> loaded;
    for (auto& [key, asset] : _assets) loaded.push_back(asset);
    for (auto& sheet : _sheets)
        for (auto& row : sheet.sprites) loaded.push_back(row.sprite);
    std::erase(loaded, nullptr);
    return loaded;
}

void AssetStore::ReportMissing(const std::string& what, std::string_view path) {
    MissingContent::Report("no " + what + " \"" + std::string(path) + "\"");
}

void AssetStore::ReadSheets() {
    if (std::exchange(_knowsSheets, true)) return;
    for (const std::string& path : _place->List(SHEET, ""))
        if (auto file = _place->Read(SHEET, path)) ReadSheet(path, file->bytes);
}

// Lines as tools/art writes them: the texture, its scale, then the sprites.
void AssetStore::ReadSheet(const std::string& path, std::string_view text) {
    ++assetFilesRead;
    Sheet sheet{LastPart(path), {}};
    std::shared_ptr<Texture::Image> image;
    float scale = 1;
    int lineNumber = 0;
    for (const std::string& line : Text::Split(text, "\n")) {
        ++lineNumber;
        auto words = WordsOf(line);
        if (words.empty()) continue;
        std::vector<float> numbers;
        for (auto word : std::span(words).subspan(1))
            if (auto number = Text::ParseFloat(word)) numbers.push_back(*number);

        if (words[0] == "texture" && words.size() == 2) {
            std::string folder = path.substr(0, path.size() - sheet.name.size());
            std::string file = FoldedPath(words[1]);
            image = _place->ReadImage(folder + file.substr(0, file.rfind('.')));
            if (!image) return Log::Error("the sheet " + path + " has no picture " + file);
        } else if (image && words[0] == "soft" && words.size() == 1) {
            image->isSoft = true;
        } else if (words[0] == "scale" && numbers.size() == 1 && numbers[0] > 0) {
            scale = numbers[0];
        } else if (image && (numbers.size() == 6 || numbers.size() == 10)) {
            Picture picture{image,
                            {numbers[0], float(image->height) - numbers[1] - numbers[3], numbers[2], numbers[3]},
                            {numbers[4], numbers[5]},
                            scale,
                            {}};
            if (numbers.size() == 10) picture.border = {numbers[6], numbers[7], numbers[8], numbers[9]};
            sheet.sprites.push_back({std::string(words[0]), picture, {}});
        } else {
            Log::Error("line " + std::to_string(lineNumber) + " of the sheet " + path + " is no sprite: " + line);
        }
    }
    if (image) image->density = scale;
    for (size_t row = 0; row < sheet.sprites.size(); ++row) {
        std::string name = Text::ToLower(sheet.sprites[row].name);
        _sprites.emplace(name, std::pair(_sheets.size(), row));
        _sprites.emplace(sheet.name + "/" + name, std::pair(_sheets.size(), row));
    }
    _sheets.push_back(std::move(sheet));
}

AssetStore::SheetSprite* AssetStore::FindInSheets(const std::string& path) {
    ReadSheets();
    auto found = _sprites.find(path);
    const size_t slash = path.rfind('/');
    if (found == _sprites.end() && slash != path.npos) {  // "folder/sheet/name"
        const std::string sheet = LastPart(path.substr(0, slash)), name = LastPart(path);
        found = _sprites.find(sheet + "/" + name);
        if (found == _sprites.end()) {  // the drawing may have more sheets, whose names begin with its own
            found = _sprites.find(name);
            if (found != _sprites.end() && !_sheets[found->second.first].name.starts_with(sheet + "_"))
                found = _sprites.end();
        }
    }
    return found == _sprites.end() ? nullptr : &_sheets[found->second.first].sprites[found->second.second];
}

Ref<Sprite> AssetStore::MakeSprite(SheetSprite& row) {
    row.picture.image->Prepare();
    if (row.sprite) return row.sprite;
    auto sprite = MakeOwned<Sprite>(row.picture);
    sprite->name = row.name;
    return row.sprite = Resources::Keep(std::move(sprite));
}

Ref<Sprite> AssetStore::LoadWholePicture(const std::string& path) {
    auto& known = _assets["sprite:" + path];
    if (known) return Cast<Sprite>(known);
    auto texture = Cast<Texture>(Load(path, typeid(Texture)));
    if (!texture) return nullptr;
    auto sprite = Sprite::Create(texture, {0, 0, float(texture->Width()), float(texture->Height())});
    sprite->name = texture->name;
    known = sprite;
    return sprite;
}
