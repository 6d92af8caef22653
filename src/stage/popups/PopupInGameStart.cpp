#include "stage/popups/PopupInGameStart.h"

#include "app/ResourceName.h"
#include "assets/AssetbundleManager.h"
#include "engine/objects/ComponentClasses.h"
#include "locale/ProjectExtensions.h"
#include "stage/InGameController.h"
#include "stage/InGameFlowController.h"
#include "stage/InGameStarter.h"
#include "stage/records/InGameDataManager.h"

static const bool knowsPopupInGameStart = ComponentClasses::Add<PopupInGameStart>("PopupInGameStart");

void PopupInGameStart::Describe(Fields& field) {
    QorPopup::Describe(field);
    field("BTN_start", BTN_start);
    field("BTN_close", BTN_close);
    field("TXT_title", TXT_title);
}

void PopupInGameStart::PrevOpen() {
    QorPopup::PrevOpen();
    const int stage = ResourceName::GetReverseStageID(InGameDataManager::it().CurrentStageId());
    TXT_title->SetText(ProjectExtensions::Locale("STAGE_NUMBER", stage));
}

// A stage that may be begun anew is still there, and has to be left first.
void PopupInGameStart::OnButtonEvent(Button& button) {
    const bool isStarting = BTN_start == &button;
    Exit();
    const InGameDataManager& stage = InGameDataManager::it();
    const Ref<InGameFlowController>& flow = InGameController::Instance().Flow();
    if (isStarting) {
        if (GetParam<bool>(EParam::IS_RESTART)) InGameStarter::Restart();
        else InGameStarter::Start(stage.CurrentStageId(), stage.CurrentEpId());
    } else if (flow) {
        flow->MoveToWorldMap(false, true);
    } else {
        AssetbundleManager::Instance().WaitDownloadAndMoveWorldMap(false);
    }
}
