/*
 * Checks the description of an object: its path, its classes and the template file that it came
 * from. Install has to come before the templates are copied, since the origin is noted at that
 * moment. Template::onCopied is static and would outlive the test, so each test empties it at the
 * end.
 */
#include "tools/WhatIsThis.h"

#include "Headless.h"
#include "engine/drawing/Screen.h"
#include "engine/interface/RectTransform.h"
#include "engine/objects/Scene.h"
#include "engine/templates/Template.h"

// What a player sees counts, not what takes touches.
TEST_F(Headless, AThingUnderThePointerNamesItsTemplateAndItsClasses) {
    WhatIsThis::Install();
    const auto popup =
        Template::FromText("Tests/PopupNotice.template", "PopupNotice:\n"
                                                         "  Canvas\n"
                                                         "  CanvasScaler\n"
                                                         "  Background:  size=640,420\n"
                                                         "    Image\n"
                                                         "    Title:  size=300,60\n"
                                                         "      Label  text=\"Hello\"  takesTouches=false\n"
                                                         "    Over:  size=640,420\n"
                                                         "      Image  color=#ffffff00\n")
            ->Instantiate();
    // One frame lets the canvas lay out its children before a point is looked up.
    Frames(1);
    const Vector2 middle = Vector2(float(Screen::Width()), float(Screen::Height())) / 2;
    // Three things lie under the middle. Over is the last and takes touches, but its colour has an
    // alpha of 00, so it is passed by. Title is seen above Background and is named although it
    // takes no touches.
    EXPECT_EQ(WhatIsThis::At(middle), "PopupNotice/Background/Title: Label\n    from Tests/PopupNotice.template");
    popup->SetActive(false);
    EXPECT_EQ(WhatIsThis::At(middle), "");
    Template::onCopied = nullptr;
}

TEST_F(Headless, WhatASceneBringsAlongComesFromItsFile) {
    WhatIsThis::Install();
    Scene::Load("Popups");
    Frames(2);
    const std::string button = WhatIsThis::Describe(*GameObject::Find("BTN_question"));
    // Only the end is compared, as the classes before it don't matter here. The button was not
    // instantiated by the test but came with the scene, and still knows its file.
    EXPECT_TRUE(button.ends_with("\n    from content/scenes/Popups.template")) << button;
    Template::onCopied = nullptr;
}

TEST_F(Headless, ATemplateIsNamedAsItsFileIs) {
    WhatIsThis::Install();
    // The path is asked for in small letters, but the description gives it with the capitals of
    // the file's real name.
    const auto button = Template::Load("prefabs/ui/common/buttongreen")->Instantiate();
    EXPECT_TRUE(WhatIsThis::Describe(*button).ends_with("\n    from content/Prefabs/UI/Common/ButtonGreen.template"))
        << WhatIsThis::Describe(*button);
    Template::onCopied = nullptr;
}
