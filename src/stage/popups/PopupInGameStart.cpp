#include "stage/popups/PopupInGameStart.h"

#include "assets/AssetbundleManager.h"
#include "engine/ComponentClasses.h"
#include "stage/InGameController.h"
#include "stage/InGameDataManager.h"
#include "stage/InGameFlowController.h"
#include "stage/InGameStarter.h"

static const bool knowsPopupInGameStart = ComponentClasses::Add<PopupInGameStart>("PopupInGameStart");

void PopupInGameStart::Describe(Fields& field) {
    QorPopup::Describe(field);
    field("BTN_start", BTN_start);
    field("BTN_close", BTN_close);
}

void PopupInGameStart::OnButtonEvent(Button& button) {
    _isStarting = BTN_start == &button;
    Exit();
}

// After a restart was offered the old stage is still there.
void PopupInGameStart::PostClose() {
    QorPopup::PostClose();
    const InGameDataManager& stage = InGameDataManager::it();
    if (_isStarting && GetParam<bool>(EParam::IS_RESTART)) InGameStarter::Restart();
    else if (_isStarting) InGameStarter::Start(stage.CurrentStageId(), stage.CurrentEpId());
    else if (const auto& flow = InGameController::Instance().Flow()) flow->MoveToWorldMap(false, true);
    else AssetbundleManager::Instance().WaitDownloadAndMoveWorldMap(false);
}
