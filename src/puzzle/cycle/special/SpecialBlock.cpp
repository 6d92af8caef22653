#include "puzzle/cycle/special/SpecialBlock.h"

#include <utility>

#include "engine/Log.h"
#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/BlockAnimator.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/BlockPainter.h"
#include "puzzle/blocks/EBlockAnimationType.h"
#include "puzzle/blocks/effects/BlockEffector.h"
#include "puzzle/blocks/effects/BlockParticleAdvanced.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockRemovalManager.h"
#include "sound/SoundManager.h"
#include "stage/items/InGameItemManager.h"
#include "stage/records/InGameDataManager.h"

COMPONENT(SpecialBlock);

static BlockEffector& Effector() { return *LayerManager::it().BlockLayer()->Effector(); }

void SpecialBlock::Init(int index, int type) { InitData(index, type); }
void SpecialBlock::ReInit(int index, int type) { InitData(index, type); }

void SpecialBlock::InitData(int index, int type) {
    Block::InitData(index, type);
    if (_animator) _animator->SetRenderer(type);
    if (type == EBlockType::SPECIAL_CLEANER && InGameItemManager::it().RedCleanerActive())
        BlockPainter::DrawSpriteByName(GetMainRenderer(), "cleaner_red");
    Animate(EBlockAnimationType::IDLE);
    if (EBlockTypeUtil::IsSpecialEventBlock(type))
        _specialEventBlockParticle = Effector().DisplaySpecialEventBlockIdle(*this, type);
}

void SpecialBlock::Clear() {
    Block::Clear();
    if (_animator) _animator->Clear();
    if (const auto particle = std::exchange(_specialEventBlockParticle, nullptr))
        Effector().PushSpecialEventBlockIdle(particle);
    _isExplosing = false;
}

// Its end

void SpecialBlock::Remove(const RemovalRecord& source) {
    if (_isExplosing) return;
    const int animation = BlockRemovalManager::it().GetRemovalAnimationType(source, Index());
    ReadyForRemoval();
    SlideOnThisAndPushBack(GameConfig::DELAY_SLIDING_BLOCK, GetExplosionAnimationTime());
    Animate(animation);
}

void SpecialBlock::DisplayOnlyRemovalAnimation() {
    if (_isExplosing) return;
    InGameDataManager::it().AddRemovedBlockType(Type());
    ReadyForRemoval();
    InGameObjectPoolManager::it().PushBlock(this, GetExplosionAnimationTime());
    Animate(EBlockAnimationType::EXPLODE_LV_1);
}

// Its explosion is seen above the board.
void SpecialBlock::ReadyForRemoval() {
    if (EBlockTypeUtil::IsSpecialEventBlock(Type())) {
        Effector().PushSpecialEventBlockIdle(std::exchange(_specialEventBlockParticle, nullptr));
        Effector().DisplaySpecialEventBlockExplosion(Index(), Type());
    }
    transform->SetParent(LayerManager::it().EffectLayer()->transform, Transform::EKeep::LOCAL);
    CancelInvokes();
}

float SpecialBlock::GetExplosionAnimationTime() const {
    switch (Type()) {
        case EBlockType::SPECIAL_MATCH_4_V:
        case EBlockType::SPECIAL_MATCH_4_H:
        case EBlockType::SPECIAL_TACO_V:
        case EBlockType::SPECIAL_TACO_H: return 2;
        case EBlockType::SPECIAL_MATCH_LT: return 0.43f;
        case EBlockType::SPECIAL_RAINBOW: return 0.7f;
        case EBlockType::SPECIAL_QUILLON: return 0.4f;
        case EBlockType::SPECIAL_BURRITO: return 1.5f;
        default: return 1;
    }
}

// Its looks

void SpecialBlock::Animate(int animationType) {
    using namespace EBlockAnimationTypeUtil;
    if (!_animator || IsCreatingSpecial() || _isExplosing || animationType == EBlockAnimationType::CUTION_HORIZONTAL)
        return;
    if (IsExplosionAnimation(animationType)) {
        _isExplosing = true;
        animationType = EBlockAnimationType::EXPLOSION_DEFAULT;
    } else if (animationType == EBlockAnimationType::CREATE) {
        SetCreatingSpecial(true);
        if (EBlockTypeUtil::IsSpecialEventBlock(Type())) SoundManager::Instance().PlaySFX("Special_Taco_Create");
    }

    const bool isCution = IsCutionAnimation(animationType);
    if (Type() == EBlockType::SPECIAL_CLEANER && (isCution || IsTensionAnimation(animationType))) return;
    if (isCution && EBlockTypeUtil::IgnoreCutionAnimationInCreation(Type()) && IsAnimatingCreationAni()) return;
    _animator->Animate(GetLabel(animationType));
}

bool SpecialBlock::IsAnimatingCreationAni() const {
    const Ref<Animator>& animator = _animator->Animator();
    return animator && animator->IsPlaying() && animator->StateName() == GetLabel(EBlockAnimationType::CREATE);
}

const std::string& SpecialBlock::GetLabel(int animationType) const {
    static const BlockStateNames STRIPE_V("FX1_blockstripe2_"), STRIPE_H("FX1_blockstripe1_"), BOMB("FX1_blockbomb1_"),
        RAINBOW("FX1_blockrainbow1_"), CROSS("FX1_blockcross1_"), CLEANER("FX1_Scavenser_0_"),
        RED_CLEANER("FX1_Scavenser_1_"), ZUDAVU("FX1_itemzudavu1_"), QUILLON("FX1_Quillon_0_"),
        BURRITO("FX1_Burrito_0_");
    switch (Type()) {
        case EBlockType::SPECIAL_MATCH_4_V:
        case EBlockType::SPECIAL_TACO_V: return STRIPE_V[animationType];
        case EBlockType::SPECIAL_MATCH_4_H:
        case EBlockType::SPECIAL_TACO_H: return STRIPE_H[animationType];
        case EBlockType::SPECIAL_MATCH_LT: return BOMB[animationType];
        case EBlockType::SPECIAL_RAINBOW: return RAINBOW[animationType];
        case EBlockType::SPECIAL_CROSS:
        case EBlockType::SPECIAL_POINT_ATTACKER_CHILD: return CROSS[animationType];
        case EBlockType::SPECIAL_CLEANER:
            return (InGameItemManager::it().RedCleanerActive() ? RED_CLEANER : CLEANER)[animationType];
        case EBlockType::SPECIAL_ZUDAVU: return ZUDAVU[animationType];
        case EBlockType::SPECIAL_QUILLON: return QUILLON[animationType];
        case EBlockType::SPECIAL_BURRITO: return BURRITO[animationType];
        default: break;
    }
    static const std::string NONE;
    Log::Error("SpecialBlockAniController::Animate() - _type is wrong");
    return NONE;
}
