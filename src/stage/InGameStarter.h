#pragma once

#include <string>

#include "engine/SingleValue.h"

class StageData;
namespace ServerStatics {
struct Stage;
}

// The way into a stage, from outside its scene and within it.
class InGameStarter {
public:
    enum class ELastGameType { NORMAL, HIGH_LEVEL, EVERYONE_TUBE };

    // Opens the stage's scene. When the stage can't be read, the player is told and stays where they are.
    static void Start(const std::string& stageId, int episode);
    static void StartEveryoneTube();
    static void Restart();          // the current stage, in its own scene
    static void EndRunningStage();  // before its scene is left; nothing of it goes on

    // Makes a stage the current one. False, with nothing changed, when there is none or it can't be read.
    static bool Load(const std::string& stageId, int episode);

    static ELastGameType LastGameType() { return _lastGameType; }

    // The stage belongs to the ranking event for players who have played all others.
    static bool IsHighLevel() { return _isHighLevel; }
    static void SetHighLevel(bool isHighLevel) { _isHighLevel = isHighLevel; }
    static bool IsHard();  // one of the hard stages among those others
    static bool IsTube() { return _isTube; }
    static void SetTube(bool isTube) { _isTube = isTube; }

private:
    static void SetData(StageData& stage, const ServerStatics::Stage& row);
    static void AddNotAllowedPassiveItem(const ServerStatics::Stage& row);

    static inline SingleValue<ELastGameType> _lastGameType{ELastGameType::NORMAL};
    static inline SingleValue<bool> _isHighLevel{false};
    static inline SingleValue<bool> _isTube{false};
};
