#include "puzzle/board/BoardLayer.h"

#include "engine/ComponentClasses.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/stage/StageDataManager.h"

static const bool knowsBoardLayer = ComponentClasses::Add<BoardLayer>("BoardLayer");

void BoardLayer::PreInit() {
    const std::vector<int>& types = StageDataManager::it().stageData.BoardDatas();
    _types.assign(types.size(), EBoardTileType::NOT_EXIST);
    _isPlaceable.assign(types.size(), false);
    for (size_t cell = 0; cell < types.size(); ++cell) SetTypeAt(int(cell), types[cell]);
}

void BoardLayer::Clear() {
    _types.clear();
    _isPlaceable.clear();
}

int BoardLayer::GetTypeAt(int cell) const {
    return size_t(cell) < _types.size() ? _types[size_t(cell)] : int(EBoardTileType::NOT_EXIST);
}

void BoardLayer::SetTypeAt(int cell, int type) {
    if (size_t(cell) >= _types.size()) return;
    _types[size_t(cell)] = type;
    _isPlaceable[size_t(cell)] = type != EBoardTileType::NOT_EXIST && !EBoardTileTypeUtil::IsGully(type) &&
                                 !EBoardTileTypeUtil::IsTramIntersectionTile(type);
}
