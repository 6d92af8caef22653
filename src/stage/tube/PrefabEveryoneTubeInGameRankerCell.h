#pragma once
#include "core/QORBehaviour.h"
#include "engine/objects/ComponentClasses.h"
class PrefabEveryoneTubeInGameRankerCell : public QORBehaviour {};
COMPONENT(PrefabEveryoneTubeInGameRankerCell);
