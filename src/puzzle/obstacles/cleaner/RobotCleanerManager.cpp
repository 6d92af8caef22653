/*
 * Turns a drag on a cleaner block into an aim, and its release into a shot. DisplayTargetEffect is
 * called as the finger moves: it takes hold of the block, shows the band and the lit cells, and
 * limits how often they flash. HideTargetEffect undoes all this, while ShootCleaner ends the aim
 * and passes the block to a RobotCleaner. Both the aim and the shot get their cells from
 * GetRemovableBlocks, so what is lit is what will be cleared.
 */
#include "puzzle/obstacles/cleaner/RobotCleanerManager.h"

#include <algorithm>
#include <memory>
#include <utility>

#include "core/GameConfig.h"
#include "engine/Time.h"
#include "engine/templates/Template.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/BlockLift.h"
#include "puzzle/blocks/EBlockAnimationType.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/BoardLayer.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/EBoardTileType.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockBoardManager.h"
#include "puzzle/cycle/BlockSlidingManager.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "puzzle/cycle/BlockSwapManager.h"
#include "puzzle/cycle/special/SpecialBlockCreator.h"
#include "puzzle/goals/MissionManager.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "puzzle/obstacles/cleaner/CleanerRemovalInfo.h"
#include "puzzle/obstacles/cleaner/RobotCleaner.h"
#include "puzzle/obstacles/cleaner/RobotCleanerFactory.h"
#include "puzzle/obstacles/cleaner/RobotCleanerTargeter.h"
#include "puzzle/stage/StageSheets.h"
#include "sound/SoundManager.h"
#include "stage/InGameStarter.h"
#include "stage/display/InGameDimmedLayer.h"
#include "stage/display/InGameUI.h"
#include "stage/items/InGameItemManager.h"
#include "stage/records/InGameDataManager.h"
#include "stage/tube/EveryoneTubeManager.h"
#include "stage/tutorials/InGameTutoManager.h"

static const bool loadsCleaner = StageSheets::Add("cleaner", [](const StageData&) { return true; });

// Null as long as the stage has no UI; the callers then aim without dimming.
static Ref<InGameDimmedLayer> DimmedLayerOfStage() {
    const Ref<InGameUI>& display = LayerManager::it().InGameUI();
    return display ? display->InGameDimmedLayer() : nullptr;
}

// EndAim stops the sound that this names, so the answer must stay the same from ShowBand to
// EndAim.
static const char* AimingSound() {
    return InGameItemManager::it().RedCleanerActive() ? "FuriousVacuum_Loop" : "RobotVacuum_Loop";
}

// Aim and shot share this test: a finger less than half a block from the centre cancels both. The
// lesson that waits for a cleaner drag accepts any distance.
static bool IsFarEnoughToAim(int srcIndex, Vector2 pos) {
    const InGameTutoManager& tutorial = InGameTutoManager::it();
    return (pos - Coordinate::ToBlockPosition(srcIndex)).Length() >= GameConfig::BLOCK_HALF_WIDTH ||
           (tutorial.IsPlaying() && tutorial.IsWatingFor(EIngameTutoStatus::CLEANER_DRAG_TUTO));
}

// Where players meet the first stages of the game for the first time: the ranking draws them again.
static bool IsOnFirstRoad() { return InGameDataManager::it().CurrentEpId() == 1 && !InGameStarter::IsHighLevel(); }

bool RobotCleanerManager::IsCleanerStage() {
    return IsOnFirstRoad() && MissionManager::it().TrimmedStageId() == CLEANER_TUTO_STAGE;
}

// With the lesson in stage 3, this holds for stages 1 and 2 of the first road, but not in the map
// editor.
bool RobotCleanerManager::IsBeforeCleanerStage() {
    return !GameConfig::INGAME_MAP_EDITOR && IsOnFirstRoad() &&
           MissionManager::it().TrimmedStageId() < CLEANER_TUTO_STAGE;
}

