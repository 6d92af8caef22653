#pragma once

#include <string>

#include "core/QORBehaviour.h"
#include "world/script/ScriptEvent.h"

class ScriptEventGraph;

// Plays a story script on the map, as often as its author likes, and shows its graph. What it changes on the map is not
// recorded, and is gone with the next arrival.
class ScriptEventEditor : public QORBehaviour {
public:
    void Play();
    void Skip();   // ends what plays, at once
    void Reset();  // stops it, and shows the graph of the script that is named, or that of the mission being told

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void OnEnable() override;
    void Update() override;
    void OnDisable() override;  // a script that nobody updates would never give the map back

private:
    bool Load();
    static void ClearMap(bool isClear);  // of the bars, of the idling, and for touches

    Ref<InputField> _folderName, _fileName;  // the group of the world's scripts, such as "lua", and the script
    Ref<Button> _play, _skip, _reset;
    Ref<ScriptEventGraph> _graph;
    ScriptEvent _script;
};
