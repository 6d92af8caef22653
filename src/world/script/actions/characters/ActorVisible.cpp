/*
 * Turns a character on the map on or off and completes within the same call. A name that finds no
 * character changes nothing, and the script still goes on. Skip runs Play, so both ways end alike,
 * and Record hands on the same name and flag.
 */
#include "world/characters/CharacterObject.h"
#include "world/script/BaseScriptEventData.h"
#include "world/script/ScriptChanges.h"
#include "world/script/actions/StoryMap.h"

namespace ScriptEventData {
namespace {

// Shows or hides a character that is on the map.
class ActorVisible : public BaseScriptEventData, public I_HasActor {
public:
    void Parse(const ScriptValue& inArg) override {
        ActorName = Convert(inArg, "ActorName", "");
        // Visible is read as a number: 0 or a missing value hides, any other, such as 1, shows.
        _visible = Convert(inArg, "Visible", 0) != 0;
    }
    std::vector<std::string> GetParams() const override { return {"ActorName", "Visible"}; }

    void Play() override {
        if (const auto actor = StoryMap::Actor(ActorName)) actor->SetActive(_visible);
        OnComplete();
    }
    void Skip() override { Play(); }
    void Record(ScriptChanges& changes) const override { changes.ShowActor(ActorName, _visible); }

private:
    bool _visible = false;
};

[[maybe_unused]] const bool isActorVisibleKnown = BaseScriptEventData::AddKind<ActorVisible>("ActorVisible");

}  // namespace
}  // namespace ScriptEventData
