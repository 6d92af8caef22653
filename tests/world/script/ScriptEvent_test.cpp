#include "world/script/ScriptEvent.h"

#include <gmock/gmock.h>

#include <set>

#include "Headless.h"
#include "engine/values/Text.h"
#include "world/script/HVNLuaState.h"
#include "world/script/HVNLuaStateManager.h"
#include "world/script/StoryScripts.h"

using testing::ElementsAre;
using testing::HasSubstr;

class ScriptGraph : public Headless {
protected:
    ScriptGraph() { UseTexts("en"); }

    ScriptResult Load(const std::string& screenplay) {
        InstallScripts({{"scene", screenplay}});
        return graph.SetScript(HVNLuaStateManager::Instance().GetScript("scene"), "scene");
    }
    void Start(const std::string& screenplay) {
        ASSERT_EQ(Load(screenplay).error, "");
        static_cast<void>(graph.StartEvent([this](bool isSuccess) { ends.push_back(isSuccess); }));
    }
    void Play(double seconds) {
        for (double time = 0; time < seconds; time += FRAME) {
            Frames(1);
            graph.Update();
        }
    }
    static std::string Played() { return Text::Join(TestSteps::Get().played, " "); }

    // The actions that a screenplay writes, a line for each: its kind, whom it waits for, and the parameter given.
    static std::vector<std::string> Written(const std::string& screenplay, const std::string& parameter = "") {
        InstallScripts({{"scene", screenplay}});
        const auto script = HVNLuaStateManager::Instance().GetScript("scene").state;
        EXPECT_EQ(script->CallIn({"ScriptSet", "scene", "RunCompiledScript"}).error, "");
        const ScriptAnswer answer = script->Call("GetEvent");
        std::vector<std::string> lines;
        for (const auto& [id, action] : answer.Value().Entries()) {
            std::set<std::string> before;
            for (const auto& entry : action["prevIds"].Entries()) before.insert(entry.value.Text());
            lines.emplace_back(Text::Trim(Text::Format("{0} <{1}> {2}", action["eventFunctionName"].Text(),
                                                       Text::Join(std::vector(before.begin(), before.end()), ","),
                                                       action["events"][parameter].Text())));
        }
        return lines;
    }

    // A script that hands over its own table.
    static std::string Raw(const std::string& entries) {
        return "local function A(name, ...) return {eventFunctionName = 'Cue', prevIds = {...}, events = {Name = "
               "name}} "
               "end function GetEvent() local t = OrderedTable() " +
               entries + " return t end";
    }

    ScriptEvent graph;
    std::vector<bool> ends;
};

TEST_F(ScriptGraph, StepsPlayInTurnTogetherAndMeanwhile) {
    Start("cue('a', 1) together(cue('b', 1), inTurn(cue('c', 1), cue('d', 1))) meanwhile(cue('e', 3), cue('f')) "
          "cue('g')");
    for (const char* played : {"a", "a b c", "a b c d", "a b c d e g", "a b c d e g", "a b c d e g"}) {
        Play(0.5);
        EXPECT_EQ(Played(), played);
        EXPECT_THAT(ends, ElementsAre());
        Play(0.5);
    }
    Play(0.5);
    EXPECT_EQ(Played(), "a b c d e g f");
    EXPECT_THAT(ends, ElementsAre(true));
    EXPECT_FALSE(graph.PlayingEvent());
}

TEST_F(ScriptGraph, TheTalkBoxSeatsItsSpeakersAndClosesByItself) {
    EXPECT_THAT(
        Written("pibbo 'A' sound 'Hum' tobble.sad 'B' pibbo.walk(1, 2) together(tamsin 'C', wait(1))", "Motion"),
        ElementsAre("TalkBox <> CHAR_PIBBO:talk1:true:0", "PlaySound <1>",
                    "TalkBox <1,2> CHAR_PIBBO:idle1:false:0,CHAR_TOBBLE:sad1:true:5", "TalkBoxEnd <3>",
                    "ActorMoving <4>", "TalkBox <3,5> NPC_TAMSIN:talk1:true:0", "DelayTime <5>", "TalkBoxEnd <6,7>"));
    EXPECT_THAT(Written("pibbo.walk(1, 2, 3, 4) camera.to(5, 6, 2) pibbo.enter(1, 1) {IndexGrid = '7,8'}", "IndexGrid"),
                ElementsAre("ActorMoving <> 1,2-3,4", "CameraMoving <1> 5,6", "ActorCreation <2> 7,8"));
}

