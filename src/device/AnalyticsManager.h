#pragma once

// Tells how the game is played, where the player has agreed.
// Not built: analytics
class AnalyticsManager {
public:
    enum class EventType { intro_scene_start, intro_scene_end, INGAME_FIRST_ENTERANCE, WORLDMAP_FIRST_ENTERANCE };

    static void SendEvent(EventType /*type*/) {}
    static void Level_N_Start(int /*stage*/) {}
    static void Level_N_Retry(int /*stage*/) {}
    static void Level_N_Clear(int /*stage*/) {}
    static void Level_N_Fail(int /*stage*/) {}
    static void EarnVirtualCurrency(int /*amount*/) {}
};
