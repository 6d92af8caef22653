// Parts of a stage that do nothing yet. Scenes and templates name them already; a part with a source file of its
// own enters itself there.

#include "engine/ComponentClasses.h"
#include "events/tube/InGameEveryoneTubeUI.h"
#include "puzzle/obstacles/cleaner/CleanerGaugeUI.h"
#include "puzzle/obstacles/foreobjects/ForeObjectLayer.h"
#include "puzzle/obstacles/hidden/HiddenObjectLayer.h"
#include "puzzle/obstacles/remotecontrol/RCSenderBeamEffect.h"
#include "stage/display/InGameClearEffect.h"
#include "stage/display/InGameDimmedLayer.h"
#include "stage/display/InGameSettingPanel.h"
#include "stage/items/ItemRemoveAtInfo.h"

[[maybe_unused]] static const bool knowsStageParts[] = {
    ComponentClasses::Add<HiddenObjectLayer>("HiddenObjectLayer"),
    ComponentClasses::Add<ForeObjectLayer>("ForeObjectLayer"),
    ComponentClasses::Add<RCSenderBeamEffect>("RCSenderBeamEffect"),
    ComponentClasses::Add<CleanerGaugeUI>("CleanerGaugeUI"),
    ComponentClasses::Add<ItemRemoveAtInfo>("ItemRemoveAtInfo"),
    ComponentClasses::Add<InGameDimmedLayer>("InGameDimmedLayer"),
    ComponentClasses::Add<InGameSettingPanel>("InGameSettingPanel"),
    ComponentClasses::Add<InGameClearEffect>("InGameClearEffect"),
    ComponentClasses::Add<InGameEveryoneTubeUI>("InGameEveryoneTubeUI"),
};
