#include "server/MaintenanceController.h"

#include "core/ExtensionMethod.h"
#include "core/ResourceName.h"
#include "data/model/ServerModel.h"
#include "data/statics/Statics.h"
#include "data/statics/service/Maintenance.h"
#include "engine/objects/Scene.h"
#include "locale/ProjectExtensions.h"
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
    const auto notice = std::make_shared<const std::string>(ProjectExtensions::Locale(
        messageKey, startTime.ToText("yyyy-MM-dd HH:mm:ss"), endTime.ToText("MM-dd HH:mm:ss")));
    // Whoever has left it unread reads it once, however often they come back.
    if (const auto unread = _unread.lock(); unread && *unread == *notice) return true;
    _unread = notice;
    SimplePopup::Alert(*notice, [notice] {});  // which holds it until it has gone
    return true;
}
