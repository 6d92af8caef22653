#pragma once

#include <memory>
#include <vector>

#include "core/QORBehaviour.h"
#include "engine/Math.h"
#include "puzzle/StagePool.h"
#include "puzzle/blocks/effects/EInGameEffect.h"

class Block;
class BlockParticleAdvanced;
class ButterflyEffector;
class CheeseBallEffector;
class EffectAnimation;
class JellyEffector;
class RCSenderBeamEffect;
class SpecialEventBlockEffector;
class WoodEffector;

// Shows what happens on the board: callers name the event, and it knows the effects, their places and sounds.
class BlockEffector : public QORBehaviour {
public:
    BlockEffector();
    ~BlockEffector() override;

    void Preload();  // what the stage at hand will need
    void Clear();

    // The touched cell.
    void DisplayCursorEffect(int index);
    void HideCursorEffect();
    void TurnOffEffects() { HideCursorEffect(); }  // the stage is cleared

    // Removed and swapped blocks. Directions are EDirection, NONE without one.
    void DisplayBlockRemovalEffect(int index, int type, int direction);
    void DisplaySpecialBlockRemovalEffect(int index, int type);
    void DisplayBlockSwipeEffect(int source, int destination);
    void DisplayBlockSettleEffect(Vector3 position);
    void DisplayCandyExplosion(int index);
    void DisplayDistortionEffect(Vector3 position);

    // The neighbours lean away.
    void DisplayTensionAround(int index);
    void DisplayTensionAround(const std::vector<int>& indice);

    // Remote controls.
    void DisplayRCReceiverEffect(int index, int direction4);
    void DisplayRCSenderBeamEffect(int source, int destination);

    // The champion smashes cells: size is in rows and columns of the hit.
    void DisplayChamsTobbleTileEffect(int index, int attackDirection, float rotation, Vector2 size);
    void DisplayChamsTobbleTileEffect(Vector3 lhs, Vector3 rhs, float delay);
    void DisplayChamsTobbleRemovalEffect(Vector3 position, float rotation);

    // The rainbow's links.
    void PrepareRainbowLinkEffect(int source);
    void DisplayRainbowLinkEffect(float delay, int source, int destination);
    void ClearRainbowAnimation(int source);

    // Obstacles. Nothing happens on a stage without them.
    void DisplayWoodExplosion(int index, int oldType, int newType);
    void DisplayJellyAttackEffect(int source, int destination);
    void StopJellyEffect(int index);
    void DisplayJellyExplosion(int index, int type);
    void DisplayJellyShakeEffect(int index, int type);
    bool HasActiveJellyEffectAt(int index) const;
    bool WaitRequiredForStable() const;
    void DisplayCheeseBallMachineGetAttacked(Transform& parent);
    void DisplayCheeseBallMachineExplosion(Transform& parent, int type);
    void DisplayCheeseBallExplosionParticle(int index);

    // The striped blocks of an event.
    Ref<BlockParticleAdvanced> DisplaySpecialEventBlockIdle(Block& block, int type);
    void PushSpecialEventBlockIdle(Ref<BlockParticleAdvanced> particle);
    void DisplaySpecialEventBlockExplosion(int index, int type);

    void Describe(Fields& field) override;

protected:
    void Awake() override;

private:
    static constexpr float BEFORE_BLOCKS = -100;  // depth, still behind what lies over the blocks

    void PreloadObstacles();
    void PreloadEvents();
    Ref<EffectAnimation> PlayAt(int index, EInGameEffect effect, const char* state, int degrees = 0);
    static void LeanAway(int index, int from);

    Routine Co_DisplayRainLink(float delay, int source, int destination);

    Ref<Transform> _container;  // of most effects
    Ref<EffectAnimation> _cursorEffect;

    // Made when a stage needs them.
    Owned<WoodEffector> _woodEffector;
    Owned<ButterflyEffector> _butterflyEffector;
    std::unique_ptr<JellyEffector> _jellyEffector;
    std::unique_ptr<CheeseBallEffector> _cheeseBallEffector;
    Owned<SpecialEventBlockEffector> _specialEventBlockEffector;
    StagePool<RCSenderBeamEffect> _rcSenderBeams{
        "Prefabs/Effects/InGame/MissionObjects/RemoteCtrlObject/RCSenderBeamEffect"};
};
