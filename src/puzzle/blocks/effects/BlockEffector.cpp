/*
 * Starts the visual effects of the board, and some of its sounds, for bursts, swipes, leaning
 * neighbours, beams, obstacles and events. Preload has to run first in a stage: it fills the
 * EffectPool and builds the effectors that the stage calls for. The Display methods then play a
 * pooled effect, mostly inside _container, or pass the call on to an effector. An effector may be
 * null when the stage has no use for it, and calls meant for it then do nothing. Clear ends the
 * stage by clearing the effectors, forgetting the cursor and stopping waiting routines.
 */
#include "puzzle/blocks/effects/BlockEffector.h"

#include <algorithm>

#include "core/routines/DelayedCall.h"
#include "data/PermanentEventExtension.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/InGameManagerHandler.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/Block.h"
#include "puzzle/blocks/BlockFactory.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/BlockRules.h"
#include "puzzle/blocks/EBlockAnimationType.h"
#include "puzzle/blocks/StandInFigure.h"
#include "puzzle/blocks/effects/BlockParticleAdvanced.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/blocks/effects/EffectPool.h"
#include "puzzle/blocks/effects/SpecialEventBlockEffector.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/board/EnvironmentLayer.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockBoardManager.h"
#include "puzzle/cycle/BlockRemovalManager.h"
#include "puzzle/cycle/special/ButterflyEffector.h"
#include "puzzle/goals/MissionManager.h"
#include "puzzle/obstacles/cheese/CheeseBallEffector.h"
#include "puzzle/obstacles/jelly/JellyEffector.h"
#include "puzzle/obstacles/remotecontrol/RCReceiverBlock.h"
#include "puzzle/obstacles/remotecontrol/RCSenderBeamEffect.h"
#include "puzzle/obstacles/wood/WoodEffector.h"
#include "puzzle/stage/StageDataManager.h"
#include "sound/SoundManager.h"
#include "stage/events/InGameEventManager.h"
#include "stage/items/InGameItemManager.h"

COMPONENT(BlockEffector);

static constexpr float GROWTH_PER_MATCH = 0.08f;
static constexpr int GROWING_MATCHES = 5;

BlockEffector::BlockEffector() = default;
// Destroying a unique_ptr needs the complete type of what it owns, and the includes above provide
// those types here.
BlockEffector::~BlockEffector() = default;

void BlockEffector::Describe(Fields& field) { FIELDS(field, _container); }

// Crumbs fly over the neighbouring blocks.
void BlockEffector::Awake() {
    // A container that was bound through Describe is kept; only a missing one is created.
    if (_container) return;
    _container = GameObject::Create("container", transform)->transform;
    _container->SetLocalPosition({0, 0, BEFORE_BLOCKS});
}

// The start and the end of a stage

void BlockEffector::Preload() {
    EffectPool& pool = EffectPool::it();
    pool.Preload(EInGameEffect::BLOCK_CURSOR, 1);
    pool.Preload(EInGameEffect::BLOCK_EXPLOSION, 20);
    pool.Preload(EInGameEffect::BLOCK_EXPLOSION_WIDE, 20);
    pool.Preload(EInGameEffect::BLOCK_EXPLOSION_SPECIAL_CROSS, 6);
    pool.Preload(EInGameEffect::BLOCK_EXPLOSION_SPECIAL_LT, 6);
    pool.Preload(EInGameEffect::BLOCK_EXPLOSION_SPECIAL_RAINBOW, 2);
    pool.Preload(EInGameEffect::BLOCK_SWIPE, 2);
    pool.Preload(EInGameEffect::BLOCK_SETTLE, 4);
    pool.Preload(EInGameEffect::CAN_BLOCK_CAST, 4);
    pool.Preload(EInGameEffect::CAN_BLOCK_EXPLOSION, 4);
    pool.Preload(EInGameEffect::CLEANER_SHOOTING_TRAIL, 2, false);
    PreloadObstacles();
    PreloadEvents();
    // This effector is made anew with each Preload, while those for jelly, cheese balls and the
    // special event are reused if they still exist. It is given _container, so Awake has to have
    // run.
    _butterflyEffector = MakeOwned<ButterflyEffector>();
    _butterflyEffector->Init(_container);
}

