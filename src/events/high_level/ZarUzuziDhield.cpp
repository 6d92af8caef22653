#include "events/high_level/ZarUzuziDhield.h"

#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "puzzle/obstacles/ObstacleFactory.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "sound/SoundManager.h"

COMPONENT(ZarUzuziDhield);

void ZarUzuziDhield::Describe(Fields& field) { FIELDS(field, _animator); }

void ZarUzuziDhield::Play(const char* state) {
    _animator->Rebind();
    _animator->Play(state);
}

void ZarUzuziDhield::Init(int cell) {
    _index = cell;
    StartRoutine(Co_Init());
}

Routine ZarUzuziDhield::Co_Init() {
    Play("FX1_ZarUzuziDhield_create1");
    co_await Seconds(SECONDS_TO_GROW);
    Play("FX1_ZarUzuziDhield_idle1");
}

void ZarUzuziDhield::Remove() {
    StopAllRoutines();
    StartRoutine(Co_Remove());
}

Routine ZarUzuziDhield::Co_Remove() {
    Play("FX1_ZarUzuziDhield_remove1");
    SoundManager::Instance().PlaySFX("Object_Shield_Remove");
    HoldCell(true);
    co_await Seconds(SECONDS_TO_FREE);
    HoldCell(false);
    SlideOrCheckMatchAt(_index);
    co_await Seconds(SECONDS_TO_VANISH);
    InGameObjectPoolManager::it().ObstacleFactory().PushZarUzuziDhield(this);
}

// The turn isn't over before the freed block has had its chance to fall or match.
void ZarUzuziDhield::HoldCell(bool holds) {
    if (holds == _holdsCell) return;
    _holdsCell = holds;
    BlockStableJudgeManager::it().SetAsBusy(_index, holds, EBlockBusyBy::UNDEFINED);
    if (!holds) BlockStableJudgeManager::it().Look();
}

void ZarUzuziDhield::SlideOrCheckMatchAt(int cell) {
    ObstacleLayer::FreeCell(cell, LayerManager::it().BlockLayer()->GetBlockAt(cell));
}

void ZarUzuziDhield::Clear() {
    HoldCell(false);
    _index = -1;
}