void RobotCleanerManager::Init() {
    // The tube event widens the band even without the red cleaner item.
    _isRedCleaner = InGameItemManager::it().RedCleanerActive() || EveryoneTubeManager::it().IsPlaying();
    if (!_targetEffect) _targetEffect = Template::Load(TEMPLATE_PATH)->Instantiate<RobotCleanerTargeter>();
    _targetEffect->transform->SetParent(LayerManager::it().EffectLayer()->transform, Transform::EKeep::LOCAL);
    _targetEffect->transform->SetLocalPosition({0, 0, 1});
    _targetEffect->Init();
    _targetEffect->gameObject->SetActive(false);
    _lights.clear();  // the clock begins anew with the scene
    _darkUntil = 0;
}

// Puts a held cleaner back without starting the hint, unlike HideTargetEffect.
void RobotCleanerManager::Clear() {
    if (_draggingBlock) PutBack();
    RobotCleanerFactory::it().Clear();
}

// Aiming

void RobotCleanerManager::DisplayTargetEffect(int srcIndex, Vector2 dragPos) {
    // Hold comes first, so a finger that is still too near lifts the block and HideTargetEffect
    // puts it back in the same call.
    if (!Hold(srcIndex) || !IsFarEnoughToAim(srcIndex, dragPos)) return HideTargetEffect();
    if (!_targetEffect->gameObject->IsActiveSelf()) ShowBand(srcIndex);
    Aim(srcIndex, dragPos);
}

bool RobotCleanerManager::Hold(int srcIndex) {
    // Once a block is held, the cell isn't looked at again. It may have changed by the time of the
    // shot, which is why ShootCleaner compares them.
    if (_draggingBlock) return true;
    const Ref<Block> block = LayerManager::it().BlockLayer()->GetBlockAt(srcIndex);
    if (!block || block->Type() != EBlockType::SPECIAL_CLEANER || BlockSwapManager::it().IsSwappingBlock(srcIndex))
        return false;
    _draggingBlock = block;
    LiftToEffectLayer(*block);
    return true;
}

void RobotCleanerManager::ShowBand(int srcIndex) {
    SoundManager::Instance().PlaySFX(AimingSound());
    Transform& band = *_targetEffect->transform;
    band.SetLocalPosition(Coordinate::ToBlockPosition(srcIndex));
    // The band gets its place on the board first; then its world depth is replaced to bring it in
    // front of the dimmed layer, with x and y kept.
    if (const auto dimmed = DimmedLayerOfStage())
        band.SetPosition({Vector2(band.Position()), dimmed->GetDimmedLayerZPos() + BEFORE_DIMMED_LAYER});
    _targetEffect->gameObject->SetActive(true);
    _draggingBlock->Animate(EBlockAnimationType::CLEANER_TARGETING);
}

void RobotCleanerManager::Aim(int srcIndex, Vector2 dragPos) {
    const Vector2 way = dragPos - Coordinate::ToBlockPosition(srcIndex);
    const float angle = ToDegrees(std::atan2(way.y, way.x));
    _targetEffect->transform->SetLocalRotation(angle);
    // A drag straight down has the angle -90, which leaves the block at 0, as it is drawn.
    _draggingBlock->transform->SetLocalRotation(angle + 90);  // its bumper is at the bottom of its picture
    const bool isFirst = !_lastAngle;
    // Saves the search for cells while the finger hardly turns. _lastAngle stays as it was, so
    // slow turns add up: two of 0.06 degrees make 0.12 and pass. A dark aim never stops here, or
    // it couldn't light up again under a resting finger.
    if (_isLit && !isFirst && std::abs(*_lastAngle - angle) < SMALLEST_TURN) return;
    _lastAngle = angle;
    _removableIndice = GetRemovableBlocks(srcIndex, dragPos);
    _targetEffect->SetScaleEffect(srcIndex, _removableIndice);
    _isLit = MayLight(_removableIndice);
    _targetEffect->SetVisible(_isLit);

    std::vector<int> cells = _isLit ? _removableIndice : std::vector<int>();
    // The order of the cells doesn't matter to the dimmed layer. The first aim goes on even with
    // equal lists, since a dark one has no cells, just like the cleared _litCells, and the layer
    // must still appear.
    if (!isFirst && std::ranges::is_permutation(cells, _litCells)) return;
    _litCells = std::move(cells);
    if (const auto dimmed = DimmedLayerOfStage()) {
        dimmed->ShowCleanerDimmedLayer(_litCells);
        dimmed->AddBlockAt(srcIndex, true);
    }
}

