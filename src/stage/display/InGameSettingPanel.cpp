#include "stage/display/InGameSettingPanel.h"

#include "engine/objects/ComponentClasses.h"
#include "puzzle/board/LayerManager.h"
#include "stage/display/InGameUI.h"

static const bool knowsInGameSettingPanel = ComponentClasses::Add<InGameSettingPanel>("InGameSettingPanel");

void InGameSettingPanel::OnEndBtnClicked() { LayerManager::it().InGameUI()->EndStage(); }
