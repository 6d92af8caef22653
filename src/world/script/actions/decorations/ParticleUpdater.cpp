/*
 * Creates an effect under an id of the script's own and completes at once, leaving the effect on
 * the map. Destroy later removes it by that same id, so the id must not change between the two
 * calls.
 */
#include "world/objects/WorldDecoManager.h"
#include "world/script/actions/StoryMap.h"
#include "world/script/actions/decorations/DecorationAction.h"

namespace ScriptEventData {
namespace {

// Puts an effect on the map until the script ends, or places the one of that id anew.
class ParticleUpdater : public DecorationAction {
public:
    void Parse(const ScriptValue& inArg) override {
        _custumeId = OwnId(Convert(inArg, "CustumeId", ""));
        _particleName = Convert(inArg, "ParticleName", "");
        _param = ParsePlacement(inArg);
    }
    std::vector<std::string> GetParams() const override {
        return {"CustumeId", "ParticleName", "IndexGrid", "Flip", "DetailPosition"};
    }

    void Play() override {
        StoryMap::Decorations().CreateParticles(_custumeId, _particleName, _param);
        OnComplete();
    }
    // A skip creates nothing, unlike Play.
    void Skip() override { OnComplete(); }

    ELeftover Leftover() const override { return ELeftover::PARTICLES; }
    void Destroy() override {
        // With no map left there is nothing to remove, and the call does nothing.
        if (const auto decorations = RemainingDecorations()) decorations->RemoveParticle(_custumeId);
    }

private:
    std::string _custumeId, _particleName;
    WorldDecoManager::Placement _param;
};

[[maybe_unused]] const bool isParticleUpdaterKnown = BaseScriptEventData::AddKind<ParticleUpdater>("ParticleUpdater");

}  // namespace
}  // namespace ScriptEventData
