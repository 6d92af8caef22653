#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "core/QORBehaviour.h"
#include "world/map/WorldArea.h"
#include "world/map/WorldGrid.h"

class MapData;

// Builds and holds everything that stands on the world map.
// Not built: all but the walk grid
class WorldObjectManager : public QORBehaviour {
public:
    void Init(Ref<GameObject> container, Ref<GameObject> tileContainer, Ref<GameObject> poolContainer,
              Ref<GameObject> coverContainer);
    Routine InitTile(Ref<MapData> map);
    void Clear();

    Ref<Transform> Container() const { return _container; }
    WorldGrid* Grid() const { return _tileGrid.get(); }  // null before Init

    // Whether a cell belongs to an opened area or to none.
    bool CheckArea(Vector2 gridPos, std::optional<std::string>& areaName) const;

protected:
    void OnDestroy() override { Clear(); }

private:
    std::string AddOpenedAreaId(int number);

    Ref<Transform> _container;
    std::unique_ptr<WorldGrid> _tileGrid;
    WorldArea _worldArea;
    std::vector<std::string> _openedAreaIds;
};
