#include "puzzle/obstacles/trams/TramTunnelController.h"

#include <utility>

#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/obstacles/MissionBlockManager.h"
#include "puzzle/obstacles/ObstacleFactory.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "puzzle/obstacles/trams/TramController.h"

void TramTunnelController::Clear() {
    for (const Ref<TramTunnel>& tunnel : std::exchange(_tunnels, {}))
        InGameObjectPoolManager::it().ObstacleFactory().PushTunnel(tunnel);
}

void TramTunnelController::CreateTunnel(int cell, int direction, int railBefore, int railAfter,
                                        TramTunnel::EType type) {
    if (cell < 0 || HasTunnelAt(cell)) return;
    const Ref<TramTunnel> tunnel = InGameObjectPoolManager::it().ObstacleFactory().GetTunnel();
    if (!tunnel) return;

    const float depth = Coordinate::GetZPosAt(cell % IndexUtil::PLANT_INDEX_DELTA, DEPTH_PER_ROW, DEPTH_PER_COLUMN);
    tunnel->gameObject->SetActive(true);
    tunnel->transform->SetParent(LayerManager::it().ObstacleLayer()->transform, Transform::EKeep::LOCAL);
    tunnel->transform->SetLocalPosition({Coordinate::ToBlockPositionIncludingPlant(cell), depth});
    tunnel->Init(cell, direction, railBefore, railAfter, type);
    _tunnels.push_back(tunnel);
}

Ref<TramTunnel> TramTunnelController::GetTunnelAt(int cell) const {
    for (const Ref<TramTunnel>& tunnel : _tunnels)
        if (tunnel && tunnel->Index() == cell) return tunnel;
    return nullptr;
}

Ref<TramTunnel> TramTunnelController::GetHeadTailTunnelByRailIndex(int railCell, bool head) const {
    const TramController* trams = MissionBlockManager::it().TramController();
    if (!trams) return nullptr;
    const int end = head ? trams->GetRailHeadIndex(railCell) : trams->GetRailTailIndex(railCell);
    if (end < 0) return nullptr;
    for (const Ref<TramTunnel>& tunnel : _tunnels)
        if ((head ? tunnel->ConnectedRailIndexAfter() : tunnel->ConnectedRailIndexBefore()) == end) return tunnel;
    return nullptr;
}