// A restless finger sees where it aims once it has calmed down.
bool RobotCleanerManager::MayLight(const std::vector<int>& cells) {
    // Works on a copy that is kept only if the cells do light up, so that refused attempts don't
    // count as flashes.
    auto lights = _lights;
    for (const int cell : cells) {
        if (std::ranges::count(_litCells, cell) > 0) continue;
        auto& times = lights[cell];
        // The oldest of three times drops out and the present one goes to the back. With {0, 10.2,
        // 10.5} at 10.9 this gives {10.2, 10.5, 10.9}; the front is less than a second old, so the
        // cell is flashing. More than four such cells keep the board dark until at least 11.4. If
        // the aim rests on them, each call repeats the test with the stored times and extends the
        // darkness, until 10.2 is a second old; light then returns at about 11.7.
        std::ranges::rotate(times, times.begin() + 1);
        times.back() = Time::scene;
    }
    const auto isFlashing = [](const auto& light) { return light.second.front() > Time::scene - 1; };
    if (std::ranges::count_if(lights, isFlashing) > FEW_CELLS) _darkUntil = Time::scene + REST;
    if (Time::scene < _darkUntil) return false;
    _lights = std::move(lights);
    return true;
}

// A board in motion gets its hint when it has come to rest.
static void BringHintBack() {
    if (BlockStableJudgeManager::it().CheckStable(true) == EBlockStableJudgeResult::STABLE &&
        BlockBoardManager::it().HintFinder().HintRequired())
        LayerManager::it().EffectLayer()->StartHint();
}

void RobotCleanerManager::HideTargetEffect() {
    PutBack();
    BringHintBack();
}

void RobotCleanerManager::PutBack() {
    // Kept in a local, because EndAim empties the field. EndAim runs even without a block, to
    // remove what is left of the band.
    const Ref<Block> cleaner = _draggingBlock;
    EndAim();
    if (!cleaner) return;
    cleaner->Animate(EBlockAnimationType::IDLE);
    cleaner->transform->SetParent(LayerManager::it().BlockLayer()->transform, Transform::EKeep::LOCAL);
    cleaner->transform->SetLocalRotation(0);
    cleaner->transform->SetLocalPosition(
        {Coordinate::ToBlockPosition(cleaner->Index()), SpecialBlockCreator::CLEANER_POS_Z});
}

// Leaves the block where it is, for PutBack or the shot to deal with. _lights also stays, so
// letting go and aiming anew doesn't reset the count of flashes.
void RobotCleanerManager::EndAim() {
    _draggingBlock = nullptr;
    _isLit = false;
    _litCells.clear();
    _lastAngle.reset();
    _removableIndice.clear();
    if (!_targetEffect || !_targetEffect->gameObject->IsActiveSelf()) return;
    // Once: a finger that has come back to the cleaner ends the aim in each frame, and the fade would begin anew.
    if (const auto dimmed = DimmedLayerOfStage()) dimmed->Close();
    _targetEffect->gameObject->SetActive(false);
    SoundManager::Instance().StopSFX(AimingSound());
}

// The shot

