/*
 * Plays the skeleton animations of a jelly, with labels built from its level and the direction of
 * its spread. The two halves of a spread start hidden and move into their cell two frames later,
 * while DisplayAnimation plays wherever the object stands.
 */
#include "puzzle/obstacles/jelly/JellyAttackEffect.h"

#include <utility>

#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "puzzle/blocks/BlockFactory.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/EDirection.h"

COMPONENT(JellyAttackEffect);

void JellyAttackEffect::Describe(Fields& field) { FIELDS(field, _skeleton); }

void JellyAttackEffect::DisplayCreatingAnimation(int source, int destination, int type, Callback onComplete) {
    // A level 2 jelly that spreads upwards plays center2_top in its own cell, and the other half
    // plays move_top in the cell above.
    const std::string label =
        Text::Format("center{0}_{1}", EBlockTypeUtil::GetLayerCount(type), GetDirectionValue(source, destination));
    StartRoutine(Co_DisplayAfterFewFrame(source, label, std::move(onComplete)));
}

void JellyAttackEffect::DisplayMoveAnimation(int source, int destination, Callback onComplete) {
    const std::string label = "move_" + GetDirectionValue(source, destination);
    StartRoutine(Co_DisplayAfterFewFrame(destination, label, std::move(onComplete)));
}

std::string JellyAttackEffect::GetDirectionValue(int source, int destination) {
    switch (EDirectionUtil::GetDirectionAToB(source, destination)) {
        case EDirection::TOP: return "top";
        case EDirection::RIGHT: return "right";
        case EDirection::BOTTOM: return "down";
        case EDirection::LEFT: return "left";
        default: return "";
    }
}

Routine JellyAttackEffect::Co_DisplayAfterFewFrame(int index, std::string label, Callback onComplete) {
    // The creating half keeps the source here and the moving half the destination. It is set
    // before the wait, so Index() is right while the effect is still hidden.
    _index = index;
    transform->SetPosition(BlockFactory::HIDE_POS);
    DisplayAnimation(label, std::move(onComplete));
    co_await NextFrame();
    co_await NextFrame();
    transform->SetLocalPosition(Coordinate::ToBlockPosition(index, true));
}

void JellyAttackEffect::DisplayAnimation(const std::string& label, Callback onComplete) {
    // The callback is called without a check, so an empty one must not be passed.
    _skeleton->Play(label, false, [onComplete = std::move(onComplete)](const std::string&) { onComplete(); });
}

void JellyAttackEffect::Clear() {
    // A spread may still be waiting out its two frames; its routine would otherwise put the
    // cleared effect back on the board.
    StopAllRoutines();
    _skeleton->Clear();
}
