#pragma once

#include "core/QORBehaviour.h"

class ScriptEventEditor;

// The developers' panel over the world map, with the story's graph, the missions and the grid. It is a scene,
// "SideEditor", that starts the game and stays; the panel shows on the map alone.
class SideEditor : public QORBehaviour {
public:
    static Ref<SideEditor> Instance() { return _instance; }
    Ref<ScriptEventEditor> ScriptEditor() const { return _scriptEventManager; }

    void OnButtonEvent(Button& button) override;
    void OnToggleEvent(Toggle& toggle) override;
    void Describe(Fields& field) override;

protected:
    void Awake() override;
    void Start() override;
    void Update() override;

private:
    static inline Ref<SideEditor> _instance;

    Ref<ScriptEventEditor> _scriptEventManager;
    Ref<GameObject> _panel, _grid, _cell;
    Ref<Button> BTN_close;  // takes it away until the next start
    Ref<Toggle> _gridSwitch, _cellSwitch;
};
