#pragma once

#include <functional>

#include "core/QORBehaviour.h"
#include "engine/objects/GameObject.h"

// Quenby, who throws axes or sends pizza drones when a stage opens.
// Not built: high_level
class InGameVivErediQuenbyObject : public QORBehaviour {
public:
    enum class EAction { axe, pizza };

    static Ref<InGameVivErediQuenbyObject> Create() {
        return GameObject::Create("InGameVivErediQuenbyObject")->AddComponent<InGameVivErediQuenbyObject>();
    }
    void Init() {}
    void Show(EAction /*action*/, std::function<void(float secondsLeft)> onShown) { onShown(0); }
    void Clear() {}
};
