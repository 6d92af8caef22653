#include "tools/AutoPlayManager.h"

#include "engine/drawing/Camera.h"
#include "engine/templates/Template.h"
#include "engine/values/Random.h"
#include "puzzle/StagePool.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockBoardManager.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "stage/InGameController.h"
#include "stage/InGameTouchController.h"
#include "tools/InGameTesterTouchPointer.h"

static constexpr const char* POINTER = "Prefabs/Ingame/MapTool/InGameTesterTouchPointer";
static constexpr int POINTERS_AT_FIRST = 10;

Vector2 AutoPlayManager::CellInWindow(int cell) {
    return Camera::Main()->WorldToScreen(Coordinate::ToBlockPosition(cell));
}

void AutoPlayManager::Play() {
    _followsHints = false;
    Init();
    _isOn = true;
}

void AutoPlayManager::PlayByHint() {
    Play();
    _followsHints = true;
}

void AutoPlayManager::Stop() { _isOn = _pause = false; }

void AutoPlayManager::Init() {
    _frame = _tryCount = 0;
    _touches.clear();
    _pointers.clear();
}

ETouchResult AutoPlayManager::GetAutoTouchResult() {
    InGameTouchController& touch = *InGameController::Instance().Touch();
    if (_frame == 0 && _followsHints && !IsBoardAtRest()) return ETouchResult::NONE;
    const int step = _frame++;
    if (step == 0) {
        InitTouchPosition();
        DisplayPointer();
        touch.OnTouchBegan(_touches.front());
    } else if (step < LAST_FRAME - 1) {
        if (touch.OnTouchMoved(_touches[size_t(step)]) == ETouchResult::DRAG) return ETouchResult::DRAG;
    } else {
        _frame = 0;
        ++_tryCount;
        if (touch.TouchedBlock() && touch.OnTouchEnded(_touches.back()) == ETouchResult::DRAG_END)
            return ETouchResult::DRAG_END;
    }
    return touch.GetTouchResult();
}

// While blocks fall, the best move of a moment is none in the next.
bool AutoPlayManager::IsBoardAtRest() {
    const BlockStableJudgeManager& judge = BlockStableJudgeManager::it();
    return !judge.StableJudgeRequired() && judge.CheckStable(false) == EBlockStableJudgeResult::STABLE;
}

void AutoPlayManager::InitTouchPosition() {
    _touches.clear();
    if (_followsHints || _tryCount % MATCH_BY_HINT_TIME == 0) {
        if (InitTouchByHint()) return;
        ++_tryCount;
    }
    AddStraightMove(GetTouchPosition(), 100);
}

bool AutoPlayManager::InitTouchByHint() {
    HintFinder& finder = BlockBoardManager::it().HintFinder();
    if (!finder.FindHintBlocks(LayerManager::it().BlockLayer()->GetCurrentBlockTypeStatus())) return false;
    const HintInfo& hint = finder.HintInfo();
    const Vector2 from = CellInWindow(hint.targetIndex);
    if (hint.isSpecialBlock) {
        AddStraightMove(from, 50);
        return true;
    }
    const Vector2 to = CellInWindow(hint.indexToSwap), step = (to - from) / (LAST_FRAME - 2);
    _touches = {from, from + step, from + step * 2, to, to};
    return true;
}

// Somewhere on the board or just beside it.
Vector2 AutoPlayManager::GetTouchPosition() {
    const Vector2 first = Coordinate::ToBlockPosition(0), last = Coordinate::ToBlockPosition(BoardSize::cells - 1);
    const int x = Random::Int(int(first.x) - TOUCH_OUTSIDE_DELTA, int(last.x) + TOUCH_OUTSIDE_DELTA);
    const int y = Random::Int(int(last.y) - TOUCH_OUTSIDE_DELTA, int(first.y) + TOUCH_OUTSIDE_DELTA);
    return Camera::Main()->WorldToScreen(Vector2(float(x), float(y)));
}

// In any direction, done with the first move. The length is below the given one.
void AutoPlayManager::AddStraightMove(Vector2 from, int length) {
    const float x = Random::Float(-1, 1), y = Random::Float(-1, 1);
    const Vector2 to = from + Vector2{x, y} * float(Random::Int(1, length));
    _touches = {from, to, to, to, to};
}

void AutoPlayManager::DisplayPointer() {
    while (int(_pointers.size()) < POINTERS_AT_FIRST && _tryCount == 0) _pointers.push_back(CreatePointer());
    Ref<InGameTesterTouchPointer> pointer = TakeLiving(_pointers);
    if (!pointer) pointer = CreatePointer();
    pointer->transform->SetLocalPosition(Camera::Main()->ScreenToWorld(_touches.front()));
    pointer->MoveTo(Camera::Main()->ScreenToWorld(_touches.back()), _pointers);
}

Ref<InGameTesterTouchPointer> AutoPlayManager::CreatePointer() {
    const Ref<Template> pointer = Template::LoadFor<InGameTesterTouchPointer>(POINTER);
    const auto created = pointer->Instantiate<InGameTesterTouchPointer>(LayerManager::it().EffectLayer()->transform);
    created->gameObject->SetActive(false);
    return created;
}
