#pragma once

#include "core/QORBehaviour.h"

class UIBanner;
class WorldMapUI;
class WorldMapWeatherManager;

// The world map while it is open. It sleeps through a stage.
// Not built: the world map
class WorldMapManager : public QORBehaviour {
public:
    static Ref<WorldMapManager> Instance() { return nullptr; }  // none when no world map is there

    Ref<WorldMapUI> worldMapUI() const { return nullptr; }
    Ref<UIBanner> uiBanner() const { return nullptr; }
    Ref<WorldMapWeatherManager> WeatherManager() const { return nullptr; }
    bool IsSkinSelectionActive() const { return false; }
    void Hide() {}
    void RemoveAllUpdater() {}
};
