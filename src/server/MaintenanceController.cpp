#include "server/MaintenanceController.h"

#include "core/ExtensionMethod.h"
#include "core/ResourceName.h"
#include "data/model/ServerModel.h"
#include "data/statics/Statics.h"
#include "data/statics/service/Maintenance.h"
#include "engine/objects/Scene.h"
#include "locale/ProjectExtensions.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/SimplePopup.h"

void MaintenanceController::OnEnterFocus(float secondsAway) {
    if (Scene::Active().Name() == ResourceName::SCENE_WORLDMAP && secondsAway >= SECONDS_AWAY_FOR_CHECK)
        CheckMaintenance();
}

// The login's notice goes before the table's, which is used only once.
bool MaintenanceController::CheckMaintenance() {
    const auto announce = [this](const auto& notice, double minutes) {
        const auto start = DateTime::Parse(notice.start);
        return start && Process(notice.GetStatus(), notice.msg, *start, start->AddMinutes(minutes));
    };
    if (const auto notice = ServerModel::Instance().GetMaintenance())
        return announce(*notice, ExtensionMethod::DoubleValue(notice->duration));

    const auto row = Statics::Instance().maintenance.Get(1);
    if (!row) return false;
    Statics::Instance().maintenance.Clear();
    return announce(*row, row->duration);
}

bool MaintenanceController::Process(EStatus status, const std::string& messageKey, DateTime startTime,
                                    DateTime endTime) {
    if (status != EStatus::MAINTENANCE) return false;
    const std::string notice = ProjectExtensions::Locale(messageKey, startTime.ToText("yyyy-MM-dd HH:mm:ss"),
                                                         endTime.ToText("MM-dd HH:mm:ss"));
    // Whoever has left it open reads it once, however often they come back.
    const auto open = PopupManager::Instance().GetPopup<PopupSimple>();
    if (!open || open->GetParam<std::string>(PopupSimple::TEXT) != notice) SimplePopup::Alert(notice);
    return true;
}
