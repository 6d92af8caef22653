/*
 * Fills a label on the world map with details for testers, and switches its own object off in a
 * SERVICE build or without the developer option.
 */
#include "world/hud/WorldMapUserId.h"

#include "app/StartOptions.h"
#include "core/GameConfig.h"
#include "core/platform/QORCommon.h"
#include "core/platform/QorBuildSettings.h"
#include "data/model/ServerModel.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Text.h"

COMPONENT(WorldMapUserId);

void WorldMapUserId::Start() {
    using enum QorBuildSettings::DEPLOY;
    const auto deploy = QorBuildSettings::Deploy();
    gameObject->SetActive(deploy != SERVICE && StartOptions::Given().developer);
    const auto label = GetComponent<Label>();
    if (!gameObject->IsActiveSelf() || !label) return;
    // Kinds other than DEV and DEV_STABLE read "QA". Version 1.2.3 of a DEV build, with a tester
    // and id 42, gives "1.2.3 D(T) 42".
    const char* build = deploy == DEV ? "D" : deploy == DEV_STABLE ? "DS" : "QA";
    label->fontSize = 16;
    label->SetText(Text::Format("{0} {1}{2} {3}", QORCommon::CLIENT_VERSION_FOR_DISPLAY(), build,
                                GameConfig::DEV_TESTER() ? "(T)" : "", ServerModel::Instance().user_id()));
}
