/*
 * Answers for a cell, or a pair of cells, what holds the blocks there, and passes hits on to the
 * controller of each kind of obstacle. PreInit makes the controllers that the stage data asks for,
 * Init adds the tunnels and the shields, and Clear drops them all. A controller that is null means
 * that the stage has none of its kind, so queries then answer false, null or -1 and hits do
 * nothing. When a pretzel goes, callbacks set the block under it moving, or call the next one into
 * the empty cell.
 */
#include "puzzle/obstacles/ObstacleLayer.h"

#include <cstdlib>
#include <utility>

#include "engine/Log.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "events/high_level/InGameZarUzuziDhieldController.h"
#include "events/high_level/ZarUzuziDhield.h"
#include "puzzle/InGameManagerHandler.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/Block.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockSlidingManager.h"
#include "puzzle/obstacles/EObstacleType.h"
#include "puzzle/obstacles/MissionBlockManager.h"
#include "puzzle/obstacles/ObstacleFactory.h"
#include "puzzle/obstacles/bubblewrap/BubbleWrap.h"
#include "puzzle/obstacles/bubblewrap/BubbleWrapController.h"
#include "puzzle/obstacles/locks/PretzelController.h"
#include "puzzle/obstacles/locks/PretzelObject.h"
#include "puzzle/obstacles/locks/StickController.h"
#include "puzzle/obstacles/trams/TramTunnelController.h"
#include "puzzle/stage/StageDataManager.h"

COMPONENT(ObstacleLayer);

ObstacleLayer::ObstacleLayer() = default;
ObstacleLayer::~ObstacleLayer() = default;

void ObstacleLayer::Describe(Fields& field) { FIELDS(field, _foreLayer); }

// The start and the end of a stage

void ObstacleLayer::PreInit() {
    const ObstacleData& data = StageDataManager::it().stageData.obstacleData;
    if (data.HasStickData()) {
        _stickController = std::make_unique<StickController>();
        _stickController->Init();
    }
    if (data.HasBubbleWrapData()) {
        _bubbleWrapController = MakeOwned<::BubbleWrapController>();
        _bubbleWrapController->Init();
    }
    // This controller isn't made up front like the two above: the first light obstacle brings it
    // into being.
    for (const auto& [cell, type] : data.LightObstacles()) CreateLightObstacle(cell, type);
}

void ObstacleLayer::Init() {
    // The tram controller must exist by now, or CreateTramTunnels logs an error and makes none.
    if (StageDataManager::it().stageData.HasBlockByType(EBlockType::TRAM)) CreateTramTunnels();
    SetShieldController(InGameZarUzuziDhieldController::OfThisStage());
}

void ObstacleLayer::Clear() {
    // Stops a tension display that is still waiting out its delay, before its controller goes.
    StopAllRoutines();
    // The member is emptied before Clear runs on the old controller, so whatever asks the layer
    // meanwhile finds none. The temporary keeps the controller alive until its Clear returns. The
    // void() gives both branches of the conditional the same type.
    const auto clear = [](auto&... controllers) {
        ((controllers ? std::exchange(controllers, nullptr)->Clear() : void()), ...);
    };
    clear(_stickController, _pretzelController, _tramTunnelController, _bubbleWrapController,
          _zarUzuziDhieldController);
    // Otherwise the pooled objects stay for the next stage.
    if (InGameManagerHandler::it().DestroyRequired()) InGameObjectPoolManager::it().ObstacleFactory().ReleasePool();
}

void ObstacleLayer::CreateLightObstacle(int cell, int type) {
    // Other types are skipped without a word, so callers may pass whatever the stage data holds.
    if (!EObstacleTypeUtil::IsLightObstacle(type)) return;
    if (!_pretzelController) _pretzelController = MakeOwned<PretzelController>();
    // Without a fore layer the pretzels hang under this layer itself.
    _pretzelController->CreatePretzelObject(_foreLayer ? *_foreLayer : *transform, cell, type);
}

