#include "events/royale/PrefabDiradAdizuzRanker.h"

#include "engine/objects/ComponentClasses.h"

COMPONENT(PrefabDiradAdizuzRanker);
