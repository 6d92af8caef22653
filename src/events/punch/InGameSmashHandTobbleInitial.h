#pragma once

#include <functional>

#include "core/QORBehaviour.h"
#include "engine/objects/GameObject.h"

// Tobble, who opens a stage with the punch that the player has charged.
// Not built: punch
class InGameSmashHandTobbleInitial : public QORBehaviour {
public:
    static Ref<InGameSmashHandTobbleInitial> Create() {
        return GameObject::Create("InGameSmashHandTobbleInitial")->AddComponent<InGameSmashHandTobbleInitial>();
    }
    void Init() {}
    void Show(int /*level*/, std::function<void()> onShown) { onShown(); }
};
