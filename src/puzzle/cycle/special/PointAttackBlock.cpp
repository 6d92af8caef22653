#include "puzzle/cycle/special/PointAttackBlock.h"

#include "data/PermanentEventExtension.h"
#include "data/statics/Setting.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Random.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/BlockAnimator.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/BlockPainter.h"
#include "puzzle/blocks/EBlockAnimationType.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/obstacles/cross/CrossBlockManager.h"
#include "stage/events/InGameEventManager.h"

COMPONENT(PointAttackBlock);

void PointAttackBlock::Describe(Fields& field) {
    SpecialBlock::Describe(field);
    FIELDS(field, _root);
}

void PointAttackBlock::InitData(int index, int type) {
    SpecialBlock::InitData(index, type);
    _eventType = InGameEventManager::it().GetRunningEventGaugeBlockEventId();
    if (_eventType == PermanentEventExtension::SPRING_EVENT)
        BlockPainter::DrawSpriteByName(GetMainRenderer(), "event_flowerpot");
    if (!_root) return;
    const Vector3 place = _root->LocalPosition();
    _root->SetLocalPosition({place.x, _eventType == PermanentEventExtension::CHRISTMAS_EVENT ? -8.f : 0.f, place.z});
}

const std::string& PointAttackBlock::GetLabel(int animationType) const {
    static const BlockStateNames CHRISTMAS("FX_christmas_block_"), SPRING("FX_spring_block_");
    static const std::string NONE;
    const InGameEventManager& events = InGameEventManager::it();
    return events.IsChristmasEventRunning() ? CHRISTMAS[animationType]
           : events.IsSpringEventRunning()  ? SPRING[animationType]
                                            : NONE;
}

void PointAttackBlock::Remove(const RemovalRecord&) {
    if (!_isExplosing) StartRoutine(Co_Remove());
}

// At Christmas the attackers burst out of it; in spring they hatch a little later.
Routine PointAttackBlock::Co_Remove() {
    static constexpr float SECONDS_TO_POOL = 1.7f;
    const bool isChristmas = _eventType == PermanentEventExtension::CHRISTMAS_EVENT;
    transform->SetParent(LayerManager::it().EffectLayer()->transform, Transform::EKeep::LOCAL);
    _isExplosing = true;
    if (isChristmas) CreateChildAttackers();
    if (_animator) _animator->Animate(isChristmas ? "FX_christmas_block_explode1" : "FX_spring_block_explode1");
    SlideOnThisAndPushBack(GameConfig::DELAY_SLIDING_BLOCK, SECONDS_TO_POOL);
    if (isChristmas) co_return;
    CrossBlockManager::it().AddThrower(*this);
    co_await Seconds(0.5);
    CreateChildAttackers();
    CrossBlockManager::it().ForgetThrower(*this);
}

void PointAttackBlock::Clear() {
    SpecialBlock::Clear();
    CrossBlockManager::it().ForgetThrower(*this);
}

// The cells that the special block of a feast strikes
static constexpr Setting INGAME_POINT_ATTACKER_CHILDREN_COUNT{"ingame_point_attacker_children_count", 3};

void PointAttackBlock::CreateChildAttackers() {
    static constexpr int FARTHEST = 30;  // board units from its centre
    const bool isChristmas = _eventType == PermanentEventExtension::CHRISTMAS_EVENT;
    const int count = INGAME_POINT_ATTACKER_CHILDREN_COUNT();
    for (int i = 0; i < count; ++i) {
        const Ref<Block> child =
            InGameObjectPoolManager::it().GetBlockAt(Index(), EBlockType::SPECIAL_POINT_ATTACKER_CHILD);
        if (!child) return;
        if (!isChristmas) BlockPainter::DrawSpriteByName(child->GetMainRenderer(), "event_blossom");
        Transform& place = *child->transform;
        place.SetParent(LayerManager::it().BlockLayer()->transform, Transform::EKeep::LOCAL);
        const float x = float(Random::Int(-FARTHEST, FARTHEST)), y = float(Random::Int(-FARTHEST, FARTHEST));
        place.SetLocalPosition(place.LocalPosition() + Vector3(x, y, 0));
        place.SetLocalScale(isChristmas ? 1 : 0);
        if (!isChristmas) Tween::Scale(place, {1, 1, 1}, 0.8);
        CrossBlockManager::it().Add(child);
    }
}
