#include "stage/StagePreload.h"

#include "engine/templates/Template.h"
#include "puzzle/InGameResourceManager.h"

Routine StagePreload::Co_LoadIngameResources() {
    InGameResourceManager::it().LoadResources();
    Template::Load("Prefabs/UI/Popup/InGame/Contents/MissionItemDetail");
    co_await NextFrame();
    co_await NextFrame();
}
