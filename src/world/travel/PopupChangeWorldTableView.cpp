/*
 * Fills one row of the world choice. Init gathers the worlds of one kind that this version may
 * show, sorts them by their order, and ResetCell later hands each cell its world from that list.
 */
#include "world/travel/PopupChangeWorldTableView.h"

#include <algorithm>

#include "data/statics/Statics.h"
#include "data/statics/world/Minimap.h"
#include "engine/objects/ComponentClasses.h"
#include "world/travel/MinimapCell.h"

COMPONENT(PopupChangeWorldTableView);

void PopupChangeWorldTableView::Init(bool isEventWorld, const std::string& tutorialWorldId) {
    _tutorial = tutorialWorldId;
    mapList.clear();
    for (const auto& [id, world] : Statics::Instance().minimap)
        if (world->IsEventWorld() == isEventWorld && world->CheckMinVersion()) mapList.push_back(world);
    std::ranges::stable_sort(mapList, {}, &ServerStatics::Minimap::order);
    SetTotalCellCount(int(mapList.size()));
    Refresh();

    const auto target = std::ranges::find(mapList, _tutorial, &ServerStatics::Minimap::world_id);
    if (target != mapList.end()) LocateCell(int(target - mapList.begin()) / _cellCountPerLine, ERangeAnchor::CENTER);
}

void PopupChangeWorldTableView::ResetCell(int line, int place, Ref<QORBaseTableViewCell>& cell) {
    Cast<MinimapCell>(cell)->Init(mapList[line * _cellCountPerLine + place], _tutorial);
}
