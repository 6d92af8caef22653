#include "puzzle/blocks/NormalBlock.h"

#include "engine/ComponentClasses.h"

static const bool knowsNormalBlock = ComponentClasses::Add<NormalBlock>("NormalBlock");

void NormalBlock::Init(int index, int type) { InitData(index, type); }
void NormalBlock::ReInit(int index, int type) { InitData(index, type); }
void NormalBlock::InitData(int index, int type) { Block::InitData(index, type); }
void NormalBlock::Clear() { Block::Clear(); }
void NormalBlock::Remove(const RemovalRecord& /*source*/) {}
void NormalBlock::RemoveAfterMove(Vector3 destination) { Block::RemoveAfterMove(destination); }
void NormalBlock::Animate(int /*animationType*/) {}
void NormalBlock::Describe(Fields& field) { Block::Describe(field); }
