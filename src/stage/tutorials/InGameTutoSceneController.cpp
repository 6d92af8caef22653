#include "stage/tutorials/InGameTutoSceneController.h"

#include <algorithm>
#include <utility>

#include "core/ExtensionMethod.h"
#include "core/GameConfig.h"
#include "data/PTEnums.h"
#include "data/statics/StaticStageController.h"
#include "engine/Log.h"
#include "engine/values/Text.h"
#include "puzzle/blocks/Block.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockBoardManager.h"
#include "puzzle/cycle/BlockRemovalManager.h"
#include "puzzle/goals/MissionManager.h"
#include "stage/InGameController.h"
#include "stage/InGameTouchController.h"
#include "stage/items/InGameItemManager.h"
#include "stage/tutorials/InGameTutoManager.h"
#include "stage/tutorials/InGameTutorialSceneImporter.h"
#include "tools/tester/InGameTesterUI.h"

std::string InGameTutoSceneController::DataOfStage() {
    const auto stage = StaticStageController::GetStage(MissionManager::it().StageId(), MissionManager::it().WorldId());
    return stage && !ExtensionMethod::IsNullOrEmpty(stage->tutorial_data) ? stage->tutorial_data : "";
}

bool InGameTutoSceneController::CheckLoadFromLocal(int tutorialId) {
    return tutorialId == InGameTutoManager::TUTO_ID_CLEANER_POPUP_TUTO ||
           (GameConfig::INGAME_TESTER && InGameTesterUI::LOAD_TUTO_FROM_LOCAL);
}

bool InGameTutoSceneController::Load(int tutorialId) {
    _tutorialId = tutorialId;
    InGameTutorialSceneImporter importer;
    if (CheckLoadFromLocal(tutorialId)) _sceneDatas = importer.Import(tutorialId);
    else if (const std::string data = DataOfStage(); !data.empty()) _sceneDatas = importer.ImportByCompressedData(data);
    _beginTurn = importer.BeginTurn();
    return !_sceneDatas.empty();
}

// From scene to scene

void InGameTutoSceneController::Show() {
    _isPlaying = !_sceneDatas.empty();
    if (_isPlaying) ShowFrom(0);
}

void InGameTutoSceneController::ShowNextScene() {
    if (_sceneTransitionable) ShowFrom(_curSceneIndex + 1);
}

void InGameTutoSceneController::ShowPreviousScene() { ShowFrom(_curSceneIndex > 0 ? _curSceneIndex - 1 : 0); }

bool InGameTutoSceneController::IsNextScenePopup() const {
    return _curSceneIndex + 1 < _sceneDatas.size() && _sceneDatas[_curSceneIndex + 1].IsInfoPopupScene();
}

void InGameTutoSceneController::SetNextPopupScene() {
    if (_curSceneIndex + 1 < _sceneDatas.size()) ++_curSceneIndex;
    else Close();
}

void InGameTutoSceneController::ShowFrom(size_t index) {
    for (; index < _sceneDatas.size() && !MakePlayable(_sceneDatas[index]); ++index)
        Log::Info(Text::Format("Scene {0} of the tutorial is left out: its move isn't there", int(index) + 1));
    if (index >= _sceneDatas.size()) return Close();
    InGameTutoManager::it().ClearPreviousScene();
    _curSceneIndex = index;
    ShowScene();
}

// The special block that the scene before has made may have fallen since. The scene then follows it down.
bool InGameTutoSceneController::MakePlayable(InGameTutoSceneData& scene) const {
    if (CanBePlayed(scene)) return true;
    if (!scene.fingerData || !(scene.WaitsForSwap() || scene.WaitsFor(EIngameTutoStatus::SPECIAL_BLOCK_TOUCHED)))
        return false;
    InGameTutoSceneData lower = scene;
    while (IndexUtil::IsCell(lower.fingerData->index)) {
        lower.MoveBy(BoardSize::columns);
        if (!LayerManager::it().BlockLayer()->IsSpecialBlock(lower.fingerData->index) || !CanBePlayed(lower)) continue;
        scene = lower;
        return true;
    }
    return false;
}

