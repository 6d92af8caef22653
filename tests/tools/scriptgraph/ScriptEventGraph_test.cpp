/*
 * Plays small screenplays through the script editor and checks the graph that is drawn of them.
 * Open starts a map with the screenplay, adds the SideEditor scene, selects a menu entry and fills
 * in the file name, so editor and graph are set before a test uses them. Reset draws the boxes,
 * Play runs the story, and Progress sums up the colours of the boxes as a short text such as "gy".
 */
#include "tools/scriptgraph/ScriptEventGraph.h"

#include <gmock/gmock.h>

#include "engine/HeldKeys.h"
#include "engine/interface/Image.h"
#include "engine/interface/InputField.h"
#include "engine/interface/RectTransform.h"
#include "engine/objects/Scene.h"
#include "tools/mapeditor/SideEditor.h"
#include "tools/mapeditor/SideEditorMenu.h"
#include "tools/scriptgraph/ScriptEventEditor.h"
#include "tools/scriptgraph/ScriptEventGraphLine.h"
#include "tools/scriptgraph/ScriptEventGraphNode.h"
#include "world/script/StoryOnTheMap.h"

namespace {

class StoryGraph : public StoryOnTheMap {
protected:
    StoryGraph() { Start(true); }

    void Open(const std::string& screenplay) {
        OpenMap({{"tale", screenplay}, {"pc_idle_script", "cue('rest', 100)"}});
        Scene::LoadAdditive("SideEditor");
        Frames(3);
        const auto side = GameObject::FindComponent<SideEditor>();
        ASSERT_TRUE(side);
        GameObject::FindComponent<SideEditorMenu>()->Select(1);
        Frames(1);
        editor = side->ScriptEditor();
        graph = GameObject::FindComponent<ScriptEventGraph>();
        GameObject::Find("fileName")->GetComponent<InputField>()->SetText("tale");
    }
    static std::vector<Ref<ScriptEventGraphNode>> Nodes() { return GameObject::FindComponents<ScriptEventGraphNode>(); }
    // The colours of the boxes, in the order of their ids: "g" done, "y" playing, "-" waiting.
    static std::string Progress() {
        // The map puts the signs in the order of the ids, however the components are found.
        std::map<std::int64_t, char> signs;
        for (const auto& node : Nodes()) {
            const Color color = node->GetComponent<Image>()->color;
            // Red is looked at first, because the yellow of a playing box has green in it too.
            signs[node->id()] = color.r > 0.5f ? 'y' : color.g > 0.5f ? 'g' : '-';
        }
        std::string text;
        for (const auto& [id, sign] : signs) text += sign;
        return text;
    }

    Ref<ScriptEventEditor> editor;
    Ref<ScriptEventGraph> graph;
};

}  // namespace

TEST_F(StoryGraph, AStoryIsDrawnBeforeItPlaysAndFollowedWhileItDoes) {
    Open("cue('one', 1) cue('two', 1)");
    editor->Reset();
    ASSERT_EQ(Nodes().size(), 2u);
    EXPECT_EQ(GameObject::FindComponents<ScriptEventGraphLine>().size(), 1u);
    EXPECT_EQ(Nodes()[0]->Place().AnchoredPosition(), (Vector2{10, -10}));
    EXPECT_EQ(Nodes()[1]->Place().AnchoredPosition(), (Vector2{10, -114}));
    Frames(1);
    EXPECT_EQ(Progress(), "--");
    EXPECT_EQ(Played(), "");

    editor->Play();
    Frames(2);
    EXPECT_EQ(Progress(), "y-");
    // 1.1 seconds take the story past the first cue of one second, and the further second below
    // past the end of the other.
    Wait(1.1);
    EXPECT_EQ(Progress(), "gy");
    EXPECT_FALSE(WorldTouchController::Instance()->TouchEnable());
    Wait(1);
    EXPECT_EQ(Progress(), "gg");
    EXPECT_TRUE(WorldTouchController::Instance()->TouchEnable());

    editor->Play();
    Frames(2);
    editor->Skip();
    // No frame passes after Skip, so the cue that was playing and the touch have to be dealt with
    // at once.
    EXPECT_THAT(Played(), testing::HasSubstr("one skip one"));
    EXPECT_TRUE(WorldTouchController::Instance()->TouchEnable());
}

TEST_F(StoryGraph, TheKeysZoomWithinTheirBounds) {
    Open("cue('one')");
    editor->Reset();
    const Transform* content = Nodes().front()->transform->Parent();
    const auto hold = [&](EHeldKey key) {
        // Thirty frames are enough to run into the bound, so the result is the bound itself: 2
        // going up, 0.3 going down.
        HeldKeys::Hold(key, true);
        Frames(30);
        HeldKeys::Hold(key, false);
        return content->LocalScale().x;
    };
    EXPECT_FLOAT_EQ(hold(EHeldKey::EQUALS), 2);
    EXPECT_FLOAT_EQ(hold(EHeldKey::KEYPAD_MINUS), 0.3f);
}
