#pragma once

#include <string>

#include "engine/Math.h"
#include "engine/objects/Object.h"
#include "engine/objects/Routine.h"

class EventBlockGaugeUI;
class GameObject;
class RectTransform;
class Skeleton;
class Transform;

// What the live events show on the stage display: the gauge of one that makes blocks at the right edge, or else the
// team's burrito in the corner below it.
class InGameEventUIController : public Object {
public:
    void Init(Transform& canvas);
    void Clear();

    Routine Co_ShowUI();  // the gauge slides in
    Routine Co_HideUI();
    bool IsStable() const;  // false while new blocks fly to the board

    // The gauge, if the stage has one.
    const Ref<EventBlockGaugeUI>& EventGaugeUI() const { return _eventBlockGaugeUI; }
    bool IsEventBlockGaugeActive() const { return bool(_eventBlockGaugeUI); }
    Vector3 GetEventBlockGaugePos() const;  // in the world
    void UpdateEventBlockGauge(int count);  // so many energies have arrived
    void MoveEventBlockGaugeToScene(float seconds);

    // The burrito plays one animation, and from its end on the next one; without a next one it repeats the first.
    void DisplayExtraSkeletonUI(const std::string& animation, const std::string& next);
    void HideExtraUI(float seconds);

private:
    static constexpr float RIGHT_UI_POS_X = -80, GAUGE_POS_Y = 65;  // its opposite hides the gauge
    static constexpr float SECONDS_BEFORE_SLIDE = 0.15f, SLIDE_TIME = 0.5f;

    void InitEventBlockGaugeUI(Transform& canvas);
    void InitExtraEventUI(Transform& canvas);
    void MoveGauge(float x, float seconds);

    Ref<EventBlockGaugeUI> _eventBlockGaugeUI;
    Ref<GameObject> _extraUI;
    Ref<Skeleton> _extraUISkeleton;  // the part of it that moves
};