TEST_F(ScriptGraph, ActionsThatCanNeverStartAreLeftOut) {
    Start(
        Raw("t['9'] = A('first') t['2'] = A('second', 9.9) t['3'] = A('never', 77) t['4'] = A('cycle', 4) t['5'] = 0"));
    EXPECT_THAT(ends, ElementsAre());  // not inside the start
    Play(0.1);
    EXPECT_EQ(Played(), "first second");
    EXPECT_THAT(ends, ElementsAre(true));

    Start("");
    EXPECT_THAT(ends, ElementsAre(true, true));

    Start(Raw("t['7'] = A('seven') t['07'] = A('again')"));
    EXPECT_EQ(Played(), "first second seven");
    ExpectLog(ELog::ERROR, "scene에 7 아이디가 중복으로");
}

TEST_F(ScriptGraph, AScriptWithAnErrorHasNoActionsAndNamesItsCause) {
    const std::pair<std::string, std::string> cases[] = {
        {"cue('a')\n\npibbo.wlak(1, 2)", "line 3: attempt to call"},
        {"cue('a')\npibbo.enter(1)", "line 2: a cell is two numbers"},
        {"cue('a') while true do pcall(math.abs, 1) end", "runs too long"},
        {"cue('a'", "line 2:"},
        {"cue('a') action('Dance')", "action 2 (Dance): there is no such kind"},
        {"cue('a', 'long')", "Seconds: long is not a number"},
        {"together(cue('a'), 5)", "part 2 is no step"},
        {Raw("t['1'] = {eventFunctionName = 'Cue'}"), "prevIds"},
        {Raw("t.one = A('a')"), "is no number"},
        {"function GetEvent() return 5 end", "no table"},
        {"function GetEvent() end", "Events = {}"},
    };
    for (const auto& [screenplay, cause] : cases) {
        EXPECT_THAT(Load(screenplay).error, HasSubstr(cause));
        EXPECT_TRUE(graph.PlayDataList().IsEmpty()) << screenplay;
    }
    ExpectLog(ELog::ERROR, "[scene]");
}

TEST_F(ScriptGraph, AnActionThatFailsStopsTheRun) {
    Start("cue('a') {Throws = true}");
    Start("cue('b', 0.1) {Leftover = 1} cue('c') {Throws = true} cue('d')");
    Play(0.5);
    EXPECT_THAT(ends, ElementsAre(false, false));
    EXPECT_EQ(Played(), "b destroy b");
    EXPECT_FALSE(graph.PlayingEvent());
    ExpectLog(ELog::ERROR, "the scenery fell over");
}

TEST_F(ScriptGraph, SkippingEndsWhatPlaysAndTakesPropsAwayBeforeEffects) {
    Start("together(cue('a', 5) {Leftover = 2}, cue('b', 5) {Leftover = 1}) cue('c')");
    graph.SkipAllEvents();
    Play(0.1);
    EXPECT_EQ(Played(), "a b skip a skip b destroy b destroy a");
    EXPECT_THAT(ends, ElementsAre(true));
}

TEST_F(ScriptGraph, ARunBegunInTheCallbackOfTheLastIsNotDisturbedByIt) {
    ASSERT_TRUE(Load("cue('old', 5)"));
    ASSERT_TRUE(graph.StartEvent([this](bool) { Start("cue('new', 1) cue('after')"); }));
    graph.Stop(false);
    TestSteps::Get().finish.at("old")();  // it has the same id as the new one
    Play(0.5);
    EXPECT_EQ(Played(), "old new");
    Play(1);
    EXPECT_EQ(Played(), "old new after");
    EXPECT_THAT(ends, ElementsAre(true));
}
