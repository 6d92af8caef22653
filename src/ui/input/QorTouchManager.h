#pragma once

#include <array>
#include <vector>

#include "core/objects/Singleton.h"
#include "engine/Input.h"

// Hears of the fingers in each frame. It is an Object too, so that it drops out when it ends.
class TouchDelegate {
public:
    virtual ~TouchDelegate() = default;
    virtual void OnTouches(ETouchPhase phase, const std::vector<Touch>& touches) = 0;
};

// The fingers of the present frame by what they do: those that came first, those that went last. It follows one finger,
// or the mouse, unless it is told to follow all.
class QorTouchManager : public Singleton<QorTouchManager> {
public:
    static QorTouchManager& it() { return Instance(); }

    bool isMultiTouch = false;

    bool Contains(ETouchPhase phase) const { return GetTouchCount(phase) > 0; }
    int GetTouchCount(ETouchPhase phase) const { return int(GetTouches(phase).size()); }
    const std::vector<Touch>& GetTouches(ETouchPhase phase) const { return _touches[size_t(phase)]; }

    void AddCallback(TouchDelegate& callback);           // heard as often as it was added
    void RemoveCallback(const TouchDelegate& callback);  // removes its most recent registration
    void Clear() { _callbacks.clear(); }

protected:
    void Awake() override;
    void Update() override;

private:
    std::vector<Touch> FollowPointer();

    std::array<std::vector<Touch>, 5> _touches;  // by phase
    std::vector<Ref<TouchDelegate>> _callbacks;
    Vector2 _touchPos;  // of the pointer while it was last down
};
