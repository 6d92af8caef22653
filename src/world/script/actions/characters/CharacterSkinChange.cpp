/*
 * Puts another skin on a character's skeleton, after checking that the skeleton has one of that
 * name. Both failures, no such character and no such skin, are logged and leave the figure as it
 * was, and the script goes on. Skip runs Play, so a skipped change is still made.
 */
#include <algorithm>

#include "engine/Log.h"
#include "engine/motion/Skeleton.h"
#include "engine/motion/SkeletonData.h"
#include "world/characters/CharacterObject.h"
#include "world/script/BaseScriptEventData.h"
#include "world/script/ScriptChanges.h"
#include "world/script/actions/StoryMap.h"

namespace ScriptEventData {
namespace {

// Dresses a character in another skin of its skeleton.
class CharacterSkinChange : public BaseScriptEventData, public I_HasActor {
public:
    void Parse(const ScriptValue& inArg) override {
        ActorName = Convert(inArg, "ActorName", "");
        _skinName = Convert(inArg, "SkinName", "");
    }
    std::vector<std::string> GetParams() const override { return {"ActorName", "SkinName"}; }

    void Play() override {
        if (const auto actor = StoryMap::Actor(ActorName)) Dress(*actor->CharacterSpine());
        else Log::Error("[ERR] CharacterSkinChange (No Character): " + ActorName);
        OnComplete();
    }
    void Skip() override { Play(); }
    void Record(ScriptChanges& changes) const override { changes.DressActor(ActorName, _skinName); }

private:
    void Dress(Skeleton& figure) const {
        const auto data = figure.GetData();
        // The null test comes first because the names are read through data. "default" passes
        // without being in the list, but it too is refused when there is no data.
        if (data && (_skinName == "default" || std::ranges::count(data->SkinNames(), _skinName) > 0))
            figure.SetSkin(_skinName);
        else Log::Error("[ERR] CharacterSkinChange (No Skin) : " + _skinName);
    }

    std::string _skinName;
};

[[maybe_unused]] const bool isCharacterSkinChangeKnown =
    BaseScriptEventData::AddKind<CharacterSkinChange>("CharacterSkinChange");

}  // namespace
}  // namespace ScriptEventData