void BlockEffector::PreloadObstacles() {
    const StageData& stage = StageDataManager::it().stageData;
    // EMPTY_BLOCK itself is excluded. A count of 0 means that the type has nothing to prepare, and
    // the stage is then not searched for it.
    for (int type = EBlockType::BLOCK_TYPE_START; type < EBlockType::EMPTY_BLOCK; ++type)
        if (const auto [effect, count] = EBlockTypeUtil::GetPreparedEffect(type); count && stage.HasBlockByType(type))
            EffectPool::it().Preload(effect, count);
    // Dropping the old effector first leaves null in a stage without wood, which
    // DisplayWoodExplosion relies on. Wood counts as present if a mission asks for it, the initial
    // board holds it or the stage data contains one of its levels.
    _woodEffector.reset();
    if (MissionManager::it().IsMissionItem(EBlockType::WOOD_LV_1) || BlockBoardManager::it().HasWoodBlockOnInitial() ||
        stage.HasBlockBetween(EBlockType::WOOD_LV_1, EBlockType::WOOD_LV_5)) {
        InGameObjectPoolManager::it().InitWoodEffects();
        _woodEffector = MakeOwned<WoodEffector>();
        _woodEffector->Init(*_container);
    }
    if (stage.HasRemoteCtrl()) {
        _rcSenderBeams.Init(*transform);
        // One beam is prepared for each receiver of the stage.
        _rcSenderBeams.Preload(size_t(stage.GetRCReceiverCount()));
    }
    if (stage.HasJellyBlock()) {
        // An effector left from the stage before is reused, but Init runs each time.
        if (!_jellyEffector) _jellyEffector = std::make_unique<JellyEffector>();
        _jellyEffector->Init(*transform);
    }
    if (stage.HasCheeseBall()) {
        if (!_cheeseBallEffector) _cheeseBallEffector = std::make_unique<CheeseBallEffector>();
        _cheeseBallEffector->Init();
    }
}

void BlockEffector::PreloadEvents() {
    const InGameEventManager& events = InGameEventManager::it();
    if (events.IsRunningEvent(PermanentEventExtension::TACO_RACING)) {
        if (!_specialEventBlockEffector) _specialEventBlockEffector = MakeOwned<SpecialEventBlockEffector>();
        _specialEventBlockEffector->Init(*transform);
    }

    // There is one id for the running gauge event, so at most one of the three sets below is
    // loaded. The race above is checked separately and can run beside it.
    const int gaugeEvent = events.GetRunningEventGaugeBlockEventId();
    EffectPool& pool = EffectPool::it();
    if (gaugeEvent == PermanentEventExtension::HALLOWEEN) {
        pool.Preload(EInGameEffect::HALLOWEEN_DOUBLE_BOMB_EXPLOSION_LV_1, 5);
        pool.Preload(EInGameEffect::HALLOWEEN_DOUBLE_BOMB_EXPLOSION_LV_2, 5);
    }
    if (gaugeEvent == PermanentEventExtension::CHRISTMAS_EVENT)
        pool.Preload(EInGameEffect::CHRISTMAS_BLOCK_EXPLOSION, 5);
    if (gaugeEvent == PermanentEventExtension::SPRING_EVENT) pool.Preload(EInGameEffect::SPRING_BLOCK_EXPLOSION, 5);
}

// Effectors of obstacles stay for the next stage, unless its objects go.
void BlockEffector::Clear() {
    const bool forgets = InGameManagerHandler::it().DestroyRequired();
    // Wood and butterfly effectors are cleared but not dropped here; the next Preload discards or
    // replaces them.
    if (_woodEffector) _woodEffector->Clear();
    if (_butterflyEffector) _butterflyEffector->Clear();
    _rcSenderBeams.Clear();
    const auto clear = [forgets](auto& effector) {
        // Clear runs before the reset, so an effector can tidy up its effects before it is
        // destroyed.
        if (effector) effector->Clear();
        if (forgets) effector.reset();
    };
    clear(_jellyEffector);
    clear(_cheeseBallEffector);
    clear(_specialEventBlockEffector);
    _cursorEffect = nullptr;  // the pool takes it back
    // This also ends rainbow links that are still waiting for their delay.
    StopAllRoutines();
}

