/*
 * Turns blasts and combos into gauge fill and spends the fill on cleaners. An amount in units of
 * energy is multiplied by the factor from Init, added to _gaugeData at once and passed to the
 * display when the flying energy arrives. CreateCleaner takes one gauge off, picks a target and
 * lets the display send the figure; the landing callback then ends the creation or begins the
 * next. Init has to come before any charging, since the factor is 0 until then and charges would
 * add nothing.
 */
#include "puzzle/obstacles/cleaner/CleanerEnergyManager.h"

#include "data/statics/Setting.h"
#include "engine/Log.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockRemovalInfo.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "puzzle/obstacles/cleaner/CleanerGaugeUI.h"
#include "puzzle/obstacles/cleaner/GaugeEnergyFactory.h"
#include "puzzle/obstacles/cleaner/GaugeEnergyObject.h"
#include "puzzle/obstacles/cleaner/RobotCleanerManager.h"
#include "puzzle/stage/StageDataManager.h"
#include "sound/SoundManager.h"
#include "stage/InGameController.h"
#include "stage/InGameFlowController.h"
#include "stage/InGameTouchController.h"
#include "stage/display/InGameUI.h"
#include "stage/items/InGameItemManager.h"
#include "stage/tube/EveryoneTubeManager.h"

// The share of the energy that the red cleaner needs
static constexpr Setting RED_CLEANER_ADDITIONAL_GAUGE_RATIO{"red_cleaner_additional_gauge_ratio", 0.4f};

// The units of energy that fill the gauge.
static float EnergyForOneCleaner() {
    // The value of a tube run is taken as it is, without the red share. In other stages a red
    // cleaner lowers the need: a stage value of 10 with the default ratio of 0.4 gives 4 units.
    if (EveryoneTubeManager::it().IsPlaying()) return EveryoneTubeManager::it().GetCleanerMaxValue();
    const float ofStage = StageDataManager::it().stageData.robotCleanerMaxValue;
    if (!InGameItemManager::it().RedCleanerActive()) return ofStage;
    return ofStage * RED_CLEANER_ADDITIONAL_GAUGE_RATIO();
}

// In units of energy.
static float GetSpecialBlockGaugePercent(EBlockRemovalType type) {
    using enum EBlockRemovalType;
    // A type with 0 is turned away by GaugeChargeable, so no energy flies for it. A type that
    // isn't listed gives 0.2, so a new one that must not charge needs its own case.
    switch (type) {
        case SPECIAL_CLEANER_TOUCH:
        case SPECIAL_CLEANER_BOMB:
        case SPECIAL_DOUBLE_BOMB_STEP_1:
        case SPECIAL_DOUBLE_BOMB_STEP_2:
        case SPECIAL_POINT_ATTACKER_REMOVAL:
        case SPECIAL_QUILLON:
        case CHAMS_TOBBLE: return 0;
        case SPECIAL_STRIPE_V:
        case SPECIAL_STRIPE_H:
        case SPECIAL_CROSS:
        case SPECIAL_ZUDAVU_REMOVAL:
        case SPECIAL_TACO_V:
        case SPECIAL_TACO_H:
        case SPECIAL_PIZZA_DRON: return 0.1f;
        default: return 0.2f;
    }
}

static float GetComboGaugePercent(int comboCount) { return comboCount == 1 || comboCount == 2 ? 0.1f : 0.15f; }

CleanerEnergyManager::CleanerEnergyManager() : _gaugeData(CleanerGaugeUI::MIN_VALUE) {}

void CleanerEnergyManager::Init() {
    _robotCleanerPosFinder.Init(true, true);
    _isCreatingCleaner = false;
    const Ref<InGameUI>& display = LayerManager::it().InGameUI();
    const bool goesOn = display && CleanerGaugeUI::KeepsItsFill();
    // Clear puts _gaugeData back to the minimum, so between the levels of a tube run the fill
    // survives only in the display and is read back from there.
    _gaugeData = goesOn ? display->CleanerGaugeUI()->Value() : CleanerGaugeUI::MIN_VALUE;
    const float needed = EnergyForOneCleaner();
    if (needed <= 0) Log::Error("The cleaner's gauge takes no energy in this stage, so it stays empty");
    // With 10 units needed, one unit adds 0.83 / 10 = 0.083, and a blast worth 0.2 units adds
    // 0.0166, so 50 of them fill an empty gauge. A need of 0 or less gives the factor 0, which
    // avoids the division and lets no charge raise the value.
    _gaugeDivideValue = needed > 0 ? CleanerGaugeUI::TOTAL_VALUE / needed : 0;
}

void CleanerEnergyManager::Clear() {
    _isCreatingCleaner = false;
    _gaugeData = CleanerGaugeUI::MIN_VALUE;
    _robotCleanerPosFinder.Clear();
    InGameObjectPoolManager::it().GaugeEnergyFactory().ReleasePool();
}

// Charging

