#pragma once

#include <vector>

#include "core/QORBehaviour.h"

class RectTransform;
class ScriptEvent;
class ScriptEventGraphLine;
class ScriptEventGraphNode;

// Draws the actions of a story script: a box for each, in rows by how many others come first, and a line from each to
// those that wait for it. While the script plays, the boxes are coloured and the view follows. The keys + and - zoom.
class ScriptEventGraph : public QORBehaviour {
public:
    // Without a script of its own it shows that of the mission that is being told.
    void Show(Ref<ScriptEvent> script);
    void Reset();  // draws the script anew
    void Sort();
    void DrawLines();

    void Describe(Fields& field) override;

protected:
    void Update() override;

private:
    static constexpr int MOST_ROWS = 1000;  // for actions that wait for a missing one, or for each other
    static constexpr float ZOOM_STEP = 0.1f, SMALLEST_ZOOM = 0.3f, LARGEST_ZOOM = 2;

    const ScriptEvent& Script() const;
    void Zoom(float step);
    void ShowProgress();

    Ref<ScriptEventGraphNode> _nodeTemplate;
    Ref<ScriptEventGraphLine> _lineTemplate;
    Ref<RectTransform> _parent;  // the content that scrolls
    Vector2 _space{200, 120};    // from one box to the next
    Vector2 _margin{10, 10};

    Ref<ScriptEvent> _script;
    std::vector<Ref<ScriptEventGraphNode>> _nodes;
    std::vector<Ref<ScriptEventGraphLine>> _lines;
};
