#include "app/GameConfig.h"

#include "engine/Screen.h"

float GameConfig::ScreenRatio() { return float(Screen::Width()) / float(Screen::Height()); }
