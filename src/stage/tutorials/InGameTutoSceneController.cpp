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
#include "puzzle/board/EDirection.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockBoardManager.h"
#include "puzzle/cycle/BlockRemovalManager.h"
#include "puzzle/goals/MissionManager.h"
#include "puzzle/stage/StageDataManager.h"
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
    _writtenScenes = _sceneDatas;
    _beginTurn = importer.BeginTurn();
    return !_sceneDatas.empty();
}

// From scene to scene

void InGameTutoSceneController::Show() {
    _isPlaying = !_sceneDatas.empty();
    if (!_isPlaying) return;
    FindSpecialBlocks();
    ShowFrom(0);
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
    for (; index < _sceneDatas.size() && !MakePlayable(index); ++index)
        Log::Info(Text::Format("Scene {0} of the tutorial is left out: its move isn't there", int(index) + 1));
    if (index >= _sceneDatas.size()) return Close();
    InGameTutoManager::it().ClearPreviousScene();
    _curSceneIndex = index;
    _hasMadeSpecialBlock = false;
    ShowScene();
}

// What a scene needs

static bool HasMoveOnBoard(const InGameTutoSceneData& scene) {
    return scene.WaitsForSwap() || scene.WaitsFor(EIngameTutoStatus::SPECIAL_BLOCK_TOUCHED);
}

bool InGameTutoSceneController::AsksFor(int cell) const {
    return std::ranges::any_of(_writtenScenes, [cell](const InGameTutoSceneData& scene) {
        return (HasMoveOnBoard(scene) || scene.WaitsFor(EIngameTutoStatus::DRAG_START)) &&
               (std::ranges::count(scene.touchableIndice, cell) > 0 ||
                std::ranges::count(scene.punchInfos, cell, &InGameTutoPunchInfoData::index) > 0);
    });
}

// Those that the stage begins with. What a booster or an event has thrown there isn't spoken of.
void InGameTutoSceneController::FindSpecialBlocks() {
    for (const InGameTutoSceneData& scene : _writtenScenes) {
        if (!HasMoveOnBoard(scene)) continue;
        for (const int cell : scene.touchableIndice)
            if (EBlockTypeUtil::IsSpecialBlock(StageDataManager::it().stageData.GetBlockDataAt(cell)) &&
                LayerManager::it().BlockLayer()->IsSpecialBlock(cell))
                _specialBlocks[cell] = LayerManager::it().BlockLayer()->GetBlockAt(cell);
    }
}

// The player's swap makes it where it goes to. What comes of the block that makes way isn't spoken of, nor what falling
// blocks make there later.
void InGameTutoSceneController::OnSpecialBlockMade(int cell, Ref<Block> block) {
    const std::vector<int>& swap = CurrentSceneData().swappedIndice;
    if (_hasMadeSpecialBlock || swap.size() < 2 || swap[1] != cell) return;
    _hasMadeSpecialBlock = true;
    _specialBlocks[_writtenScenes[_curSceneIndex].swappedIndice[1]] = block;
}

// A match can be seen when all that is lit belongs to it, but for the block that comes to it.
static bool IsMatchLit(const InGameTutoSceneData& scene) {
    constexpr int SMALLEST_MATCH = 3;
    if (!scene.dimmedRequired || !scene.WaitsForSwap() || scene.swappedIndice.size() < 2) return true;
    HintFinder finder;
    const int source = scene.swappedIndice[0], target = scene.swappedIndice[1];
    if (!finder.IsMove(LayerManager::it().BlockLayer()->GetCurrentBlockTypeStatus(), source, target)) return false;
    const HintInfo& match = finder.HintInfo();
    const auto isMatched = [&match](int cell) {
        return cell == match.indexToSwap || std::ranges::count(match.matchIndice, cell) > 0;
    };
    int matched = 0;
    for (const auto& [cell, width, height] : scene.punchInfos) {
        if (!IndexUtil::IsCell(cell) || cell == source) continue;
        if (!isMatched(cell)) return false;
        ++matched;
    }
    return matched >= SMALLEST_MATCH;
}

bool InGameTutoSceneController::MakePlayable(size_t index) {
    InGameTutoSceneData& scene = _sceneDatas[index] = _writtenScenes[index];
    const auto isSpokenOf = [this](int cell) { return _specialBlocks.contains(cell); };
    const bool isFollowed = HasMoveOnBoard(scene) && std::ranges::any_of(scene.touchableIndice, isSpokenOf);
    if (!isFollowed && scene.WaitsFor(EIngameTutoStatus::SPECIAL_BLOCK_TOUCHED)) return false;
    if (!HasMoveOnBoard(scene)) FollowWithLight(scene);
    return (isFollowed ? FollowSpecialBlocks(scene) : IsMatchLit(scene)) && CanBePlayed(scene);
}

// A scene that only tells of them.
void InGameTutoSceneController::FollowWithLight(InGameTutoSceneData& scene) const {
    std::map<int, int> places;
    for (const auto& [cell, width, height] : scene.punchInfos)
        if (_specialBlocks.contains(cell)) places[cell] = PlaceOf(cell);
    scene.MoveCells(places);
}

// Where the special block of a written cell lies now; -1 when it has gone off meanwhile.
int InGameTutoSceneController::PlaceOf(int cell) const {
    const BlockLayer& blocks = *LayerManager::it().BlockLayer();
    const auto found = _specialBlocks.find(cell);
    const Ref<Block> block = found == _specialBlocks.end() ? blocks.GetBlockAt(cell) : found->second;
    const bool isThere = block && block->IsSpecialBlock() && blocks.GetBlockAt(block->Index()) == block;
    return isThere ? block->Index() : -1;
}

// The cell beside a special block into which it can be swapped, where possible on the same side as written.
static int PartnerOf(int cell, int direction) {
    const std::vector<int> types = LayerManager::it().BlockLayer()->GetCurrentBlockTypeStatus();
    for (int turn = 0; turn < 360; turn += 90)
        if (const int neighbour =
                IndexUtil::GetIndexByDirection(cell, EDirectionUtil::RotateDirection(direction, turn));
            HintFinder().IsMove(types, cell, neighbour))
            return neighbour;
    return -1;
}

// False when what it speaks of has gone off meanwhile.
bool InGameTutoSceneController::FollowSpecialBlocks(InGameTutoSceneData& scene) const {
    std::map<int, int> places;
    for (const int cell : scene.touchableIndice) places[cell] = PlaceOf(cell);
    if (scene.WaitsForSwap() && scene.swappedIndice.size() >= 2) {
        const int source = scene.swappedIndice[0], target = scene.swappedIndice[1];
        const auto [special, other] =
            _specialBlocks.contains(source) ? std::pair(source, target) : std::pair(target, source);
        if (places[special] < 0) return false;
        if (!_specialBlocks.contains(other))
            places[other] = PartnerOf(places[special], EDirectionUtil::GetDirectionAToB(special, other));
        static const std::map<int, const char*> SWIPES{{EDirection::TOP, "swipe_up"},
                                                       {EDirection::RIGHT, "swipe_right"},
                                                       {EDirection::BOTTOM, "swipe_down"},
                                                       {EDirection::LEFT, "swipe_left"}};
        const auto swipe = SWIPES.find(EDirectionUtil::GetDirectionAToB(places[source], places[target]));
        if (places[other] < 0 || swipe == SWIPES.end()) return false;
        if (scene.fingerData) scene.fingerData->label = swipe->second;
    }
    scene.MoveCells(places);
    return !scene.touchableIndice.empty();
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
