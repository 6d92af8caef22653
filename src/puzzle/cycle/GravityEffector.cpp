/*
 * Shows the way of gravity as arrows that appear wave after wave. Init walks from the starting
 * cells and sorts what it reaches into _indiceInfo, where entry n holds the cells n steps from a
 * start. ShowEffect plays these waves as a routine on the runner it is given. The waves are worked
 * out once, from the directions that GravityManager has during Init, while each arrow reads its
 * direction again when it is drawn.
 */
#include "puzzle/cycle/GravityEffector.h"

#include <algorithm>

#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/blocks/effects/EffectPool.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/GravityManager.h"
#include "stage/InGameController.h"
#include "stage/InGameFlowController.h"
#include "stage/InGamePassedTimeManager.h"
#include "stage/tutorials/InGameTutoManager.h"

static bool Holds(const std::vector<int>& cells, int cell) { return std::ranges::find(cells, cell) != cells.end(); }

void GravityEffector::Init(const GravityEffectData& data) {
    static constexpr int ARROWS_AT_ONCE = 10;
    _data = data;
    _indiceInfo.clear();
    std::vector<int> way;
    for (const int cell : data.StartingIndice()) AddFrom(cell, 0, way);

    EffectPool::it().Preload(EInGameEffect::GRAVITY_DIRECTION, ARROWS_AT_ONCE);
    InGamePassedTimeManager::it().AddInteractedCallback(DELAY_FOR_DISPLAYING_EFFECT,
                                                        WhileThere(*this, [this] { DisplayEffectOnIdle(); }));
}

void GravityEffector::Clear() {
    _data = {};
    _indiceInfo.clear();
    _displaying.Stop();
}

// A way ends where the gravity turns, unless it jumps on from there. Ways that meet go on as one.
void GravityEffector::AddFrom(int cell, size_t wave, std::vector<int>& way) {
    // The way holds the cells from the start to here. A cell met again on it is a loop, which a
    // jump back could cause, and the walk would never end without this test.
    if (Holds(way, cell)) return;
    // Each call goes one wave deeper than a wave that exists already, so a single new entry is
    // enough.
    if (wave == _indiceInfo.size()) _indiceInfo.emplace_back();
    // Ways merge only when they arrive in the same wave. A cell that is reached after 2 steps and
    // after 5 is put into both waves and lights up twice.
    if (Holds(_indiceInfo[wave], cell)) return;
    _indiceInfo[wave].push_back(cell);

    const GravityManager& gravity = GravityManager::it();
    const int next = gravity.GetNextIndex(cell);
    if (next < 0) return;
    way.push_back(cell);
    const int direction = gravity.GetGravityAt(cell), nextDirection = gravity.GetGravityAt(next);
    // An end point has the value of its direction plus END_POINT_DELTA, so the walk enters it as
    // part of the same way. Seen from the end point, a next cell with the plain direction no
    // longer matches, and such a way goes on by a jump.
    if (nextDirection == direction || nextDirection == direction + EDirection::END_POINT_DELTA)
        AddFrom(next, wave + 1, way);
    for (const GravityEffectData::Jump& jump : _data.AtoBIndice())
        if (jump.from == cell)
            for (const int to : jump.to) AddFrom(to, wave + 1, way);
    // Takes the cell off again, so that the caller's next branch starts with its own way only.
    way.pop_back();
}

void GravityEffector::ShowEffect(Transform& parent, Component& runner) {
    // A run that is still going is not started a second time, which would draw its arrows twice.
    if (_indiceInfo.empty() || _displaying || InGameController::Instance().Flow()->IsLastpang() ||
        InGameTutoManager::it().IsPlaying())
        return;
    _displaying = runner.StartRoutine(Co_DisplayEffect(&parent));
}

void GravityEffector::DisplayEffectOnIdle() {
    if (const Ref<EffectLayer>& layer = LayerManager::it().EffectLayer()) ShowEffect(*layer->transform, *layer);
}

Routine GravityEffector::Co_DisplayEffect(Ref<Transform> parent) {
    for (size_t wave = 0; wave < _indiceInfo.size(); ++wave) {
        // The pause comes before each wave, so the first one is delayed as well.
        co_await Seconds(DELAY_FOR_EACH_EFFECT);
        for (const int cell : _indiceInfo[wave]) DisplayArrow(cell, *parent);
    }
}

void GravityEffector::DisplayArrow(int cell, Transform& parent) {
    int direction = GravityManager::it().GetGravityAt(cell);
    // End points are drawn like plain cells of their direction. A cell that fails the next test
    // gets no arrow but keeps its place in the wave, so the timing of the others stays the same.
    if (EDirectionUtil::IsEndPointDirection(direction)) direction -= EDirection::END_POINT_DELTA;
    if (!EDirectionUtil::IsTopRightBottomLeft(direction)) return;
    EffectPool::it().Play(EInGameEffect::GRAVITY_DIRECTION, parent, Coordinate::ToBlockPosition(cell), "FX1_gravity1",
                          int(EDirectionUtil::DirectionToDegree(direction)));
}
