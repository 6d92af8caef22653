#include "world/objects/WorldObjectManager.h"

#include <algorithm>

#include "engine/values/Text.h"
#include "world/UserDataManager.h"
#include "world/WorldMapUserFlagDataManager.h"
#include "world/map/MapData.h"

void WorldObjectManager::Init(Ref<GameObject> container, Ref<GameObject> /*tileContainer*/,
                              Ref<GameObject> poolContainer, Ref<GameObject> /*coverContainer*/) {
    _container = container->transform;
    poolContainer->SetActive(false);
    _tileGrid = std::make_unique<WorldGrid>();
    for (int number = 1; number <= WorldMapUserFlagDataManager::Instance().OpeningAreaId(); ++number)
        AddOpenedAreaId(number);
}

Routine WorldObjectManager::InitTile(Ref<MapData> map) {
    const auto [width, height] = map->MapSize();
    _tileGrid->Init(width, height);
    _worldArea.AddAreaObject(map->AreaData());
    for (int x = 0; x < width; ++x) {
        for (int y = 0; y < height; ++y) {
            const Tile* tile = map->BaseTiles().Get(x, y);
            if (!tile) continue;
            std::optional<std::string> areaName;
            const bool isOpen = CheckArea({float(x), float(y)}, areaName);
            _tileGrid->AddTile(*tile, isOpen, areaName);
        }
    }
    co_await NextFrame();
}

void WorldObjectManager::Clear() { UserDataManager::Instance().ResetData(); }

bool WorldObjectManager::CheckArea(Vector2 gridPos, std::optional<std::string>& areaName) const {
    areaName = "";
    if (_openedAreaIds.empty()) return false;
    areaName = _worldArea.GetAreaName(gridPos);
    return !areaName || areaName->empty() || std::ranges::count(_openedAreaIds, *areaName) > 0;
}

std::string WorldObjectManager::AddOpenedAreaId(int number) {
    const std::string name = Text::Format("area{0}", number);
    if (std::ranges::count(_openedAreaIds, name) == 0) _openedAreaIds.push_back(name);
    return name;
}
