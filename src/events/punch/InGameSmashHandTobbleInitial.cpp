/*
 * Plays the character's attack at the start of a stage. Show waits for a stable board, finds the
 * target areas once and starts three routines side by side: the character with its sounds, the
 * hands and the flicker of the tiles. Only fixed times keep these in step, so changing one affects
 * how it fits the others. Co_Attack reports the end through _onComplete.
 */
#include "events/punch/InGameSmashHandTobbleInitial.h"

#include <utility>

#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/templates/Template.h"
#include "engine/values/Fields.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/BoardEffector.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "sound/SoundManager.h"

COMPONENT(InGameSmashHandTobbleInitial);

void InGameSmashHandTobbleInitial::Describe(Fields& field) { FIELDS(field, _skeleton); }

Ref<InGameSmashHandTobbleInitial> InGameSmashHandTobbleInitial::Create() {
    return Template::LoadFor<InGameSmashHandTobbleInitial>(PREFAB_PATH)->Instantiate<InGameSmashHandTobbleInitial>();
}

void InGameSmashHandTobbleInitial::Init() {
    // Co_Show and Co_Attack use the controller without a test, so Init has to come before Show,
    // and again after a Clear.
    _controller = MakeOwned<InGameSmashHandController>();
    transform->SetParent(LayerManager::it().EffectLayer()->CanvasEffectLayerRB().Get(), Transform::EKeep::LOCAL);
    gameObject->SetActive(false);
}

void InGameSmashHandTobbleInitial::Clear() {
    gameObject->SetActive(false);
    _skeleton->Clear();
    if (_controller) _controller->Clear();
    _controller.reset();
}

void InGameSmashHandTobbleInitial::OnDestroy() {
    // A callback that is still set means that the show has not ended and hands may be in the air.
    // Co_Attack empties it at the end.
    if (_onComplete && _controller) _controller->Clear();
}

void InGameSmashHandTobbleInitial::Show(int level, std::function<void()> onComplete) {
    constexpr float OFF_SCREEN = 30000;
    _smashHandslevel = level;
    _onComplete = std::move(onComplete);
    gameObject->SetActive(true);
    // The character is active but far away until Co_ShowCharacter brings it in, so the start of
    // its animation is not seen.
    transform->SetLocalPosition({OFF_SCREEN, 0, 0});
    StartRoutine(Co_Show());
}

Routine InGameSmashHandTobbleInitial::Co_Show() {
    co_await BlockStableJudgeManager::RunStableCheck(this, 0);
    // Searched only after the board has come to rest, and once for all, so that the flicker marks
    // the same cells that the hands strike.
    const Areas areas = _controller->Find(_smashHandslevel);
    StartRoutine(Co_ShowCharacter());
    StartRoutine(Co_Attack(areas));
    StartRoutine(Co_DisplayBoardTileEffect(areas));
}

Routine InGameSmashHandTobbleInitial::Co_ShowCharacter() {
    _skeleton->Play(LABEL_NAME_ATTACK);
    // Three frames for the animation to get going before the character moves into view.
    for (int frame = 0; frame < 3; ++frame) co_await NextFrame();
    transform->SetLocalPosition({-130, -30, 0});
    co_await Seconds(0.3);
    SoundManager::Instance().PlaySFX("Smash_Punch_Ready");
    co_await Seconds(0.4);
    SoundManager::Instance().PlaySFX("Smash_Tobble");
    co_await Seconds(0.2);
    SoundManager::Instance().PlaySFX("Smash_Punch_Up");
}

// The areas are taken by value, because Co_Show and its own list are gone while this still runs.
Routine InGameSmashHandTobbleInitial::Co_Attack(Areas areas) {
    co_await Seconds(1);
    // Process returns at once with the time that the hands need. The first blow falls 1 + 0.9 =
    // 1.9 seconds after the start, and a single hand is done after 1 + 1.4 = 2.4.
    co_await Seconds(_controller->Process(areas));
    // The blows have removed blocks, so the board has to settle again before the end is reported.
    co_await BlockStableJudgeManager::RunStableCheck(this, 0);
    // Emptied before the call, so that OnDestroy finds a finished show even if the callback takes
    // this object away.
    if (const auto onComplete = std::exchange(_onComplete, nullptr)) onComplete();
}

Routine InGameSmashHandTobbleInitial::Co_DisplayBoardTileEffect(Areas areas) {
    // The tiles flicker at 0.5 and 0.95 seconds, both before the hands start at 1.
    co_await Seconds(0.5);
    DisplayBoardTileFlicker(areas);
    co_await Seconds(0.45);
    DisplayBoardTileFlicker(areas);
}

void InGameSmashHandTobbleInitial::DisplayBoardTileFlicker(const Areas& areas) {
    const auto effector = LayerManager::it().BoardLayer()->Effector();
    for (const InGameSplashAttackInfo& area : areas) {
        const std::vector<int> cells = area.GetIndice();
        for (const int cell : cells)
            effector->DisplayTileExplosionEffect(cell, LayerManager::it().EffectLayer()->transform);
        effector->DisplayTileEdgeEffect(cells, 0);
    }
}