// The touched cell

void BlockEffector::DisplayCursorEffect(int index) {
    const Vector2 position = Coordinate::ToBlockPosition(index);
    // One cursor serves the whole stage: later touches move it instead of playing another.
    if (_cursorEffect) {
        _cursorEffect->transform->SetLocalPosition(position);
    } else {
        _cursorEffect =
            EffectPool::it().Play(EInGameEffect::BLOCK_CURSOR, EffectAnimation::ENDLESS,
                                  *LayerManager::it().BlockLayer()->transform, position, "FX1_blockcursor1");
        // The pool may give nothing; the next touch then tries again.
        if (!_cursorEffect) return;
    }
    // HideCursorEffect only deactivates the cursor, so it has to be switched on again here.
    _cursorEffect->gameObject->SetActive(true);
}

void BlockEffector::HideCursorEffect() {
    if (_cursorEffect) _cursorEffect->gameObject->SetActive(false);
}

// Removed and swapped blocks

Ref<EffectAnimation> BlockEffector::PlayAt(int index, EInGameEffect effect, const char* state, int degrees) {
    // The position is local to _container. The result can be null, so callers that change the
    // effect afterwards test it first.
    return EffectPool::it().Play(effect, *_container, Coordinate::ToBlockPosition(index), state, degrees);
}

// Each match of a chain bursts a little larger than the one before.
void BlockEffector::DisplayBlockRemovalEffect(int index, int type, int direction) {
    if (!EBlockTypeUtil::IsNormalBlock(type)) return;
    // A negative direction means none and gives the plain burst. Otherwise the wide one is turned
    // half a circle from the direction, so 90 degrees become 270.
    const auto effect = direction < 0 ? PlayAt(index, EInGameEffect::BLOCK_EXPLOSION, "FX1_block1_explode1")
                                      : PlayAt(index, EInGameEffect::BLOCK_EXPLOSION_WIDE, "FX1_block1_explode2_1",
                                               int(EDirectionUtil::DirectionToDegree(direction)) + 180);
    if (!effect) return;
    effect->SetTextureSheet(type);
    // Counts of 0 and 1 both give the normal size. The second match gives 1.08, and from the sixth
    // on the size stays at 1.4, as GROWING_MATCHES caps the growth.
    const int matchesBefore = std::max(0, BlockRemovalManager::it().MatchComboCount() - 1);
    effect->transform->SetLocalScale(1 + GROWTH_PER_MATCH * float(std::min(matchesBefore, GROWING_MATCHES)));
}

void BlockEffector::DisplaySpecialBlockRemovalEffect(int index, int type) {
    // The shake is asked for before the switch, so types without a case below pass through it too.
    // The four line types add only a sound here, while the others also play an explosion.
    if (const auto& environment = LayerManager::it().EnvironmentLayer()) environment->Shake(type);
    SoundManager& sounds = SoundManager::Instance();
    switch (type) {
        case EBlockType::SPECIAL_MATCH_4_V:
        case EBlockType::SPECIAL_MATCH_4_H:
        case EBlockType::SPECIAL_TACO_V:
        case EBlockType::SPECIAL_TACO_H: sounds.PlaySFX("SpecialBlock4_Remove"); break;
        case EBlockType::SPECIAL_MATCH_LT:
            sounds.PlaySFX("SpecialBlock5_Remove");
            PlayAt(index, EInGameEffect::BLOCK_EXPLOSION_SPECIAL_LT, "FX1_blockbomb1_explode1");
            break;
        case EBlockType::SPECIAL_RAINBOW:
            sounds.PlaySFX("SpecialBlock6_Remove");
            PlayAt(index, EInGameEffect::BLOCK_EXPLOSION_SPECIAL_RAINBOW, "FX1_blockrainbow1_explode1");
            break;
        case EBlockType::SPECIAL_CLEANER: {
            // The item decides both the sound and the state, so it is read once to keep the two in
            // agreement.
            const bool isRed = InGameItemManager::it().RedCleanerActive();
            sounds.PlaySFX(isRed ? "FuriousVacuum_Remove" : "RobotVacuum_Remove");
            PlayAt(index, EInGameEffect::BLOCK_EXPLOSION_SPECIAL_CLEANER,
                   isRed ? "FX1_Scavenser_1_Explode1" : "FX1_Scavenser_0_Explode1");
            break;
        }
    }
}