void ObstacleLayer::SetShieldController(std::unique_ptr<InGameZarUzuziDhieldController> shields) {
    _zarUzuziDhieldController = std::move(shields);
}

// Tunnels: where a tram line begins and ends, and wherever it turns

void ObstacleLayer::CreateTramTunnels() {
    if (!MissionBlockManager::it().TramController()) return Log::Error("TramController is null");
    // Cells are numbered row by row, so a difference of 1 lies within a row and anything else is
    // taken as a step between rows. With nine columns, tunnel 20 and rail 21 give RIGHT, and
    // tunnel 20 and rail 29 give BOTTOM. The two cells must be neighbours.
    const auto directionTo = [](int tunnel, int rail) {
        if (std::abs(tunnel - rail) == 1) return tunnel < rail ? EDirection::RIGHT : EDirection::LEFT;
        return tunnel < rail ? EDirection::BOTTOM : EDirection::TOP;
    };
    const StageData& stage = StageDataManager::it().stageData;
    for (const TramData& tram : stage.obstacleData.TramDatas()) {
        const std::vector<int>& way = tram.way;
        if (!tram.Nonsense(stage).empty()) continue;  // the tram controller has logged it
        // Directions follow the run of the tram: out of the first tunnel onto the first rail, and
        // from the last rail into the last tunnel. The -1 marks the side on which there is no
        // rail.
        CreateTramTunnel(tram.srcTunnelIndex, directionTo(tram.srcTunnelIndex, way.front()), -1, way.front(),
                         TramTunnel::EType::START);
        CreateTramTunnel(tram.dstTunnelIndex, directionTo(way.back(), tram.dstTunnelIndex), way.back(), -1,
                         TramTunnel::EType::END);
        // Only rails with a neighbour on both sides can be turns. Writing i + 1 < size, not i <
        // size - 1, keeps the unsigned size from wrapping on an empty way.
        for (size_t i = 1; i + 1 < way.size(); ++i) {
            // On a straight stretch the rails before and after are two columns or two rows apart.
            // With nine columns, 10, 11, 12 span 2 and 2, 11, 20 span 18, so neither gets a
            // tunnel. The way 10, 11, 20 spans 10, so cell 11 gets one that faces 20.
            const int span = std::abs(way[i - 1] - way[i + 1]);
            if (span == 2 || span == 2 * BoardSize::columns) continue;
            CreateTramTunnel(way[i], EDirectionUtil::GetDirectionAToB(way[i], way[i + 1]), way[i - 1], way[i + 1],
                             TramTunnel::EType::MIDDLE);
        }
    }
}

void ObstacleLayer::CreateTramTunnel(int cell, int direction, int from, int to, TramTunnel::EType type) {
    if (!_tramTunnelController) {
        _tramTunnelController = std::make_unique<TramTunnelController>();
        _tramTunnelController->Init();
    }
    _tramTunnelController->CreateTunnel(cell, direction, from, to, type);
}

// What the obstacles forbid

bool ObstacleLayer::HasLockingBlockObstacleAt(int cell) const { return HasPretzelAt(cell) || !IsMatchableIndex(cell); }

// Both cells are tested alike, so the order of the two doesn't matter for the locks: one must let
// its block go, the other must take it in.
bool ObstacleLayer::CanMoveBetween(int lhs, int rhs) const {
    return !HasStickBetween(lhs, rhs) && !HasLockingBlockObstacleAt(lhs) && !HasLockingBlockObstacleAt(rhs);
}

bool ObstacleLayer::HasStickBetween(int lhs, int rhs) const {
    return _stickController && _stickController->HasStickDataBetween(lhs, rhs);
}

bool ObstacleLayer::IsMatchableIndex(int cell) const { return !HasBubbleWrapAt(cell) && !HasZarUzuziDhieldAt(cell); }

