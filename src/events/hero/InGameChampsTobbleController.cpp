#include "events/hero/InGameChampsTobbleController.h"

#include <utility>

#include "core/lists/RandomUtil.h"
#include "core/routines/WaitForSignal.h"
#include "data/statics/Setting.h"
#include "engine/Log.h"
#include "engine/templates/Template.h"
#include "engine/values/Text.h"
#include "events/hero/InGameChamsTobbleAttackMotion.h"
#include "events/hero/InGameChamsTobbleInitialMotion.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/effects/BlockEffector.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockBoardManager.h"
#include "puzzle/cycle/BlockRemovalManager.h"
#include "stage/InGameController.h"
#include "stage/InGameTurnCounter.h"
#include "stage/events/InGameSplashAttackTargetFinder.h"
#include "stage/tutorials/InGameTutoManager.h"

// Tobble's turn

static int UsedTurn() { return InGameController::Instance().TurnCounter()->UsedTurn(); }

// The move after which Tobble strikes
static constexpr Setting INGAME_CHAMS_TOBBLE_INVOKING_TURN{"ingame_chams_tobble_invoking_turn", 1};

bool InGameChampsTobbleController::IsTurn() const {
    return !InGameTutoManager::it().IsPlaying() && !_hasActed && UsedTurn() >= INGAME_CHAMS_TOBBLE_INVOKING_TURN();
}

bool InGameChampsTobbleController::IsNextTurn() const {
    return !_hasActed && INGAME_CHAMS_TOBBLE_INVOKING_TURN() == UsedTurn() + 1;
}

// When he isn't ready yet, he has his turn after the next move.
Routine InGameChampsTobbleController::Co_TakeTurn() {
    if (!IsReady()) co_return;
    _hasActed = true;
    WaitForSignal done;
    DisplayAttackMotion(done);
    co_await done.Wait();
}

void InGameChampsTobbleController::DisplayComingIn() {
    if (!_initialMotion) _initialMotion = InGameChamsTobbleInitialMotion::Create();
    _initialMotion->DisplayComingIn();
}

void InGameChampsTobbleController::Clear() {
    if (_initialMotion) GameObject::Destroy(_initialMotion->gameObject);
    if (_attackMotion) GameObject::Destroy(_attackMotion->gameObject);
    _initialMotion = nullptr;
    _attackMotion = nullptr;
}

// The bands that Tobble may clear, rows x columns
static constexpr Setting INGAME_CHAMS_TOBBLE_ATTACK_RANGE_DATA{"ingame_chams_tobble_attack_range_data", "9x3,3x11"};

std::vector<InGameSplashAttackInfo::Size> InGameChampsTobbleController::GetSizeList() {
    std::vector<Size> sizes;
    const std::string text = INGAME_CHAMS_TOBBLE_ATTACK_RANGE_DATA();
    for (const std::string& part : Text::Split(text, ','))
        if (const auto size = Size::Read(part)) sizes.push_back(*size);
    return sizes.empty() ? std::vector{Size{3, 11}} : sizes;
}

// The attack

void InGameChampsTobbleController::DisplayAttackMotion(std::function<void()> onComplete) {
    _onComplete = std::move(onComplete);
    BlockBoardManager::it().HintFinder().ClearHint();
    LayerManager::it().EffectLayer()->StopHint();
    _initialMotion->DisplayAttackMotion([this] { Sweep(); });
}

// The sparks run ahead of him, and the blocks follow.
void InGameChampsTobbleController::Sweep() {
    _attackMotion = InGameChamsTobbleAttackMotion::Create();
    if (!_attackMotion) {
        Log::Error("ChamsTobbleAttackMotion is null");
        return End();
    }
    const InGameSplashAttackInfo area = InGameSplashAttackTargetFinder().FindOneTarget(GetSizeList());
    const Size size = area.size;
    SetAttakData(area.index, size);
    const Vector3 center = GetCenterPos(size);
    BlockEffector& effector = *LayerManager::it().BlockLayer()->Effector();
    effector.DisplayDistortionEffect(center);

    const int source = _attackTargetIndex, direction = _attackDirection;
    const float rotation = _attackRotation;
    _attackMotion->After(0.3f, [&effector, source, direction, rotation, size] {
        effector.DisplayChamsTobbleTileEffect(source, direction, rotation, {float(size.rows), float(size.columns)});
    });
    _attackMotion->After(0.8f,
                         [&effector, center, rotation] { effector.DisplayChamsTobbleRemovalEffect(center, rotation); });
    _attackMotion->After(1,
                         [source, area] { BlockRemovalManager::it().RemoveByChamsTobble(source, area.GetIndice()); });
    _attackMotion->Display(_attackTargetPos, rotation, size, 0.2f, [this] {
        Clear();
        End();
    });
}

void InGameChampsTobbleController::End() {
    if (const auto onComplete = std::exchange(_onComplete, nullptr)) onComplete();
}

// From either end of the band. He stands before it, and looks along it.
void InGameChampsTobbleController::SetAttakData(int index, Size size) {
    constexpr float WIDTH = GameConfig::BLOCK_WIDTH, HEIGHT = GameConfig::BLOCK_HEIGHT;
    const bool fromFirstEnd = RandomUtil::GetRandomTrueFalse();
    _attackTargetIndex = index;
    if (!fromFirstEnd) _attackTargetIndex += size.IsWide() ? size.columns - 1 : BoardSize::columns * (size.rows - 1);
    const Vector3 start = Coordinate::ToBlockPosition(_attackTargetIndex, true);
    const float side = fromFirstEnd ? 1 : -1;
    if (size.IsWide()) {
        _attackTargetPos = {start.x + side * WIDTH, start.y - float(size.rows - 1) * HEIGHT / 2, start.z};
        _attackRotation = side * 90;
        _attackDirection = fromFirstEnd ? EDirection::RIGHT : EDirection::LEFT;
    } else {
        _attackTargetPos = {start.x + float(size.columns - 1) * WIDTH / 2, start.y - side * 1.5f * HEIGHT, start.z};
        _attackRotation = fromFirstEnd ? 0 : 180;
        _attackDirection = fromFirstEnd ? EDirection::BOTTOM : EDirection::TOP;
    }
}

// At the end of the band where he begins.
Vector3 InGameChampsTobbleController::GetCenterPos(Size size) const {
    constexpr float HALF_WIDTH = GameConfig::BLOCK_WIDTH / 2, HALF_HEIGHT = GameConfig::BLOCK_HEIGHT / 2;
    const Vector3 start = Coordinate::ToBlockPosition(_attackTargetIndex, true);
    const Vector3 corner(start.x - HALF_WIDTH, start.y + HALF_HEIGHT, start.z);
    return size.IsWide() ? corner - Vector3(0, float(size.rows) * HALF_HEIGHT)
                         : corner + Vector3(float(size.columns) * HALF_WIDTH, 0);
}
