/*
 * Creates an animated figure, or changes an existing one, and either goes on at once or counts the
 * plays of its animation. When counting, Play subscribes to the figure, CountPlay restarts the
 * animation until the count is reached, and Finish completes. The figure can vanish meanwhile, so
 * Update ends the wait once the reference is empty.
 */
#include "engine/motion/Skeleton.h"
#include "world/objects/WorldDecoManager.h"
#include "world/script/actions/StoryMap.h"
#include "world/script/actions/decorations/DecorationAction.h"

namespace ScriptEventData {
namespace {

// Puts an animated figure on the map until the script ends, or changes the one of that id. With a LoopCount it waits
// for so many plays; without, the animation loops and the script goes on.
class DecoUpdater : public DecorationAction {
public:
    void Parse(const ScriptValue& inArg) override {
        _custumeId = OwnId(Convert(inArg, "CustumeId", ""));
        _decoName = Convert(inArg, "DecoName", "");
        _skinName = Convert(inArg, "SkinName", "");
        _animationName = Convert(inArg, "AnimationName", "");
        _loopCount = Convert(inArg, "LoopCount", 0);
        _destroy = Convert(inArg, "Destroy", false);
        _param = ParsePlacement(inArg);
        // A LoopCount of 0, which is also the default, or below loops; from 1 up the plays are
        // counted.
        _param.Loop = _loopCount < 1;
    }
    std::vector<std::string> GetParams() const override {
        return {"CustumeId", "DecoName",  "SkinName", "AnimationName",  "LoopCount",
                "Destroy",   "IndexGrid", "Flip",     "DetailPosition", "Loop"};
    }

    void Play() override {
        StoryMap::Decorations().CreateSpineDeco([this](Ref<Skeleton> figure) { _figure = figure; }, _custumeId,
                                                _decoName, _skinName, _animationName, _param);
        // Nothing is left to wait for when no figure was handed over or when it loops.
        if (!_figure || _param.Loop) return Finish();
        _figure->OnComplete(*this, [this](const std::string&) { CountPlay(); });
    }

    // Another action may have removed it.
    void Update(float) override {
        if (!_figure) OnComplete();
    }

    void Skip() override {
        // Without this, a play that ends after the skip would still reach CountPlay. Before Play
        // there is no figure, and the skip only completes.
        if (_figure) _figure->RemoveHandlers(*this);
        OnComplete();
    }

    ELeftover Leftover() const override { return ELeftover::DECORATION; }
    void Destroy() override {
        if (const auto decorations = RemainingDecorations()) decorations->RemoveSpineDeco(_custumeId);
    }

private:
    void CountPlay() {
        // With a LoopCount of 3, the first two ends make the count 1 and 2 and start the animation
        // again; the third makes it 3 and finishes.
        if (++_currentLoopCount < _loopCount) return _figure->Play(_animationName);
        // Unsubscribing comes before Finish, which may remove the figure.
        _figure->RemoveHandlers(*this);
        Finish();
    }

    void Finish() {
        if (_destroy) Destroy();
        OnComplete();
    }

    std::string _custumeId, _decoName, _skinName, _animationName;
    int _loopCount = 0, _currentLoopCount = 0;
    bool _destroy = false;
    WorldDecoManager::Placement _param;
    Ref<Skeleton> _figure;
};

[[maybe_unused]] const bool isDecoUpdaterKnown = BaseScriptEventData::AddKind<DecoUpdater>("DecoUpdater");

}  // namespace
}  // namespace ScriptEventData
