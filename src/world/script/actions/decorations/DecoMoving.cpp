/*
 * Moves a decoration over a given time, with one template for both animated figures and effects.
 * Its two parameters are the manager's methods that start and stop the move, so each alias binds a
 * matching pair. Play hands the manager a completion callback, while Update watches the duration
 * as a second way to end.
 */
#include "engine/motion/Ease.h"
#include "world/objects/WorldDecoManager.h"
#include "world/script/actions/StoryMap.h"
#include "world/script/actions/decorations/DecorationAction.h"

namespace ScriptEventData {
namespace {

// Moves a figure or an effect of this script to a cell, at a Height in cells. Skipped, it stays where it is.
template <auto Move, auto StopMoving> class DecorationMoving : public DecorationAction {
public:
    // OwnId needs the parent script, so the parent has to be set before this runs.
    void Parse(const ScriptValue& inArg) override {
        _customId = OwnId(Convert(inArg, "CustumeId", ""));
        _indexGrid = Convert<Vector2>(inArg, "IndexGrid");
        _height = Convert(inArg, "Height", 0.f);
        _duration = Convert(inArg, "Duration", 0.f);
        _ease = Convert(inArg, "Ease", EEase::LINEAR);
    }
    std::vector<std::string> GetParams() const override {
        return {"CustumeId", "IndexGrid", "Height", "Duration", "Ease"};
    }

    void Play() override {
        (StoryMap::Decorations().*Move)(Completion(), _customId, _indexGrid, _height, _ease, _duration);
    }
    void Update(float inDeltaTime) override {
        // Completes by time as well, so the script does not depend on the manager's callback
        // alone.
        if (_deadline.HasPassed(inDeltaTime, _duration)) OnComplete();
    }
    // The move is stopped under the same id that Play started it with, and only then does the
    // script go on.
    void Skip() override {
        (StoryMap::Decorations().*StopMoving)(_customId);
        OnComplete();
    }

private:
    std::string _customId;
    Vector2 _indexGrid;
    float _height = 0, _duration = 0;
    EEase _ease{};
    StoryMap::Deadline _deadline;
};

using DecoMoving = DecorationMoving<&WorldDecoManager::MoveSpineDeco, &WorldDecoManager::StopSpineDecoMoving>;
using ParticleMoving = DecorationMoving<&WorldDecoManager::MoveParticle, &WorldDecoManager::StopParticleMoving>;

[[maybe_unused]] const bool isDecoMovingKnown = BaseScriptEventData::AddKind<DecoMoving>("DecoMoving");
[[maybe_unused]] const bool isParticleMovingKnown = BaseScriptEventData::AddKind<ParticleMoving>("ParticleMoving");

}  // namespace
}  // namespace ScriptEventData