void BlockEffector::DisplayBlockSwipeEffect(int source, int destination) {
    SoundManager::Instance().PlaySFX("Block_Switch");
    // The cells have to be neighbours, since only a difference of 1 counts as horizontal. From
    // cell 12, a swap with 13 gives 0 degrees and with 11 gives 180; in a column, the higher index
    // gives 270 and the lower 90.
    const bool isHorizontal = std::abs(source - destination) == 1, isBackwards = destination < source;
    PlayAt(source, EInGameEffect::BLOCK_SWIPE, "FX1_blockswipe1",
           isHorizontal ? (isBackwards ? 180 : 0) : (isBackwards ? 90 : 270));
}

void BlockEffector::DisplayBlockSettleEffect(Vector3 position) {
    EffectPool::it().Play(EInGameEffect::BLOCK_SETTLE, *_container, position, "FX1_blocksettle1");
}

void BlockEffector::DisplayCandyExplosion(int index) {
    PlayAt(index, EInGameEffect::CANDY_BLOCK_EXPLOSION, "FX1_Candy_0_castfx1");
}

void BlockEffector::DisplayDistortionEffect(Vector3 position) {
    // This effect bypasses the EffectPool: each call instantiates a new object, and the completion
    // callback destroys it. If the callback did not come, the object would stay in the container.
    const auto distortion = StandInFigure::LoadOrMake("Prefabs/Effects/InGame/Blocks/FX1_blockexplode1/FX1_distorsion",
                                                      "BlockParticleAdvanced")
                                ->Instantiate<BlockParticleAdvanced>(_container.Get());
    distortion->transform->SetLocalPosition(position);
    distortion->Play([distortion] { GameObject::Destroy(distortion->gameObject); });
}

// The neighbours lean away

void BlockEffector::LeanAway(int index, int from) {
    const Ref<Block> block = LayerManager::it().BlockLayer()->GetBlockAt(index);
    if (block && EBlockTypeUtil::IsTensionable(block->Type()))
        block->Animate(EDirectionUtil::GetDirectionAToB(from, index));
}

void BlockEffector::DisplayTensionAround(int index) {
    for (int neighbour : IndexUtil::GetAdjacentIndice(index)) LeanAway(neighbour, index);
}

void BlockEffector::DisplayTensionAround(const std::vector<int>& indice) {
    const auto isHit = [&](int cell) { return std::find(indice.begin(), indice.end(), cell) != indice.end(); };
    // The ring holds the neighbours of the hit cells, without the hit cells themselves. A cell
    // that touches two of them is entered once, so it is animated once and not restarted.
    std::vector<int> ring;
    for (int index : indice)
        for (int neighbour : IndexUtil::GetAdjacentIndice(index))
            if (!isHit(neighbour) && std::find(ring.begin(), ring.end(), neighbour) == ring.end())
                ring.push_back(neighbour);

    for (int cell : ring) {
        auto anchors =
            IndexUtil::GetDiagonalCross4Indice(cell, IndexUtil::GetCross4Indice(cell));  // straight ones first
        // The first hit cell in the list decides the lean, so one straight beside the cell wins
        // over one at its corner. A cell with no hit among these anchors stays still.
        const auto anchor = std::find_if(anchors.begin(), anchors.end(), isHit);
        if (anchor != anchors.end()) LeanAway(cell, *anchor);
    }
}

// Remote controls

