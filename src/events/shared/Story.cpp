/*
 * Plays scripts on the world map and keeps the map's own activity off meanwhile. PlayStory is
 * TellStory without the result; both switch the map off before the script starts and on again in
 * its callback.
 */
#include "events/shared/Story.h"

#include "ui/popup/PopupManager.h"
#include "world/WorldMapManager.h"
#include "world/hud/WorldMapUI.h"
#include "world/script/HVNLuaStateManager.h"
#include "world/script/WorldMapScriptEventManager.h"
#include "world/touch/WorldTouchController.h"

namespace EventHelper {

static void SetMapEnabled(const WorldMapManager& map, bool isEnabled) {
    if (const auto touch = WorldTouchController::Instance()) touch->SetTouchEnable(isEnabled);
    map.worldMapUI()->SetWorldMapUIEnable(isEnabled);
    // The interface is enabled first and then its parts are set; both this and the idle events are
    // only wanted on the way back.
    if (isEnabled) map.worldMapUI()->SetWorldMapUI(true, true, false);
    if (isEnabled) map.ScriptEventManager()->StartIdleEvent();
    else map.ScriptEventManager()->StopIdleEvent();
}

void PlayStory(const std::string& script, std::function<void()> callback, bool savesChanges) {
    const auto onEnded = [callback = std::move(callback)](bool) {
        // TellStory calls its callback untested, so an empty one is caught here.
        if (callback) callback();
    };
    TellStory(script, onEnded, savesChanges);
}

void TellStory(const std::string& script, std::function<void(bool isTold)> callback, bool savesChanges) {
    PopupManager::Instance().CloseAll();
    const auto map = WorldMapManager::Instance();
    SetMapEnabled(*map, false);
    const auto onEnded = [map, callback = std::move(callback)](bool isTold) {
        // The map is tested again, since the story may end much later. It is switched on before
        // the callback, which may then close it off for a next story.
        if (map) SetMapEnabled(*map, true);
        callback(isTold);
    };
    map->ScriptEventManager()->PlayScriptForce(onEnded, script, savesChanges, true, false);
}

bool IsStoryHere(const std::string& script) { return bool(HVNLuaStateManager::Instance().GetScript(script).state); }

}  // namespace EventHelper
