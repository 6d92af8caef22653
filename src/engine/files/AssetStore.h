#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <typeindex>
#include <typeinfo>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "engine/drawing/Sprite.h"
#include "engine/files/Asset.h"
#include "engine/files/Resources.h"

// Assets of one place, the built-in content or a bundle, by kind and path. Each is read when it is first asked for.
class AssetStore {
public:
    struct Kind {
        std::string name;                  // the kind's name in bundles
        std::vector<std::string> endings;  // of files in the content
        Resources::Loader loader = nullptr;
    };
    static void AddKind(std::type_index type, Kind kind);
    static std::string NameOf(std::type_index type);

    // Where the files are. Paths are in small letters and without ending.
    struct File {
        std::string name, bytes;  // the name as it is written
    };
    class Place {
    public:
        virtual ~Place() = default;
        virtual std::optional<File> Read(const Kind& kind, const std::string& path) const = 0;
        virtual bool Has(const Kind& kind, const std::string& path) const = 0;
        virtual std::vector<std::string> List(const Kind& kind, const std::string& folder) const = 0;
        virtual std::shared_ptr<Texture::Image> ReadImage(const std::string& path) const = 0;
    };
    explicit AssetStore(std::unique_ptr<Place> place) : _place(std::move(place)) {}

    Ref<Asset> Load(std::string_view path, const std::type_info& type);  // null when missing
    std::vector<Ref<Asset>> LoadAll(std::string_view path, const std::type_info& type);
    void LoadEverything();
    bool Has(std::string_view path);  // of any kind
    std::vector<Ref<Asset>> Loaded() const;
    void ReportMissing(const std::string& what, std::string_view path);  // one log line for each

    // The store whose asset is being read: what this one asks for comes from the same place if possible.
    static AssetStore* Reading();
    static long FilesRead();  // by all stores; it grows whenever a load was more than a look-up

private:
    // A sprite of a sheet; the object is made when somebody asks for it.
    struct SheetSprite {
        std::string name;
        Picture picture;
        Ref<Sprite> sprite;
    };
    struct Sheet {
        std::string name;  // in small letters
        std::vector<SheetSprite> sprites;
    };

    Ref<Asset> Read(const std::string& path, const Kind& kind);
    void ReadSheets();
    void ReadSheet(const std::string& path, std::string_view text);
    SheetSprite* FindInSheets(const std::string& path);
    Ref<Sprite> MakeSprite(SheetSprite& row);
    Ref<Sprite> LoadWholePicture(const std::string& path);

    std::unique_ptr<Place> _place;
    std::unordered_map<std::string, Ref<Asset>> _assets;  // by kind and path
    std::unordered_set<std::string> _missing;
    bool _knowsSheets = false;
    std::vector<Sheet> _sheets;
    std::unordered_map<std::string, std::pair<size_t, size_t>> _sprites;  // sheet and row, by name and by "sheet/name"
};