void BlockEffector::DisplayRCReceiverEffect(int index, int direction4) {
    const int direction = EDirection4Util::ConvertEDirection4ToEDirection(direction4);
    // BOTTOM gets its angle directly; other values go through the conversion to EDirection.
    const int degrees = direction4 == EDirection4::BOTTOM ? -90 : int(EDirectionUtil::DirectionToDegree(direction));
    const auto effect = PlayAt(index, EInGameEffect::RC_RECEIVER_EXPLOSION, "FX1_sharkstripe1_explode1", degrees);
    if (!effect) return;
    // Only the depth is replaced, in world space, so that the container's own depth has no
    // influence on the order against the receiver.
    const Vector2 position = effect->transform->Position();
    effect->transform->SetPosition({position, RCReceiverBlock::LEVEL_3_EXPLODE_POS_Z + 1});  // before the receiver
}

void BlockEffector::DisplayRCSenderBeamEffect(int source, int destination) {
    const Ref<RCSenderBeamEffect> beam = _rcSenderBeams.GetObject();
    if (!beam) return;
    // The beam is borrowed from _rcSenderBeams, and the callback returns it for the next shot.
    // WhileThere ties that callback to this effector, which owns the pool.
    beam->Activate(source, destination, WhileThere(*this, [this, beam] { _rcSenderBeams.Push(beam); }));
}

// The champion smashes cells: sparks run along the lines of the grid, one line after another

void BlockEffector::DisplayChamsTobbleTileEffect(int index, int attackDirection, float /*rotation*/, Vector2 size) {
    constexpr float WIDTH = GameConfig::BLOCK_WIDTH, HEIGHT = GameConfig::BLOCK_HEIGHT, DELAY_PER_LINE = 0.05f;
    const Vector2 centre = Coordinate::ToBlockPosition(index);
    const Vector2 topLeft = centre + Vector2(-WIDTH / 2, HEIGHT / 2);
    // The longer side of size tells the axis of the attack; equal sides take the second branch.
    // Here size.y counts the cells along the way and size.x those across it.
    if (size.x < size.y) {
        const float step = attackDirection == EDirection::RIGHT ? WIDTH : -WIDTH;
        // A way of n cells has n + 1 edges. With a size of 1 by 3, four upright lines one cell
        // high start after 0, 0.05, 0.1 and 0.15 seconds.
        for (int line = 0; float(line) < size.y + 1; ++line) {
            const float x = centre.x - step / 2 + float(line) * step;
            DisplayChamsTobbleTileEffect({x, topLeft.y}, {x, topLeft.y - size.x * HEIGHT},
                                         float(line) * DELAY_PER_LINE);
        }
    } else {
        // The same with the axes exchanged: for BOTTOM the lines start at the upper edge of the
        // first cell and go down, otherwise at the lower edge and go up. Here size.x is the length
        // and size.y the width.
        const float step = attackDirection == EDirection::BOTTOM ? -HEIGHT : HEIGHT;
        for (int line = 0; float(line) < size.x + 1; ++line) {
            const float y = centre.y - step / 2 + float(line) * step;
            DisplayChamsTobbleTileEffect({topLeft.x, y}, {topLeft.x + size.y * WIDTH, y}, float(line) * DELAY_PER_LINE);
        }
    }
}

void BlockEffector::DisplayChamsTobbleTileEffect(Vector3 lhs, Vector3 rhs, float delay) {
    // The call is held by DelayedCall, so StopAllRoutines in Clear does not cancel it. It
    // therefore captures the container instead of this, and checks that the container still exists
    // when the delay is over.
    DelayedCall::Instance().Call(delay, [container = _container, lhs, rhs] {
        if (!container) return;
        // Each line gets a spark at both of its ends.
        for (const Vector3& end : {lhs, rhs})
            EffectPool::it().Play(EInGameEffect::CHAMS_TOBBLE_BOARD_EDGE_EFFECT, *container, end,
                                  "tobble_champion_board");
    });
}

