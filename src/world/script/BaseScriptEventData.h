#pragma once

#include <cstdint>
#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/objects/Object.h"
#include "engine/scripts/ScriptValue.h"
#include "world/script/ScriptParameter.h"

class ScriptChanges;
class ScriptEvent;

namespace ScriptEventData {

// One action of a story script, built for one run. Each kind is a class in actions/ and enters itself in its own file:
//
//   static const bool isCameraZoomKnown = BaseScriptEventData::AddKind<CameraZoom>("CameraZoom");
//
//   void CameraZoom::Parse(const ScriptValue& inArg) { _ease = Convert(inArg, "Ease", EEase::OUT_SINE); }
//   void CameraZoom::Play() { camera->DoZoom(_duration, _ratio, _ease, Completion()); }
//
// What Parse throws fails the script's load; what Play or Update throws stops the script.
class BaseScriptEventData : public Object {
public:
    using Ids = std::vector<std::int64_t>;
    enum class ELeftover { NOTHING, DECORATION, PARTICLES, FOLLOWING_CAMERA, TALK_BOX, SOUND };

    template <class Kind> static bool AddKind(std::string_view name) {
        return AddKind(name, []() -> Owned<BaseScriptEventData> { return MakeOwned<Kind>(); });
    }
    static Owned<BaseScriptEventData> Create(std::string_view kind);  // null for an unknown one

    void Initialize(std::int64_t inEventId, const ScriptValue& inTriggerEventIds, const ScriptValue& inArg,
                    Ref<ScriptEvent> inParent, std::function<void(BaseScriptEventData&)> inCallback);

    virtual void Parse(const ScriptValue& inArg) = 0;        // only reads; the world stays as it is
    virtual std::vector<std::string> GetParams() const = 0;  // the keys that scripts may give
    virtual void Play() = 0;
    virtual void Update(float /*inDeltaTime*/) {}  // in every frame while it plays, also in that of its Play
    virtual void Skip() = 0;                       // to its end state at once
    void Stop();                                   // the same without a report

    // What stays of it in the player's records; it may be asked without having played.
    virtual void Record(ScriptChanges& /*changes*/) const {}

    // What the action has put on the map goes at the end of the run, whether or not it was played. A sound only goes
    // when the run is cut off.
    virtual ELeftover Leftover() const { return ELeftover::NOTHING; }
    virtual void Destroy() {}

    std::int64_t eventId() const { return _eventId; }
    const Ids& triggerEventIds() const { return _triggerEventIds; }  // the actions that it waits for
    bool IsFirstEvent() const { return _triggerEventIds.empty(); }
    bool CheckTrigger(const Ids& inCompletePlayDataIds) const;  // false for a first one

protected:
    virtual void OnComplete();  // reports the end to the script; only the first call counts

    // The action is gone once its script is dropped or loaded anew, so its callbacks are all made by WhileThere. This
    // one takes any arguments.
    auto Completion() {
        return WhileThere(*this, [this](const auto&...) { OnComplete(); });
    }

    // A parameter as one of the types of ScriptParameter, or the default when the script doesn't give it.
    static bool Contains(const ScriptValue& inValue, std::string_view inKey) { return inValue.Has(inKey); }
    template <class T> static T Convert(const ScriptValue& inValue, std::string_view inKey, T inDefaultValue = T()) {
        try {
            if (Contains(inValue, inKey)) ScriptParameter::Read(inValue[inKey], inDefaultValue);
            return inDefaultValue;
        } catch (const std::runtime_error& error) {
            throw std::runtime_error(std::string(inKey) + ": " + error.what());
        }
    }
    static std::string Convert(const ScriptValue& inValue, std::string_view inKey, const char* inDefaultValue) {
        return Convert(inValue, inKey, std::string(inDefaultValue));
    }

    Ref<ScriptEvent> parent;  // set before Parse

private:
    static bool AddKind(std::string_view name, Owned<BaseScriptEventData> (*create)());

    std::function<void(BaseScriptEventData&)> _completeCallback;
    std::int64_t _eventId = 0;
    Ids _triggerEventIds;
};

// An action that works on one character. A script of the world map owns the characters that its actions name.
class I_HasActor {
public:
    virtual ~I_HasActor() = default;

    std::string ActorName;
};

}  // namespace ScriptEventData