// Cleaners come out of the gauge, so a board without a display earns none.
bool CleanerEnergyManager::GaugeChargeable() {
    return LayerManager::it().InGameUI() && !RobotCleanerManager::IsBeforeCleanerStage() &&
           !InGameController::Instance().Flow()->IsLastpang();
}

// Of what a cleaner runs over, only free special blocks count.
bool CleanerEnergyManager::GaugeChargeable(const BlockRemovalInfo& info) {
    if (!GaugeChargeable() || GetSpecialBlockGaugePercent(info.type) <= 0) return false;
    if (info.type != EBlockRemovalType::REMOVE_BY_CLEANER) return true;
    const LayerManager& layers = LayerManager::it();
    return !layers.ObstacleLayer()->HasLockingBlockObstacleAt(info.srcIndex) &&
           EBlockTypeUtil::IsSpecialBlock(layers.BlockLayer()->GetBlockTypeAtOrMovingTo(info.srcIndex));
}

void CleanerEnergyManager::CreateGaugeEnergy(const BlockRemovalInfo& info) {
    if (!GaugeChargeable(info)) return;
    // The value and the display get the same converted amount, so they agree again once the energy
    // has arrived.
    const float amount = GetConvertedValue(GetSpecialBlockGaugePercent(info.type));
    SetProgressData(amount);
    DisplayEnergyAt(Coordinate::ToBlockPosition(info.srcIndex), amount);
}

bool CleanerEnergyManager::SetComboGaugeData(int comboCount) {
    if (!GaugeChargeable()) return false;
    SetProgressData(GetConvertedValue(GetComboGaugePercent(comboCount)));
    return true;
}

// The amount is worked out anew, so comboCount has to be the one given to SetComboGaugeData, or
// the bar and _gaugeData drift apart. Nothing is checked here: a true result there is what tells
// that a display exists.
void CleanerEnergyManager::CreateComboEnergyAt(Vector3 position, int comboCount) {
    DisplayEnergyAt(position, GetConvertedValue(GetComboGaugePercent(comboCount)));
}

// Uses the same Raised as the display, so both cap the value in the same stages.
void CleanerEnergyManager::SetProgressData(float amount) { _gaugeData = CleanerGaugeUI::Raised(_gaugeData, amount); }

static Routine Co_WaitAndPlaySound(const char* sound) {
    co_await Seconds(GaugeEnergyObject::FIRST_HOP_TIME);
    SoundManager::Instance().PlaySFX(sound);
}

// The display gets the amount in any case: it is the one that asks for the cleaner for which the turn waits.
void CleanerEnergyManager::DisplayEnergyAt(Vector3 position, float amount) {
    const Ref<InGameUI> display = LayerManager::it().InGameUI();
    const auto arrive = [display, amount] {
        // The energy takes time to arrive, and the display may be gone by then.
        if (display) display->UpdateProgressUI(amount);
    };
    const auto energy = InGameObjectPoolManager::it().GaugeEnergyFactory().GetGaugeEnergy(GaugeEnergyFactory::CLEANER);
    if (!energy) return arrive();
    const bool isRed = InGameItemManager::it().RedCleanerActive();
    energy->DisplayEffect(position, display->GetComboGaugePos(),
                          isRed ? "FX1_ScavenserGaugeTrail_0_2" : "FX1_ScavenserGaugeTrail_0_1", arrive);
    energy->StartRoutine(Co_WaitAndPlaySound(isRed ? "FuriousVacuum_Charge" : "RobotVacuum_Charge"));
}

// A new cleaner

bool CleanerEnergyManager::IsFull() const { return CleanerGaugeUI::IsFullAt(_gaugeData); }

void CleanerEnergyManager::CreateCleaner() {
    InGameUI& display = *LayerManager::it().InGameUI();
    InGameController::Instance().Touch()->ClearCleanerData();
    // Set before anything else can ask for a cleaner: CleanerGaugeUI starts no creation while this
    // is true. It stays set through the flight and through a chain of creations.
    _isCreatingCleaner = true;
    _gaugeData -= CleanerGaugeUI::TOTAL_VALUE;
    display.CutProgressBar();

    const int target = _robotCleanerPosFinder.GetAttackTarget();
    // The gauge is already spent at this point. Going through EndCreation clears the flag, or
    // moves on to the next cleaner, although nothing flies.
    if (target < 0) {
        Log::Error("RobotCleanerPosFinder.GetAttackTarget < 0");
        return EndCreation();
    }
    display.FlyCleaner(target, [this, target] {
        // The target that was picked is released, even if the figure has jumped on and landed on
        // another cell.
        _robotCleanerPosFinder.RemoveCurrentTarget(target);
        EndCreation();
    });
}

void CleanerEnergyManager::EndCreation() {
    // A value of 1.8 pays for two cleaners: the first leaves 0.97, which is still full, the second
    // 0.14. Each round takes 0.83 off, so the chain comes to an end.
    if (IsFull()) CreateCleaner();
    else _isCreatingCleaner = false;
}
