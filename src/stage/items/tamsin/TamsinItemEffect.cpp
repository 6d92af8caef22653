#include "stage/items/tamsin/TamsinItemEffect.h"

#include "core/geometry/FlyingPath.h"
#include "core/lists/RandomUtil.h"
#include "engine/Time.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/board/Coordinate.h"

COMPONENT(TamsinItemEffect);

void TamsinItemEffect::Describe(Fields& field) { FIELDS(field, _trailParticle, _endParticle); }

void TamsinItemEffect::Init(Vector2 start) {
    Clear();
    _srcPos = start;
    _trailParticle->transform->SetLocalPosition({start, 0});
}

void TamsinItemEffect::Active(int cell, std::function<void()> onArrived) {
    StartRoutine(Co_Fly(Coordinate::ToBlockPosition(cell), std::move(onArrived)));
}

Routine TamsinItemEffect::Co_Fly(Vector2 end, std::function<void()> onArrived) {
    const float blocksAside = RandomUtil::GetRandomTrueFalse() ? 2 : -2;
    const Vector2 control =
        (_srcPos + end) * 0.5f + Vector2(GameConfig::BLOCK_WIDTH, GameConfig::BLOCK_HEIGHT) * blocksAside;
    _trailParticle->SetActive(true);
    for (float part = 0; part < 1; part += float(Time::delta) / MOVING_TIME) {
        _trailParticle->transform->SetLocalPosition({FlyingPath::Bezier2(_srcPos, control, end, part), 0});
        co_await NextFrame();
    }
    _trailParticle->SetActive(false);
    _endParticle->transform->SetLocalPosition({end, 0});
    _endParticle->SetActive(true);
    onArrived();
}

void TamsinItemEffect::Clear() {
    StopAllRoutines();
    _trailParticle->SetActive(false);
    _endParticle->SetActive(false);
}
