#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/Asset.h"

class Archive;

// An archive of downloaded assets, opened from a file or from bytes.
class Bundle : public Object {
public:
    static Owned<Bundle> Open(const std::string& path);          // none when it is no archive
    static Owned<Bundle> FromBytes(std::string bytes);
    ~Bundle() override;

    // By kind and name; none when missing, without a stand-in.
    template <class T> Ref<T> Load(std::string_view name) { return Cast<T>(LoadKind(name, typeid(T))); }
    std::vector<std::string> Names() const;

    // Ends the bundle. Its assets read as none then or live on, as the caller says; what shows them goes on.
    void Close(bool destroysAssets);

private:
    Ref<Asset> LoadKind(std::string_view name, const std::type_info& kind);
    std::unique_ptr<Archive> _archive;
    std::vector<Ref<Asset>> _assets;
};
