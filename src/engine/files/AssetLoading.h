#pragma once

#include <functional>
#include <string>

#include "engine/files/Resources.h"
#include "engine/objects/Routine.h"

// Loading over frames. The asset is read at once, its pictures are unpacked on other threads, and the callback comes
// when showing it no longer holds up a frame. One that was loaded before is given without a wait.
//
//   co_await AssetLoading::Co_Load([] { return Resources::Load<Template>("Prefabs/WorldMap/Tram"); },
//                                  [&](Ref<Asset> loaded) { tram = Cast<Template>(loaded); });
//
// The callback gets null for an asset that is missing, or was unloaded meanwhile.
namespace AssetLoading {

Routine Co_Load(std::function<Ref<Asset>()> load, std::function<void(Ref<Asset>)> onLoaded);

}  // namespace AssetLoading
