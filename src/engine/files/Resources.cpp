#include "engine/files/Resources.h"

#include <algorithm>
#include <unordered_map>

#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/drawing/FontFace.h"
#include "engine/drawing/StandInPicture.h"
#include "engine/drawing/TextureImage.h"
#include "engine/files/AssetStore.h"
#include "engine/files/Files.h"
#include "engine/sound/AudioClip.h"
#include "engine/values/Text.h"

namespace {

// The content folders: what is written by hand, and what the build makes of it. Sheets stand in "art".
class ContentPlace : public AssetStore::Place {
public:
    std::optional<AssetStore::File> Read(const AssetStore::Kind& kind, const std::string& path) const override {
        auto file = Find(kind.endings, path);
        auto bytes = file ? Files::Read(*file) : std::nullopt;
        if (!bytes) return std::nullopt;
        std::string name = file->substr(file->rfind('/') + 1);
        // The name comes from the file that was found, not from the path asked for, so it has the
        // file's own capitals: "art/machine" finds "art/Machine.png" and gives "Machine".
        return AssetStore::File{name.substr(0, name.rfind('.')), std::move(*bytes)};
    }

    bool Has(const AssetStore::Kind& kind, const std::string& path) const override {
        return Find(kind.endings, path).has_value();
    }

    std::vector<std::string> List(const AssetStore::Kind& kind, const std::string& folder) const override {
        std::vector<std::string> paths;
        // Sheets are listed from "art" whatever folder is asked for. The kind must have at least
        // one ending.
        bool areSheets = kind.endings.front() == ".sheet";
        for (const std::string& file : Files::ListContent(areSheets ? "art" : folder))
            for (const std::string& ending : kind.endings)
                if (std::string path = Text::ToLower(file); path.ends_with(ending))
                    paths.push_back(path.substr(0, path.size() - ending.size()));
        return paths;
    }

    std::shared_ptr<Texture::Image> ReadImage(const std::string& path) const override {
        auto file = Find({".png", ".jpg"}, path);
        return file ? Texture::Image::FromFile(*file) : nullptr;
    }

private:
    static std::optional<std::string> Find(const std::vector<std::string>& endings, const std::string& path) {
        // The first ending with a file wins, so the order given to AddLoader is a ranking.
        for (const std::string& ending : endings)
            if (auto file = Files::FindContent(path + ending)) return file;
        return std::nullopt;
    }
};

struct LoadedContent {
    AssetStore store{std::make_unique<ContentPlace>()};
    std::unordered_map<const Asset*, Owned<Asset>> assets;  // of bundles and made ones too
    std::unordered_map<std::string, Ref<Sprite>> standIns;
};

LoadedContent& Content() {
    static auto* content = new LoadedContent;  // outlives static objects that let go of assets
    return *content;
}

Owned<Asset> ReadTexture(std::string_view, std::string bytes) {
    auto image = Texture::Image::FromBytes(std::move(bytes));
    return image ? MakeOwned<Texture>(std::move(image)) : nullptr;
}

// The constant exists for its initializer, which enters the loader while the program's static
// objects are set up.
[[maybe_unused]] const bool loadsTextures =
    Resources::AddLoader<Texture>("texture", {".png", ".jpg", ".jpeg"}, ReadTexture);

}  // namespace

void Resources::EnterLoader(const std::type_info& type, std::string_view kind,
                            std::initializer_list<std::string_view> endings, Loader loader) {
    AssetStore::AddKind(type, {std::string(kind), {endings.begin(), endings.end()}, loader});
}

Ref<Asset> Resources::LoadKind(std::string_view path, const std::type_info& kind) {
    AssetStore* reading = AssetStore::Reading();
    // While another store is being read, what a loader asks for is sought there first. The
    // built-in store is left out here, since it is asked below anyway; only a miss there is
    // reported.
    if (reading && reading != &Content().store)
        if (auto asset = reading->Load(path, kind)) return asset;
    auto asset = Content().store.Load(path, kind);
    if (!asset) Content().store.ReportMissing(AssetStore::NameOf(kind), path);
    return asset;
}

std::vector<Ref<Asset>> Resources::LoadAllKind(std::string_view path, const std::type_info& kind) {
    // Asks the built-in store alone, even while another one is being read.
    auto all = Content().store.LoadAll(path, kind);
    if (all.empty()) Content().store.ReportMissing(AssetStore::NameOf(kind) + " in", path);
    return all;
}

// The second test takes the path as it stands, so a file counts with its ending even if no loader
// knows it.
bool Resources::Has(std::string_view path) { return Content().store.Has(path) || Files::FindContent(path); }

std::string Resources::Text(std::string_view path) {
    // The path as given comes first, then the endings in this order: "statics/en" finds
    // "statics/en.json" if there is no "statics/en" or "statics/en.txt". An empty file also gives
    // "", but isn't reported.
    auto text = Files::ReadContent(path, {"", ".txt", ".json", ".csv", ".xml"});
    if (!text) Content().store.ReportMissing("text", path);
    return text.value_or("");
}

Ref<Sprite> Resources::StandIn(std::string_view name) {
    auto& known = Content().standIns[std::string(name)];
    if (known) return known;
    constexpr float SIDE = StandInPicture::SIDE;
    auto sprite = MakeOwned<Sprite>(
        Picture{StandInPicture::Draw(name), {0, 0, SIDE, SIDE}, {0.5f, 0.5f}, StandInPicture::PIXELS_PER_UNIT, {}});
    sprite->name = name;
    return known = Keep(std::move(sprite));
}

Ref<Asset> Resources::KeepAny(Owned<Asset> asset) {
    // The address is taken before the move, which empties the owner. It is also the key by which
    // Unload finds the asset; null is handed back without an entry.
    Asset* kept = asset.get();
    if (kept) Content().assets[kept] = std::move(asset);
    return kept;
}

void Resources::Unload(Ref<Asset> asset) {
    // Drops the owner kept by KeepAny. Null, or an asset without an entry, changes nothing.
    if (asset) Content().assets.erase(asset.Get());
}

void Resources::UnloadUnused() {
    Texture::Image::DropUnusedSince(Time::frame - 1);
    FontFace::DropOldGlyphs();
    AudioClip::DropUnusedWaves();
}

void Resources::Reset() {
    Content().assets.clear();
    Content().standIns.clear();
    // A new store forgets what the old one had loaded. The content folders and their index in
    // Files stay.
    Content().store = AssetStore(std::make_unique<ContentPlace>());
}