bool ObstacleLayer::HasPretzelAt(int cell) const {
    return _pretzelController && _pretzelController->HasPretzelAt(cell);
}

bool ObstacleLayer::HasRemovingPretzelAt(int cell) const {
    return _pretzelController && _pretzelController->HasRemovingPretzelAt(cell);
}

bool ObstacleLayer::HasBubbleWrapAt(int cell) const {
    return _bubbleWrapController && _bubbleWrapController->HasBubbleWrapAt(cell);
}

bool ObstacleLayer::HasBubbleWrapGotAttackedAt(int cell) const {
    return _bubbleWrapController && _bubbleWrapController->HasBubbleWrapGotAttackedAt(cell);
}

bool ObstacleLayer::HasZarUzuziDhieldAt(int cell) const {
    return _zarUzuziDhieldController && _zarUzuziDhieldController->HasShieldAt(cell);
}

bool ObstacleLayer::HasTramTunnelAt(int cell) const {
    return _tramTunnelController && _tramTunnelController->HasTunnelAt(cell);
}

Ref<PretzelObject> ObstacleLayer::GetPretzelObject(int cell) const {
    return _pretzelController ? _pretzelController->GetPretzelObjectAt(cell) : nullptr;
}

Ref<BubbleWrap> ObstacleLayer::GetBubbleWrapAt(int cell) const {
    return _bubbleWrapController ? _bubbleWrapController->GetBubbleWrapAt(cell) : nullptr;
}

Ref<ZarUzuziDhield> ObstacleLayer::GetZarUzuziDhieldAt(int cell) const {
    return _zarUzuziDhieldController ? _zarUzuziDhieldController->GetShieldAt(cell) : nullptr;
}

Ref<TramTunnel> ObstacleLayer::GetTramTunnelAt(int cell) const {
    return _tramTunnelController ? _tramTunnelController->GetTunnelAt(cell) : nullptr;
}

// Gives the cell of the tunnel, not the tunnel itself; head chooses which end of the line is
// sought.
int ObstacleLayer::GetHeadTailTramTunnelIndex(int railCell, bool head) const {
    const Ref<TramTunnel> tunnel =
        _tramTunnelController ? _tramTunnelController->GetHeadTailTunnelByRailIndex(railCell, head) : nullptr;
    return tunnel ? tunnel->Index() : -1;
}

// Hits

void ObstacleLayer::AttackLockingBlockObstacleAt(int cell) {
    // Goes through CheckPretzel and not AttackPretzel, so that the cell is set moving again when
    // the pretzel breaks. The result is dropped, because the other two are hit in either case.
    CheckPretzel(cell);
    AttackBubbleWrapAt(cell);
    AttackZarUzuziDhieldAt(cell);
}

void ObstacleLayer::AttackBubbleWrapAt(int cell) {
    if (_bubbleWrapController) _bubbleWrapController->AttackAt(cell);
}

void ObstacleLayer::AttackZarUzuziDhieldAt(int cell) {
    if (_zarUzuziDhieldController) _zarUzuziDhieldController->AttackAt(cell);
}

// Without a controller the callback is answered at once with false, so a caller that waits for it
// isn't left hanging. An empty callback is allowed there.
void ObstacleLayer::AttackPretzel(int cell, std::function<void(bool isRemoved)> onAttacked) {
    if (_pretzelController) _pretzelController->Attack(cell, std::move(onAttacked));
    else if (onAttacked) onAttacked(false);
}

// Its block may have gone from under it.
bool ObstacleLayer::CheckPretzel(int cell) {
    // With a block there, the other overload follows the block itself and not the cell.
    if (const Ref<Block> block = LayerManager::it().BlockLayer()->GetBlockAt(cell)) return CheckPretzel(block);
    if (!HasPretzelAt(cell)) return false;
    // HasPretzelAt was true, so the controller exists. The cell is captured by value, as the
    // answer may come after this call has returned.
    _pretzelController->Attack(cell, [cell](bool isRemoved) {
        if (isRemoved) FreeCell(cell, nullptr);
    });
    // True as soon as the hit is taken, even if the pretzel survives it: the caller must then
    // leave the block alone.
    return true;
}

