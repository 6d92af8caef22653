#include "world/script/StoryScripts.h"

#include <gtest/gtest.h>

#include "assets/Installed.h"
#include "engine/Single.h"
#include "engine/files/Files.h"
#include "world/script/BaseScriptEventData.h"
#include "world/script/HVNLuaState.h"
#include "world/script/HVNLuaStateManager.h"

namespace {

class Cue : public ScriptEventData::BaseScriptEventData {
public:
    void Parse(const ScriptValue& inArg) override {
        _name = Convert(inArg, "Name", "");
        _leaves = Convert(inArg, "Leaves", "");
        _seconds = Convert(inArg, "Seconds", 0.f);
        _throws = Convert(inArg, "Throws", false);
        _leftover = ELeftover(Convert(inArg, "Leftover", 0));
    }
    std::vector<std::string> GetParams() const override {
        return {"Name", "Leaves", "Seconds", "Throws", "Leftover", "ActorName"};
    }

    void Play() override {
        if (_throws) throw std::runtime_error("the scenery fell over");
        TestSteps::Get().played.push_back(_name);
        TestSteps::Get().finish[_name] = Completion();
        if (_seconds <= 0) OnComplete();
    }
    void Update(float seconds) override {
        if ((_seconds -= seconds) <= 0) OnComplete();
    }
    void Skip() override {
        TestSteps::Get().played.push_back("skip " + _name);
        OnComplete();
    }
    void Record(ScriptChanges& changes) const override {
        if (!_leaves.empty()) TestSteps::Get().leaves.at(_leaves)(changes);
    }
    ELeftover Leftover() const override { return _leftover; }
    void Destroy() override { TestSteps::Get().played.push_back("destroy " + _name); }

private:
    std::string _name, _leaves;
    float _seconds = 0;
    bool _throws = false;
    ELeftover _leftover = ELeftover::NOTHING;
};

class ActorCue : public Cue, public ScriptEventData::I_HasActor {
    void Parse(const ScriptValue& inArg) override {
        Cue::Parse(inArg);
        ActorName = Convert(inArg, "ActorName", "");
    }
};

[[maybe_unused]] const bool areCuesKnown = Cue::AddKind<Cue>("Cue") && Cue::AddKind<ActorCue>("ActorCue");

}  // namespace

TestSteps& TestSteps::Get() { return Single<TestSteps>(); }

void InstallScripts(const std::map<std::string, std::string>& screenplays) {
    const auto built = HVNLuaStateManager::Decrypt(Files::Read(Files::FindContent("cdn/data/lua.txt").value()).value());
    std::string text = built.value().substr(0, built->find("\nScriptSet['") + 1);
    text += "function cue(name, seconds, actor)\n"
            "    return action(actor and 'ActorCue' or 'Cue', {Name = name, Seconds = seconds, ActorName = actor})\n"
            "end\n";
    for (const auto& [name, source] : screenplays)
        text += HVNLuaState::ConvertToScriptSet(
            "function script_start() end function RunCompiledScript() " + source + "\nend\n", name);
    InstallDataFile("lua", text);
    const ScriptResult result = HVNLuaStateManager::Instance().Init();
    ASSERT_TRUE(result) << result.error;
}
