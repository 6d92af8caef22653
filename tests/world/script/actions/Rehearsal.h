#pragma once

#include "engine/Time.h"
#include "world/Townsfolk.h"
#include "world/script/HVNLuaStateManager.h"
#include "world/script/ScriptEvent.h"
#include "world/script/StoryScripts.h"
#include "world/script/actions/PatientInterface.h"

// Plays screenplays in the town, where Pibbo stands on 29,33.
class Rehearsal : public Townsfolk {
protected:
    void SetUp() override {
        OpenTown();
        pibbo = Put("CHAR_PIBBO", {29, 33});
        interface = PatientInterface::Install();
    }

    static ScriptResult Load(ScriptEvent& into, const std::string& screenplay) {
        InstallScripts({{"scene", screenplay}});
        return into.SetScript(HVNLuaStateManager::Instance().GetScript("scene"), "scene");
    }
    void Begin(const std::string& screenplay) {
        ASSERT_TRUE(Load(graph, screenplay));
        ASSERT_TRUE(graph.StartEvent({}));
    }
    void GoOn(double seconds) {
        for (double passed = 0; passed < seconds && graph.PlayingEvent(); passed += FRAME) {
            graph.Update();
            Frames(1);
        }
    }
    // The seconds that it took.
    double Play(const std::string& screenplay) {
        const double start = Time::scene;
        Begin(screenplay);
        GoOn(30);
        EXPECT_FALSE(graph.PlayingEvent()) << "it never ends: " << screenplay;
        return Time::scene - start;
    }

    ScriptEvent graph;
    Ref<CharacterObject> pibbo;
    Ref<PatientInterface> interface;
};
