/*
 * Sends the figure in the gauge to a board cell and turns the block there into a cleaner. Create
 * starts Co_Create, which closes the seated figure, hands it to Co_FlyCleaner and seats another
 * from the pool, so the flight and the refilling of the seat run side by side. A figure moves from
 * the pool to the seat (_activeObject), into the air (_flyingCleaner) and back to the pool, where
 * it lies inactive and reset. The landing callback comes last, after the block has changed, and
 * may start the next creation.
 */
#include "puzzle/obstacles/cleaner/CleanerCreator.h"

#include <utility>

#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/templates/Template.h"
#include "engine/values/Fields.h"
#include "engine/values/Random.h"
#include "puzzle/blocks/BlockLanding.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/EBlockAnimationType.h"
#include "puzzle/blocks/effects/AnimationObject.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/obstacles/cleaner/CleanerEnergyManager.h"
#include "puzzle/obstacles/machines/InGamePoppingBlockController.h"
#include "sound/SoundManager.h"
#include "stage/items/InGameItemManager.h"
#include "stage/tube/EveryoneTubeManager.h"

COMPONENT(CleanerCreator);

// A negative cell leaves the board as it is, but the callback still runs. CleanerEnergyManager
// ends its creation there, so without the call its flag would stay set and no further cleaner
// would come.
static void PutCleanerAt(int cell, const std::function<void()>& onLanded) {
    BlockLayer& blocks = *LayerManager::it().BlockLayer();
    if (cell >= 0) {
        blocks.DisplayTensionAround(cell);
        blocks.ChangeBlock(cell, EBlockType::SPECIAL_CLEANER);
    }
    if (onLanded) onLanded();
}

void CleanerCreator::Describe(Fields& field) { FIELDS(field, _activeObject); }

void CleanerCreator::Init() {
    while (_pool.size() < PRELOAD_COUNT) _pool.push_back(CreateAnimationObject());
    // A tube run shows the red figure here even when RedCleanerActive is false. The one-argument
    // GetAnimationLabel, used for most later animations, asks the item manager instead.
    _activeObject->Play(GetAnimationLabel(EBlockAnimationType::IDLE, EveryoneTubeManager::it().IsPlaying()));
    _isCreating = false;
}

void CleanerCreator::Clear() {
    // StopAllRoutines ends Co_FlyCleaner before it can return its figure, so a figure in the air
    // has to go back to the pool here. The callback of that jump is not run.
    if (const Ref<AnimationObject> flying = std::exchange(_flyingCleaner, nullptr)) PushAnimationObject(*flying);
    _isCreating = false;
    StopAllRoutines();
}

// Before the stage that introduces the cleaner the gauge is hidden, and there is no jump to be seen.
void CleanerCreator::Create(int index, std::function<void()> onLanded) {
    if (gameObject->IsActive()) StartRoutine(Co_Create(index, std::move(onLanded)));
    else PutCleanerAt(index, onLanded);
}

Routine CleanerCreator::Co_Create(int index, std::function<void()> onLanded) {
    // While this is set, PlayLoopAnimation does nothing, so a gauge that fills up during the
    // crouch can't replace the closing animation.
    _isCreating = true;
    _activeObject->Play(GetAnimationLabel(EBlockAnimationType::CLOSE));
    co_await Seconds(CLOSE_TIME);

    // The flight holds its own reference to the figure, so seating the next one in _activeObject
    // doesn't change which one flies. Waiting for the flight here would leave the seat empty for
    // its whole length.
    StartRoutine(Co_FlyCleaner(_activeObject, index, std::move(onLanded)));
    _isCreating = false;
    _activeObject = PopAnimationObject();
    _activeObject->Play(GetAnimationLabel(EBlockAnimationType::CREATE));
    co_await Seconds(CREATE_TIME);

    if (CleanerEnergyManager::it().IsFull()) {
        _activeObject->Play(GetAnimationLabel(EBlockAnimationType::OPEN));
        co_await Seconds(OPEN_TIME);
        // The next creation may have begun by now. A jump can land 0.5 s after take-off and set
        // off another, whose figure closes until 0.84 s, while this point is reached at 0.8 s. The
        // _isCreating test in PlayLoopAnimation then leaves the closing figure alone.
        PlayLoopAnimation();
    } else {
        ResetAnimationObject(*_activeObject);
        _activeObject->Play(GetAnimationLabel(EBlockAnimationType::IDLE));
    }
}