bool InGameTutoSceneController::CanBePlayed(const InGameTutoSceneData& scene) const {
    using enum EIngameTutoStatus;
    BlockLayer& blocks = *LayerManager::it().BlockLayer();
    constexpr int AX = PTEnums::INGAME_AX;
    const bool hasAx = InGameItemManager::OwnedCount(AX) > 0 && !InGameItemManager::it().IsNotAllowedItem(AX);
    const auto anyTouchable = [&scene](auto fits) {
        for (int cell = 0; cell < BoardSize::cells; ++cell)
            if (scene.IsTouchable(cell) && fits(cell)) return true;
        return false;
    };

    if (scene.WaitsFor(KEEP_GOING_AFTER_WAIT_BY_TOUCH)) return _isSwapHeld && scene.swappedIndice.size() >= 2;
    if (scene.WaitsFor(TOUCH_SCREEN) || scene.delay > 0) return true;
    if (scene.WaitsForSwap() && scene.swappedIndice.size() >= 2)
        return HintFinder().IsMove(blocks.GetCurrentBlockTypeStatus(), scene.swappedIndice[0], scene.swappedIndice[1]);
    if (scene.WaitsFor(SPECIAL_BLOCK_TOUCHED))
        return anyTouchable([&blocks](int cell) {
            return blocks.IsSpecialBlock(cell) && blocks.GetBlockTypeAt(cell) != EBlockType::SPECIAL_CLEANER &&
                   BlockRemovalManager::it().IsRemovableBlockByTouch(cell);
        });
    if (scene.WaitsFor(TOUCH_ITEM_AX)) return hasAx;
    if (scene.WaitsFor(ITEM_REMOVE_AT_USED))
        return hasAx && anyTouchable(InGameItemManager::CheckRemovableByRemoveAtItem);
    if (scene.WaitsFor(DRAG_START))
        return anyTouchable([&blocks](int cell) { return blocks.GetBlockTypeAt(cell) == EBlockType::SPECIAL_CLEANER; });
    if (scene.WaitsFor(CLEANER_DRAG_TUTO)) return InGameController::Instance().Touch()->IsShootingCleaner();
    return true;
}

void InGameTutoSceneController::ShowScene() {
    Clear();
    const InGameTutoSceneData& scene = CurrentSceneData();
    InGameTutoManager::it().Display(scene);
    DisplayHintBlock();
    SetBlockPunchScale();
    if (scene.autoClose) return Close();

    EffectLayer& runner = *LayerManager::it().EffectLayer();
    if (scene.delay > 0) _delay = runner.StartRoutine(Co_ShowNextSceneInDelay(scene.delay));
    if (scene.transitionLockingTime > 0)
        _lock = runner.StartRoutine(Co_LockSceneTransition(scene.transitionLockingTime));
}

Routine InGameTutoSceneController::Co_ShowNextSceneInDelay(float seconds) {
    co_await Seconds(seconds);
    co_await Until([this] { return _sceneTransitionable; });
    ShowNextScene();
}

Routine InGameTutoSceneController::Co_LockSceneTransition(float seconds) {
    _sceneTransitionable = false;
    co_await Seconds(seconds);
    _sceneTransitionable = true;
}

void InGameTutoSceneController::KeepSwapping() {
    const std::vector<int> cells = CurrentSceneData().swappedIndice;
    if (std::exchange(_isSwapHeld, false) && cells.size() >= 2)
        InGameController::Instance().Touch()->KeepSwappingByTutorial(cells[0], cells[1]);
}

// On the board

void InGameTutoSceneController::DisplayHintBlock() {
    EffectLayer& effects = *LayerManager::it().EffectLayer();
    effects.StopHint();
    const auto& hint = CurrentSceneData().hintInfo;
    if (!hint) return;
    BlockBoardManager::it().HintFinder().SetHintInfo(*hint, true);
    effects.StartHint();
}

void InGameTutoSceneController::SetBlockPunchScale() {
    for (const auto& [cell, scale] : CurrentSceneData().blockPunchScale) {
        const Ref<Block> block = LayerManager::it().BlockLayer()->GetBlockAt(cell);
        if (!block) continue;
        Tween pulse = Tween::Scale(*block->transform, {scale, scale, scale}, PULSE_TIME);
        _scalePunchingBlocks.push_back({block, pulse.Relative().Loops(-1, true)});
    }
}

// The end

void InGameTutoSceneController::Close() {
    InGameTutoManager& manager = InGameTutoManager::it();
    manager.CloseScene();
    manager.OnCompleteTutorial();
}

// All that the scene has set going.
void InGameTutoSceneController::Clear() {
    _delay.Stop();
    _lock.Stop();
    _sceneTransitionable = true;
    for (auto& [block, tween] : std::exchange(_scalePunchingBlocks, {})) {
        if (!tween) continue;
        tween.Kill();
        block->transform->SetLocalScale(1);
    }
}
