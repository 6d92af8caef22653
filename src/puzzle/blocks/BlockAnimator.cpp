/*
 * Starts animator states on a block's picture so that each begins with the same parts shown. The
 * first Reset notes which parts are active, and each Reset puts that back before Animate rebinds
 * and plays. The landing bounce runs as a routine that first switches the animator off, and the
 * next Animate turns it on again.
 */
#include "puzzle/blocks/BlockAnimator.h"

#include "core/SortingLayerName.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/blocks/Block.h"
#include "puzzle/blocks/BlockPainter.h"
#include "puzzle/blocks/LandingBounce.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/cycle/BlockSlider.h"

COMPONENT(BlockAnimator);

void BlockAnimator::Describe(Fields& field) { FIELDS(field, _animator, _renderer, _baseTransform, block); }

void BlockAnimator::Animate(std::string_view state) {
    if (!_animator) return;
    Reset();
    _animator->SetEnabled(true);
    _animator->Rebind();
    _animator->Play(state);
}

void BlockAnimator::BlockAniInitalizer::Reset() const {
    if (targetTransform) targetTransform->gameObject->SetActive(enable);
}

void BlockAnimator::Reset() {
    if (!_init) RecordInitialLook();
    for (const BlockAniInitalizer& part : _initializerList) part.Reset();
}

void BlockAnimator::RecordInitialLook() {
    // Set even without an animator, so that the look is taken just once. A later record would hold
    // whatever some state had left behind.
    _init = true;
    if (!_animator) return;
    GameObject& root = *_animator->gameObject;
    _initializerList.push_back({root.transform, root.IsActiveSelf()});
    // While a parent hides the root, the record holds the root alone.
    if (root.IsActive()) RecordShownParts(*root.transform);
}

// What is hidden stays as the last state left it.
void BlockAnimator::RecordShownParts(const Transform& parent) {
    for (int i = 0; i < parent.ChildCount(); ++i) {
        Transform& part = *parent.Child(i);
        if (!part.gameObject->IsActiveSelf()) continue;
        _initializerList.push_back({&part, true});
        RecordShownParts(part);
    }
}

void BlockAnimator::StopAnimation() {
    if (_animator) _animator->Stop();
}

void BlockAnimator::DisableAnimator() {
    if (!_animator) return;
    _animator->Stop();
    _animator->SetEnabled(false);
}

void BlockAnimator::SetRenderer(int blockType) { BlockPainter::SetRenderer(_renderer, blockType); }

// The recorded look stays, so a block that is used again still starts from its first one.
void BlockAnimator::Clear() {
    if (_animator) _animator->Rebind();
    if (_renderer) {
        _renderer->color = {};
        _renderer->SetSortingLayer(SortingLayerName::DEFAULT);
        _renderer->gameObject->SetActive(true);
    }
    block = nullptr;
}

void BlockAnimator::CutionAnimation() {
    if (GameConfig::BLOCK_CUTSION_TIME > 0 && _baseTransform) StartRoutine(Co_Cution());
}

Routine BlockAnimator::Co_Cution() {
    // Static, since the routine is given its address and goes on over several frames.
    static const LandingBounce bounce({GameConfig::BLOCK_CUTION_HEIGHT_1, GameConfig::BLOCK_CUTION_HEIGHT_2,
                                       GameConfig::BLOCK_CUTION_HEIGHT_3, GameConfig::BLOCK_CUTION_HEIGHT_4});
    DisableAnimator();
    // The bounce follows the last slide. Without a block or a slider it counts as a fall to the
    // bottom.
    const BlockSlider* slider = block ? block->BlockSlider() : nullptr;
    co_await LandingBounce::Co_Play(&bounce, _baseTransform,
                                    slider ? slider->MovingDirection() : int(EDirection::BOTTOM));
}
