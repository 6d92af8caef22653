#include "app/GameConfig.h"

#include "core/ExtensionMethod.h"
#include "data/model/ServerModel.h"
#include "data/model/records/UserFlag.h"
#include "engine/Log.h"
#include "engine/Screen.h"

float GameConfig::ScreenRatio() { return float(Screen::Width()) / float(Screen::Height()); }

GameConfig::EWorldInfo GameConfig::GetWorldInfo() {
    static EWorldInfo latest = world_1;                  // for as long as the server names none, or one unknown here
    const auto flag = ServerModel::Instance().user_flag_set.Get("CURRENT_SEASON");
    if (!flag) return latest;
    const int world = ExtensionMethod::IntValue(flag->value);
    if (world == world_1 || world == world_2 || world == summer_19 || world == halloween_19) latest = EWorldInfo(world);
    else Log::Error("No cachedWorldInfo : " + flag->value);
    return latest;
}