void BlockEffector::DisplayChamsTobbleRemovalEffect(Vector3 position, float rotation) {
    // This one plays in the effect layer instead of _container, so the position has to be local to
    // that layer. The rotation loses its fraction: 45.9 becomes 45.
    EffectPool::it().Play(EInGameEffect::CHAMS_TOBBLE_SLIDING_EFFECT, *LayerManager::it().EffectLayer()->transform,
                          position, "FX1_tobble_champion", int(rotation));
}

// The rainbow's links

void BlockEffector::PrepareRainbowLinkEffect(int source) {
    if (_butterflyEffector) _butterflyEffector->PrepareRainbowLinkEffect(source);
}

void BlockEffector::DisplayRainbowLinkEffect(float delay, int source, int destination) {
    StartRoutine(Co_DisplayRainLink(delay, source, destination));
}

Routine BlockEffector::Co_DisplayRainLink(float delay, int source, int destination) {
    co_await Seconds(delay);
    // The effector is looked up after the wait, not before, so the link goes to the one that is
    // current by then.
    if (_butterflyEffector) _butterflyEffector->DisplayRainbowLinkEffect(source, destination);
}

void BlockEffector::ClearRainbowAnimation(int source) {
    if (_butterflyEffector) _butterflyEffector->ClearRainbowAnimation(source);
}

// Obstacles

void BlockEffector::DisplayWoodExplosion(int index, int oldType, int newType) {
    // Null here means that Preload found no wood for this stage.
    if (_woodEffector) _woodEffector->Display(index, oldType, newType);
}

void BlockEffector::DisplayJellyAttackEffect(int source, int destination) {
    // The jelly effector appears with the first stage that has jelly and can outlast it, so a null
    // test tells nothing about the present stage.
    if (_jellyEffector) _jellyEffector->DisplayEffects(source, destination);
}

void BlockEffector::StopJellyEffect(int index) {
    if (_jellyEffector) _jellyEffector->StopEffect(index);
}

void BlockEffector::DisplayJellyExplosion(int index, int type) {
    if (_jellyEffector) _jellyEffector->DisplayExplosionEffect(index, type);
}

void BlockEffector::DisplayJellyShakeEffect(int index, int type) {
    if (_jellyEffector) _jellyEffector->DisplayShakeEffect(index, type);
}

// Without a jelly effector the answer is no, so callers need not ask whether the stage has jelly.
bool BlockEffector::HasActiveJellyEffectAt(int index) const {
    return _jellyEffector && _jellyEffector->HasActiveEffectAt(index);
}
// Of the effects started here, only those of the jelly can hold up the board.
bool BlockEffector::WaitRequiredForStable() const { return _jellyEffector && _jellyEffector->HasDisplayingEffects(); }

void BlockEffector::DisplayCheeseBallMachineGetAttacked(Transform& parent) {
    // The effect is attached to the given machine, not placed by a cell index.
    if (_cheeseBallEffector) _cheeseBallEffector->DisplayGetAttackedEffect(parent);
}

void BlockEffector::DisplayCheeseBallMachineExplosion(Transform& parent, int type) {
    if (_cheeseBallEffector) _cheeseBallEffector->DisplayExplosionEffect(parent, type);
}

void BlockEffector::DisplayCheeseBallExplosionParticle(int index) {
    if (_cheeseBallEffector) _cheeseBallEffector->DisplayParticle(index);
}

// The striped blocks of an event

Ref<BlockParticleAdvanced> BlockEffector::DisplaySpecialEventBlockIdle(Block& block, int type) {
    // Returns null when the event's effector was not built. A particle received here goes back
    // through PushSpecialEventBlockIdle when the block no longer needs it.
    return _specialEventBlockEffector ? _specialEventBlockEffector->DisplayIdleAt(block, type) : nullptr;
}

void BlockEffector::PushSpecialEventBlockIdle(Ref<BlockParticleAdvanced> particle) {
    if (_specialEventBlockEffector) _specialEventBlockEffector->PushIdleEffect(particle);
}

void BlockEffector::DisplaySpecialEventBlockExplosion(int index, int type) {
    if (_specialEventBlockEffector) _specialEventBlockEffector->DisplayExplosionAt(index, type);
}
