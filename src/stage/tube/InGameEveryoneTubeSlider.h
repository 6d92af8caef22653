#pragma once
#include "core/QORBehaviour.h"
#include "engine/objects/ComponentClasses.h"
class InGameEveryoneTubeSlider : public QORBehaviour {
public:
    void Init() {}
    void UpdateSlider(int) {}
    void Rewind(int) {}
};
COMPONENT(InGameEveryoneTubeSlider);
