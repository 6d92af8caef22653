#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "core/GameConfig.h"
#include "core/platform/QorBuildSettings.h"

// Gives the game these screenplays in the place of its own, behind its real shared code. They have one more step, which
// needs no map, notes its name in TestSteps::played and lasts some seconds:
//
//   cue("a", 0.5)        a third argument names a character; {Throws = true} fails when it is played;
//                        {Leaves = "NAME"} records what TestSteps::leaves has under that name
void InstallScripts(const std::map<std::string, std::string>& screenplays);

class ScriptChanges;

struct TestSteps {
    static TestSteps& Get();

    std::vector<std::string> played;                      // also "skip a" and "destroy a"
    std::map<std::string, std::function<void()>> finish;  // ends the latest step of that name
    std::map<std::string, std::function<void(ScriptChanges&)>> leaves;
};

// While it lives, the game is the one that players get.
struct AsForPlayers {
    AsForPlayers() { Use(QorBuildSettings::DEPLOY::SERVICE); }
    ~AsForPlayers() { Use(before); }

    static void Use(QorBuildSettings::DEPLOY deploy) {
        GameConfig::INGAME_TESTER = true;
        QorBuildSettings::SetDeployForInGameTester(deploy);
        GameConfig::INGAME_TESTER = false;
    }
    const QorBuildSettings::DEPLOY before = QorBuildSettings::Deploy();
};
