#include "events/mission_event/PopupHalloween19Intro.h"

#include "app/LoadingManager.h"
#include "core/platform/NetworkHelper.h"
#include "data/model/UserFlagExtension.h"
#include "engine/objects/ComponentClasses.h"
#include "server/Server.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupAttribute.h"

POPUP(PopupHalloween19Intro, "Event/Halloween19");

void PopupHalloween19Intro::Accept() {
    const auto ride = [](bool) { LoadingManager::Instance().MoveWorld(LoadingManager::ESceneType::halloween_19); };
    if (NetworkHelper::IsOnline()) SimpleLoading::Show();  // offline no ride begins that would take it away
    Server::Instance().userflag_update(ride, UserFlagExtension::HALLOWEEN_TUTORIAL_19, "1", false);
}