Routine CleanerCreator::Co_FlyCleaner(Ref<AnimationObject> figure, int index, std::function<void()> onLanded) {
    SoundManager::Instance().PlaySFX(InGameItemManager::it().RedCleanerActive() ? "FuriousVacuum_Place"
                                                                                : "RobotVacuum_Place");
    _flyingCleaner = figure;
    Transform& body = *figure->transform;
    // The turn and the growth to 1.8 and back are started once and last for the first jump. Any
    // further jump only moves the figure.
    Tween::Rotate(body, {0, 0, 360}, CLEANR_FLYING_TIME).Relative();
    Tween::Sequence({Tween::Scale(body, {FLYING_SCALE, FLYING_SCALE, 1}, CLEANR_FLYING_TIME / 2),
                     Tween::Scale(body, {1, 1, 1}, CLEANR_FLYING_TIME / 2)});
    figure->Play(GetAnimationLabel(EBlockAnimationType::MOVE));

    // The player can move while the cleaner is in the air. If something that has to stay has come to its cell, it jumps
    // on to another one.
    std::optional<int> landing = index;
    do {
        JumpTo(body, *landing);
        co_await Seconds(CLEANR_FLYING_TIME);
        // While Find gives no value, the same cell is asked about again each frame. Another cell
        // means one more jump, the same cell or a negative one ends the loop. Heading for 12, an
        // answer of 20 sends the figure on to 20, and it stays there once Find(20) gives 20.
        for (index = *landing; !(landing = BlockLanding::Find(index, EBlockType::SPECIAL_CLEANER));)
            co_await NextFrame();
    } while (*landing >= 0 && landing != index);

    PushAnimationObject(*figure);
    _flyingCleaner = nullptr;
    PutCleanerAt(*landing, onLanded);
}

void CleanerCreator::JumpTo(Transform& figure, int cell) const {
    const float height = InGamePoppingBlockController::GetJumpHeight(cell) + float(Random::Int(10, 60));
    // The figures are children of this transform, so the board position has to be turned into its
    // local space before the tween can use it.
    const Vector2 place = transform->LocalPoint(Coordinate::ToBlockPosition(cell));
    Tween::Jump(figure, place, height, 1, CLEANR_FLYING_TIME);
}

// The figures

void CleanerCreator::PlayLoopAnimation() {
    if (_isCreating) return;
    ResetAnimationObject(*_activeObject);
    _activeObject->Play(GetAnimationLabel(EBlockAnimationType::LOOP));
}

void CleanerCreator::PlayChangeAnimation() {
    SoundManager::Instance().PlaySFX("FuriousVacuum_Initial");
    _activeObject->Play(GetAnimationLabel(EBlockAnimationType::CHANGE, true));
}

std::string CleanerCreator::GetAnimationLabel(int animationType) {
    return GetAnimationLabel(animationType, InGameItemManager::it().RedCleanerActive());
}

std::string CleanerCreator::GetAnimationLabel(int animationType, bool isRed) {
    return std::string(ANI_PREFIX)
        .append(isRed ? "_1_" : "_0_")
        .append(EBlockAnimationTypeUtil::GetLabel(animationType));
}

Ref<AnimationObject> CleanerCreator::CreateAnimationObject() {
    const Ref<AnimationObject> figure = Template::Load(TEMPLATE_PATH_CLEANER)->Instantiate<AnimationObject>(transform);
    figure->transform->SetLocalPosition({});
    figure->gameObject->SetActive(false);
    return figure;
}

// It lies behind the one that is leaving.
Ref<AnimationObject> CleanerCreator::PopAnimationObject() {
    if (_pool.empty()) _pool.push_back(CreateAnimationObject());
    const Ref<AnimationObject> figure = _pool.back();
    _pool.pop_back();
    figure->gameObject->SetActive(true);
    figure->transform->SetAsFirstSibling();
    return figure;
}

void CleanerCreator::PushAnimationObject(AnimationObject& figure) {
    // Clear can bring a figure here in mid-jump. Its tweens would go on moving and scaling it in
    // the pool, so they are stopped before position and scale are set back.
    Tween::Kill(*figure.transform);
    figure.gameObject->SetActive(false);
    ResetAnimationObject(figure);
    figure.transform->SetLocalPosition({});
    _pool.push_back(&figure);
}

void CleanerCreator::ResetAnimationObject(AnimationObject& figure) {
    figure.Clear();
    figure.transform->SetLocalScale(1);
}
