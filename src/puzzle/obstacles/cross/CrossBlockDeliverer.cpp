#include "puzzle/obstacles/cross/CrossBlockDeliverer.h"

#include "engine/ComponentClasses.h"
#include "puzzle/blocks/Block.h"
#include "puzzle/obstacles/cross/CrossBlockTargetPriority.h"

static const bool knowsCrossBlockDeliverer = ComponentClasses::Add<CrossBlockDeliverer>("CrossBlockDeliverer");

int CrossBlockDeliverer::TargetType() const { return _target ? _target->Type() : int(EBlockType::NOT_DEFINED); }
