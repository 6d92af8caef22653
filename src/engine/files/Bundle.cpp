/*
 * Serves assets out of an archive. BundlePlace answers an asset store's questions from the
 * archive's entries, and Bundle owns that store and hands its loads on to it. Bundle and place
 * share the archive by counted pointers. Closing drops the bundle's store and archive, after which
 * its methods find null pointers and give empty results.
 */
#include "engine/files/Bundle.h"

#include "engine/Log.h"
#include "engine/drawing/TextureImage.h"
#include "engine/files/Archive.h"
#include "engine/files/AssetStore.h"
#include "engine/values/Text.h"

namespace {

class BundlePlace : public AssetStore::Place {
public:
    explicit BundlePlace(std::shared_ptr<const Archive> archive) : _archive(std::move(archive)) {}

    std::optional<AssetStore::File> Read(const AssetStore::Kind& kind, const std::string& path) const override {
        auto bytes = _archive->Read(kind.name, path);
        if (!bytes) return std::nullopt;
        // The archive's answer is bytes alone, so the entries are searched again for the name as
        // written. Of "ui/Star" the part "Star" is kept; without a slash, rfind gives npos, which
        // plus 1 is 0, and the whole name stays.
        for (auto& entry : _archive->Entries())
            if (entry.kind == kind.name && Text::EqualsIgnoringCase(entry.name, path))
                return AssetStore::File{entry.name.substr(entry.name.rfind('/') + 1), std::move(*bytes)};
        return std::nullopt;
    }

    bool Has(const AssetStore::Kind& kind, const std::string& path) const override {
        return _archive->Has(kind.name, path);
    }

    std::vector<std::string> List(const AssetStore::Kind& kind, const std::string& folder) const override {
        std::vector<std::string> paths;
        // The folder must come in small letters. The added slash keeps "ui" from matching
        // "uikit/star".
        for (auto& entry : _archive->Entries())
            if (entry.kind == kind.name && (folder.empty() || Text::ToLower(entry.name).starts_with(folder + "/")))
                paths.push_back(Text::ToLower(entry.name));
        return paths;
    }

    std::shared_ptr<Texture::Image> ReadImage(const std::string& path) const override {
        // The function holds its own share of the archive, so it can still read after Close has
        // let go of the bundle's.
        return Texture::Image::FromSource(
            path + " of a bundle", [archive = _archive, path] { return archive->Read("texture", path).value_or(""); });
    }

private:
    std::shared_ptr<const Archive> _archive;
};

Owned<Bundle> BundleOf(std::optional<Archive> archive) {
    if (archive) return MakeOwned<Bundle>(std::move(*archive));
    Log::Warning("this is no bundle, or a damaged one");
    return nullptr;
}

}  // namespace

Owned<Bundle> Bundle::Open(const std::string& path) { return BundleOf(Archive::Open(path)); }
Owned<Bundle> Bundle::FromBytes(std::string bytes) { return BundleOf(Archive::FromBytes(std::move(bytes))); }

// The store's place copies _archive, so that member has to be declared, and thereby initialised,
// before _assets.
Bundle::Bundle(Archive archive)
    : _archive(std::make_shared<Archive>(std::move(archive))),
      _assets(std::make_unique<AssetStore>(std::make_unique<BundlePlace>(_archive))) {}

// Defined here because the header only declares AssetStore, and unique_ptr needs the whole type to
// delete it.
Bundle::~Bundle() = default;

std::vector<std::string> Bundle::Names() const {
    std::vector<std::string> names;
    if (_archive)
        for (auto& entry : _archive->Entries()) names.push_back(entry.name);
    return names;
}

Ref<Asset> Bundle::LoadKind(std::string_view name, const std::type_info& kind) {
    // A closed bundle gives null without a log line; only a failed look-up in an open one is
    // reported.
    if (!_assets) return nullptr;
    auto asset = _assets->Load(name, kind);
    if (!asset) _assets->ReportMissing(AssetStore::NameOf(kind) + " in the bundle:", name);
    return asset;
}

std::vector<Ref<Asset>> Bundle::LoadAllKind(std::string_view sheet, const std::type_info& kind) {
    return _assets ? _assets->LoadAll(sheet, kind) : std::vector<Ref<Asset>>();
}

void Bundle::LoadEverything() {
    if (_assets) _assets->LoadEverything();
}

void Bundle::Close(bool destroysAssets) {
    // Unloading comes first, since the list of loaded assets is lost with the store.
    if (destroysAssets && _assets)
        for (auto& asset : _assets->Loaded()) Resources::Unload(asset);
    _assets = nullptr;
    _archive = nullptr;
}
