#include "engine/files/AssetLoading.h"

#include "engine/drawing/TextureImage.h"
#include "engine/files/AssetStore.h"

Routine AssetLoading::Co_Load(std::function<Ref<Asset>()> load, std::function<void(Ref<Asset>)> onLoaded) {
    const long filesBefore = AssetStore::FilesRead();
    const Ref<Asset> asset = load();
    if (AssetStore::FilesRead() != filesBefore) co_await NextFrame();
    if (asset) co_await Until(Texture::Image::AreAllPrepared);
    if (onLoaded) onLoaded(asset);
}
