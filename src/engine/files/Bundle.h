#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/files/Asset.h"

class Archive;
class AssetStore;

// An archive of downloaded assets, opened from a file or from bytes.
class Bundle : public Object {
public:
    static Owned<Bundle> Open(const std::string& path);  // null when it is no archive
    static Owned<Bundle> FromBytes(std::string bytes);
    ~Bundle() override;

    // By kind and name; null when missing, without a stand-in.
    template <class T> Ref<T> Load(std::string_view name) { return Cast<T>(LoadKind(name, typeid(T))); }
    // All of a kind, or the sprites of one sheet, in order.
    template <class T> std::vector<Ref<T>> LoadAll(std::string_view sheet = {});
    Ref<Asset> LoadKind(std::string_view name, const std::type_info& kind);
    std::vector<Ref<Asset>> LoadAllKind(std::string_view sheet, const std::type_info& kind);
    void LoadEverything();
    std::vector<std::string> Names() const;

    // Ends the bundle. Its assets read as none then or live on, as the caller says; what shows them goes on.
    void Close(bool destroysAssets);

    explicit Bundle(Archive archive);

private:
    std::shared_ptr<const Archive> _archive;
    std::unique_ptr<AssetStore> _assets;
};

template <class T> std::vector<Ref<T>> Bundle::LoadAll(std::string_view sheet) {
    std::vector<Ref<T>> all;
    for (auto& asset : LoadAllKind(sheet, typeid(T))) all.push_back(Cast<T>(asset));
    return all;
}