bool RobotCleanerManager::ShootCleaner(int srcIndex, Vector2 pos) {
    // If this returns false, the cleaner stays held and lifted; HideTargetEffect is what puts it
    // back.
    const Ref<Block> cleaner = _draggingBlock;
    if (!cleaner || !IsFarEnoughToAim(srcIndex, pos)) return false;
    if (BlockSlidingManager::it().IsMovingBlock(cleaner) ||
        LayerManager::it().BlockLayer()->GetBlockAt(srcIndex) != cleaner)
        return false;  // it falls, or water has carried it off
    // From here on the block belongs to the shot. With _draggingBlock empty, Clear can't put it
    // back in the middle of its flight.
    EndAim();

    const auto path = std::make_shared<CleanerRemovalInfo>();
    path->srcIndex = srcIndex;
    // Must be read before Run, which removes the tile of this cell.
    path->hasPaint = LayerManager::it().BoardLayer()->GetTypeAt(srcIndex) == EBoardTileType::PAINT;
    GetRemovableBlocks(srcIndex, pos, path.get());

    const Ref<RobotCleaner> runner = RobotCleanerFactory::it().GetObject();
    runner->Init(cleaner);
    runner->Run(path);
    return true;
}

static bool IsFlyableIndex(int index) {
    const LayerManager& layers = LayerManager::it();
    // The range check comes first, so that the layers aren't asked about an index outside the
    // board.
    return IndexUtil::IsCell(index) && layers.BoardLayer()->GetTypeAt(index) != EBoardTileType::NOT_EXIST &&
           !layers.ObstacleLayer()->HasTramTunnelAt(index);
}

// The cells that the red cleaner's band covers beside a point of its line: first to its left, then to its right.
static std::vector<int> CellsBesideRedCleaner(Vector2 point, Vector2 forward) {
    // REACH is 150 / 2 = 75 to each side, sampled every half block. Two samples can fall into the
    // same cell; the caller drops repeats. A hole beside the line is left out but doesn't end the
    // shot.
    constexpr float REACH = RobotCleaner::RED_CLEANER_REMOVAL_RANGE / 2, STEP = GameConfig::BLOCK_HALF_WIDTH;
    std::vector<int> cells;
    for (const Vector2 side : {Vector2{-forward.y, forward.x}, Vector2{forward.y, -forward.x}})
        for (float distance = STEP; distance < REACH; distance += STEP)
            if (const int cell = Coordinate::ToIndex(point + side * distance); IsFlyableIndex(cell))
                cells.push_back(cell);
    return cells;
}

std::vector<int> RobotCleanerManager::GetRemovableBlocks(int srcIndex, Vector2 pos,
                                                         CleanerRemovalInfo* removalInfo) const {
    Vector2 point = Coordinate::ToBlockPosition(srcIndex);
    const Vector2 forward = (pos - point).Normalized();
    // Without a direction the point would never leave its first cell, and the loop below would
    // never end.
    if (forward == Vector2{}) return {};
    // Half a block per step keeps the line from jumping over a cell. A level shot thus enters a
    // new cell at every second step, and the steps between are skipped as the same cell.
    const Vector2 step{forward.x * GameConfig::BLOCK_HALF_WIDTH, forward.y * GameConfig::BLOCK_HALF_HEIGHT};

    std::vector<int> cells;
    for (int last = srcIndex;;) {
        const int cell = Coordinate::ToIndex(point += step);
        if (cell == last) continue;
        if (!IsFlyableIndex(cell)) return cells;
        if (removalInfo) removalInfo->Add(point, cell);
        for (const int beside : _isRedCleaner ? CellsBesideRedCleaner(point, forward) : std::vector<int>()) {
            // Neighbouring points share side cells, so those already found are passed over, as are
            // the cleaner's own cell and the one on the line.
            if (beside == srcIndex || beside == cell || std::ranges::count(cells, beside) > 0) continue;
            cells.push_back(beside);
            if (removalInfo) removalInfo->Add(point, beside);
        }
        // The line's cell goes in after its side cells. The last element is therefore on the line,
        // and RobotCleanerTargeter measures the length of the band by it.
        cells.push_back(last = cell);
    }
}
