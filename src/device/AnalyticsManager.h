#pragma once

// Tells how the game is played, where the player has agreed.
// Not built: analytics
class AnalyticsManager {
public:
    static void Level_N_Start(int /*stage*/) {}
    static void Level_N_Retry(int /*stage*/) {}
    static void Level_N_Clear(int /*stage*/) {}
    static void Level_N_Fail(int /*stage*/) {}
    static void EarnVirtualCurrency(int /*amount*/) {}
};