// A null block gives false, the same as a block without a pretzel.
bool ObstacleLayer::CheckPretzel(const Ref<Block>& block) {
    if (!block || !HasPretzelAt(block->Index())) return false;
    _pretzelController->Attack(block->Index(), [block](bool isRemoved) {
        // By the time of the answer the block may be gone or its cell taken by another, so it must
        // still be the one that stands at its own index.
        const bool isThere = block && LayerManager::it().BlockLayer()->GetBlockAt(block->Index()) == block;
        if (isRemoved && isThere) BlockSlidingManager::it().SlideBlock(block, -1, 0);  // no blender was quicker
    });
    return true;
}

// Callers pass null when the cell held no block. Nothing happens if the cell has been filled, or
// the block has moved on, in the meantime.
void ObstacleLayer::FreeCell(int cell, const Ref<Block>& block) {
    BlockLayer& blocks = *LayerManager::it().BlockLayer();
    BlockSlidingManager& sliding = BlockSlidingManager::it();
    if (!block) {
        // A block already on its way counts as well; without that a second one would be sent to
        // the same cell.
        if (!blocks.GetBlockAtOrMovingTo(cell)) sliding.SlideBlockTo(cell, 0);
        return;
    }

    // A block in motion, or one that has left the cell, isn't started a second time.
    if (block->IsStable() && blocks.GetBlockAt(cell) == block) sliding.SlideOrCheckMatch(*block);
}

void ObstacleLayer::DisplayBubbleWrapTension(int groupId) { StartRoutine(Co_DisplayBubbleWrapTension(groupId)); }

Routine ObstacleLayer::Co_DisplayBubbleWrapTension(int groupId) {
    co_await Seconds(0.1);
    // Tested here, since the routine is started whether or not the stage has bubble wrap.
    if (_bubbleWrapController) _bubbleWrapController->DisplayBubbleWrapTension(groupId);
}

void ObstacleLayer::CheckBubbleWrapAllRemoved(int groupId) {
    if (_bubbleWrapController) _bubbleWrapController->CheckAllRemoved(groupId);
}

// Water

void ObstacleLayer::FlowObstacles(int from, int to, float seconds) {
    // With no pretzels the move is still reported, because the waterway waits for it. SinkRise
    // keeps the same rule.
    if (_pretzelController) _pretzelController->Flow(from, to, seconds);
    else PretzelController::ReportMoved();
}

void ObstacleLayer::SinkRise(int sinkingCell, int risingCell, float seconds) {
    if (_pretzelController) _pretzelController->SinkRise(sinkingCell, risingCell, seconds);
    else PretzelController::ReportMoved();
}

// Depth

float ObstacleLayer::GetZPosAt(int cell) const {
    return transform->LocalPosition().z + Coordinate::GetZPosAt(cell, -5, -0.001f);
}

// Each obstacle that is present steps one further forward than the one before: pretzel by 1,
// bubble wrap by 2, shield by 3. If there is no pretzel, the wrap moves by 1 and the shield by 2.
// The steps are taken from the present depth, so a second call on the same obstacles adds to the
// first.
void ObstacleLayer::AdjustObstacleZPosAt(int cell) {
    float step = 0;
    const auto pullForward = [&step](const auto& obstacle) {
        if (!obstacle) return;
        const Vector3 position = obstacle->transform->LocalPosition();
        obstacle->transform->SetLocalPosition({position.x, position.y, position.z - ++step});
    };
    pullForward(GetPretzelObject(cell));
    pullForward(GetBubbleWrapAt(cell));
    pullForward(GetZarUzuziDhieldAt(cell));
}
