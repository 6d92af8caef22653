#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/objects/Object.h"
#include "engine/objects/Routine.h"

class Fields;
class GameObject;
class Transform;

// A piece of behaviour on a scene object. Derive from it and override the hooks that are needed; a component
// without frame steps costs nothing while it rests.
//
// Inside its own code a component reaches its object through gameObject and transform, also after it was
// destroyed; everybody else holds a Ref.
class Component : public Object {
public:
    Component();
    ~Component() override;

    GameObject* const gameObject;
    Transform* const transform;

    // Switching a component off stops its frame steps; its routines, messages and tweens go on.
    void SetEnabled(bool enabled);
    bool IsEnabled() const { return _enabled; }
    bool IsActiveAndEnabled() const;

    template <class T> Ref<T> GetComponent() const;
    template <class T> Ref<T> AddComponent();

    // Runs a routine up to its first wait, then once a frame. On an object that is off or destroyed nothing
    // starts and the handle is none. It ends with this component or when its object is switched off.
    RoutineHandle StartRoutine(Routine routine, std::string_view name = {});
    void StopRoutine(RoutineHandle routine);
    void StopRoutine(std::string_view name);
    void StopAllRoutines();

    // A call after some scaled seconds, apart from routines.
    void Invoke(double seconds, std::function<void()> call);
    void CancelInvokes();

    // What the window looks for when it collects what is to be drawn.
    enum class EDrawn : uint8_t { NO, RENDERER, CONTROL, CANVAS, GROUP, MASK };
    virtual EDrawn Drawn() const { return EDrawn::NO; }

    // The fields that a template sets, under their names in the template.
    virtual void Describe(Fields&) {}

    // Animation clips call operations by name, with an optional text. False for an operation that this class
    // does not have.
    virtual bool OnAnimationCall(std::string_view /*operation*/, const std::string& /*text*/) { return false; }
    // What the clip of a state has to call, so that the game goes on: the animator calls what the clip lacks
    // just before the state's end.
    virtual std::vector<std::string> RequiredCalls(std::string_view /*state*/) const { return {}; }

protected:
    friend class Blueprint;
    friend class ComponentSteps;
    friend class GameObject;

    explicit Component(Transform* self);

    virtual void Awake() {}                        // inside the call that creates the object
    virtual void OnEnable() {}                     // at every activation
    virtual void Start() {}                        // before the first frame step
    virtual void Update() { _rests |= 1; }         // a class that doesn't override a step is taken off that step's list
    virtual void StepAnimation() { _rests |= 2; }  // after routines: animators and skeletons
    virtual void LateUpdate() { _rests |= 4; }
    virtual void OnDisable() {}
    virtual void OnDestroy() {}

public:
    virtual void OnApplicationFocus(bool /*focused*/) {}
    virtual void OnApplicationPause(bool /*paused*/) {}
    virtual void OnApplicationQuit() {}

private:
    std::unique_ptr<Component> (*_makeAnother)() = nullptr;  // makes another component of the same class, for copies
    bool _awake = false;
    bool _enabled = true;
    bool _running = false;  // between OnEnable and OnDisable
    bool _started = false;
    uint8_t _rests = 0;            // frame steps that this class does not have, a bit for each
    int _steps[3] = {-1, -1, -1};  // places in the frame's lists
};

#include "engine/objects/GameObject.h"
