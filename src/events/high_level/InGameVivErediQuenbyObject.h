#pragma once

#include <functional>
#include <string>
#include <vector>

#include "core/QORBehaviour.h"
#include "engine/Math.h"

class InGameInitialMotionHandler;
class InGameVivErediAxEffect;
class PizzaDrone;
class Skeleton;

// Quenby in the corner of a stage that opens. In the icy nights of the ranking she throws hammers, more after each win;
// while the pizza drones fly she calls them with her remote control.
class InGameVivErediQuenbyObject : public QORBehaviour {
public:
    enum class EAction { axe, pizza };

    static constexpr const char* PREFAB_PATH = "Prefabs/Ingame/UI/Event/InGameVivErediQuenbyObject";
    static Ref<InGameVivErediQuenbyObject> Create();

    // Quenby comes, acts and goes. What she sends may still be on its way then, so her object stays as long as the
    // stage, and takes it along.
    static Routine Co_Act(Ref<InGameInitialMotionHandler> opening, EAction action);

    static int GetAxCount();

    void Describe(Fields& field) override;

protected:
    void OnDestroy() override;

private:
    static constexpr float SECONDS_AFTER_ACTION = 0.5f;

    void Init();
    void Show(EAction action, std::function<void(float secondsLeft)> onShown);

    void EndShow(std::function<void(float)> onShown);
    void ThrowAx();
    Routine Co_WaitAndAttack(int cell, float seconds);
    Routine ThrowPizzaDrone();
    static float FlightTime(Vector2 from, Vector2 to);

    Ref<Skeleton> _skeleton;
    std::vector<Ref<InGameVivErediAxEffect>> _axeList;
    std::vector<Ref<PizzaDrone>> _pizzaList;
};
