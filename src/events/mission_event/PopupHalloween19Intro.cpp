/*
 * Accepting the invitation sets a user flag before the move to the event's world begins, so it is
 * already set when the scene changes.
 */
#include "events/mission_event/PopupHalloween19Intro.h"

#include "app/LoadingManager.h"
#include "data/model/UserFlagExtension.h"
#include "engine/objects/ComponentClasses.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupAttribute.h"

POPUP(PopupHalloween19Intro, "Event/Halloween19");

void PopupHalloween19Intro::Accept() {
    UserFlagExtension::HALLOWEEN_TUTORIAL_19.Set(true);
    LoadingManager::Instance().MoveWorld(LoadingManager::ESceneType::halloween_19);
}
