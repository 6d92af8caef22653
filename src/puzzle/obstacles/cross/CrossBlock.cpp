#include "puzzle/obstacles/cross/CrossBlock.h"

#include "engine/ComponentClasses.h"
#include "engine/TrailRenderer.h"
#include "puzzle/obstacles/cross/CrossBlockManager.h"

static const bool knowsCrossBlock = ComponentClasses::Add<CrossBlock>("CrossBlock");

void CrossBlock::Init(int index, int type) { InitData(index, type); }
void CrossBlock::ReInit(int index, int type) { InitData(index, type); }
void CrossBlock::InitData(int index, int type) { Block::InitData(index, type); }

void CrossBlock::Clear() {
    Block::Clear();
    _isCasted = _isMoving = false;
}

void CrossBlock::Remove(const RemovalRecord& /*source*/) { CrossBlockManager::it().Add(this); }
void CrossBlock::Animate(int /*animationType*/) {}

void CrossBlock::ClearTrail() {
    if (_trailRenderer) _trailRenderer->Clear();
}

const std::string& CrossBlock::GetLabel(int /*animationType*/) {
    static const std::string none;
    return none;
}

void CrossBlock::Describe(Fields& field) { Block::Describe(field); }
