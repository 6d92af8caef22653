/*
 * Takes decorations off the map by id, or all of one kind at once, and completes in the same call.
 * The template is bound once to the figure methods and once to the effect methods, so All in one
 * kind of action does not touch the other kind. Skip runs Play, so the removal happens either way.
 */
#include "engine/values/Text.h"
#include "world/objects/WorldDecoManager.h"
#include "world/script/actions/StoryMap.h"
#include "world/script/actions/decorations/DecorationAction.h"

namespace ScriptEventData {
namespace {

// Removes the listed figures or effects of this script, or with All those of every script.
template <auto RemoveOne, auto RemoveAll> class DecorationRemover : public DecorationAction {
public:
    void Parse(const ScriptValue& inArg) override {
        _all = Convert(inArg, "All", false);
        // Each id gets the script's own suffix: "a,b" in a script with hash 7 becomes "a#7" and
        // "b#7".
        for (const std::string& id : Text::Split(Convert(inArg, "CustumeIds", ""), ','))
            _customIds.push_back(OwnId(id));
    }
    std::vector<std::string> GetParams() const override { return {"All", "CustumeIds"}; }

    void Play() override {
        WorldDecoManager& decorations = StoryMap::Decorations();
        // All does not replace the list: ids given beside it are still removed one by one
        // afterwards.
        if (_all) (decorations.*RemoveAll)();
        for (const std::string& id : _customIds) (decorations.*RemoveOne)(id);
        OnComplete();
    }
    void Skip() override { Play(); }

private:
    bool _all = false;
    std::vector<std::string> _customIds;
};

using DecoRemover = DecorationRemover<&WorldDecoManager::RemoveSpineDeco, &WorldDecoManager::RemoveSpineDecos>;
using ParticleRemover = DecorationRemover<&WorldDecoManager::RemoveParticle, &WorldDecoManager::RemoveParticles>;

[[maybe_unused]] const bool isDecoRemoverKnown = BaseScriptEventData::AddKind<DecoRemover>("DecoRemover");
[[maybe_unused]] const bool isParticleRemoverKnown = BaseScriptEventData::AddKind<ParticleRemover>("ParticleRemover");

}  // namespace
}  // namespace ScriptEventData
