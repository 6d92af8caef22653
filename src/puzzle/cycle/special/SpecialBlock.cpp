#include "puzzle/cycle/special/SpecialBlock.h"

#include "engine/ComponentClasses.h"

static const bool knowsSpecialBlock = ComponentClasses::Add<SpecialBlock>("SpecialBlock");

void SpecialBlock::Init(int index, int type) { InitData(index, type); }
void SpecialBlock::ReInit(int index, int type) { InitData(index, type); }
void SpecialBlock::InitData(int index, int type) { Block::InitData(index, type); }

void SpecialBlock::Clear() {
    Block::Clear();
    _isExplosing = false;
}

void SpecialBlock::Remove(const RemovalRecord&) {}
void SpecialBlock::Animate(int) {}
void SpecialBlock::DisplayOnlyRemovalAnimation() {}

const std::string& SpecialBlock::GetLabel(int) const {
    static const std::string none;
    return none;
}

float SpecialBlock::GetExplosionAnimationTime() const { return 1; }
