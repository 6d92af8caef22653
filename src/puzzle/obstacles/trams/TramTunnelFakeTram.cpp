#include "puzzle/obstacles/trams/TramTunnelFakeTram.h"

#include "engine/Time.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/InGameResourceManager.h"
#include "puzzle/blocks/EBlockType.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/board/IndexUtil.h"

COMPONENT(TramTunnelFakeTram);

void TramTunnelFakeTram::Describe(Fields& field) { FIELDS(field, _fakeTramSprite); }

void TramTunnelFakeTram::SetFakeTramSprite(int cell, int cellBefore, int direction) {
    const bool isSideways = direction == EDirection::RIGHT || direction == EDirection::LEFT;
    const bool isEnteredFromBelow =
        direction == EDirection::TOP
            ? cellBefore >= 0 && cell == IndexUtil::GetIndexByDirection(cellBefore, EDirection::TOP)
            : isSideways && cell < cellBefore;
    if (direction == EDirection::BOTTOM) _fakeType = EFakeTramType::TO_BOTTOM;
    else _fakeType = isEnteredFromBelow ? EFakeTramType::TO_LEFT_OR_RIGHT : EFakeTramType::NONE;
    gameObject->SetActive(_fakeType != EFakeTramType::NONE);
}

void TramTunnelFakeTram::SetReadyForFakeTram(ETramType role, int spriteType, bool isInitial) {
    if (_fakeType == EFakeTramType::NONE) return;
    gameObject->SetActive(true);
    if (role == ETramType::NONE) return;

    const bool hasSign =
        spriteType == ETramBlockSpriteType::V_MID_SIGN || spriteType == ETramBlockSpriteType::H_MID_SIGN;
    const char* middle = hasSign ? "middle_1" : "middle_0";
    if (_fakeType == EFakeTramType::TO_LEFT_OR_RIGHT)
        return role == ETramType::TAIL ? Show("tail_0", -35, 0) : Show(middle, -30, 0);
    const float inArch = -GameConfig::BLOCK_HALF_WIDTH;
    if (role == ETramType::HEAD) Show("head_0", 0, isInitial ? inArch : 0);
    else Show(middle, 0, isInitial ? inArch : 2);
}

void TramTunnelFakeTram::Show(const char* picture, float y, float spriteY) {
    _fakeTramSprite->sprite =
        InGameResourceManager::it().GetSprite(Text::Format("blocks_{0}_fake_{1}", int(EBlockType::TRAM), picture));
    _fakeTramSprite->transform->SetLocalPosition({0, spriteY, 0});
    transform->SetLocalPosition({0, y, FAKE_TRAM_Z_POS});
}

void TramTunnelFakeTram::MoveFakeTram(float distance) {
    Vector3 position = transform->LocalPosition();
    if (_fakeType == EFakeTramType::TO_LEFT_OR_RIGHT) position.y += distance;
    if (_fakeType == EFakeTramType::TO_BOTTOM) position.y -= distance;
    transform->SetLocalPosition(position);
}

void TramTunnelFakeTram::SetTemporaryFakeTram(ETramType role, int spriteType, float step) {
    SetReadyForFakeTram(role, spriteType, false);
    StartRoutine(Co_TemporaryMove(step));
}

Routine TramTunnelFakeTram::Co_TemporaryMove(float step) {
    MoveFakeTram(step);
    for (float moved = 0; moved <= TEMPORARY_DISTANCE;) {
        co_await NextFrame();
        moved += step;
        step += TEMPORARY_STEP_GAIN * float(Time::smooth);
        MoveFakeTram(step);
    }
}

void TramTunnelFakeTram::Clear() {
    Hide();
    _fakeType = EFakeTramType::NONE;
    _fakeTramSprite->sprite = nullptr;
}
