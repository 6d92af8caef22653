#pragma once

#include "core/QORBehaviour.h"
#include "data/statics/world/WorldmapBanner.h"
#include "world/hud/UIBannerBase.h"

// The column of banners beside the world map.
// Not built: the world map
class UIBanner : public QORBehaviour {
public:
    void AddBanner(ServerStatics::EWorldBannerId /*id*/) {}
    void RemoveBanner(ServerStatics::EWorldBannerId /*id*/) {}
    Ref<UIBannerBase> Find(ServerStatics::EWorldBannerId /*id*/) const { return nullptr; }
    void Hide(bool /*immediately*/) {}
};
