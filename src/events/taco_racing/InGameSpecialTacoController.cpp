#include "events/taco_racing/InGameSpecialTacoController.h"

#include "core/ExtensionMethod.h"
#include "data/statics/Statics.h"
#include "data/statics/Systems.h"
#include "engine/values/Random.h"
#include "stage/tutorials/InGameTutoManager.h"

void InGameSpecialTacoController::Init() {
    _ratio = ExtensionMethod::Get(Statics::Instance().systems, "ingame_special_taco_ratio", DEFAULT_RATIO);
}

bool InGameSpecialTacoController::IsCreatable(int /*type*/) const {
    return !InGameTutoManager::it().IsPlaying() && Random::Float() <= _ratio;
}
