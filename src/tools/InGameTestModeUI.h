#pragma once

#include <string>

#include "core/QORBehaviour.h"
#include "engine/drawing/Sprite.h"

class Button;
class Image;
class Label;

// Developers' buttons beside the board. Players never see them.
class InGameTestModeUI : public QORBehaviour {
public:
    void Init();  // shows the panel in the builds that the server's settings name

    void SetTestText(const std::string& text);  // "" hides it
    void SetTestImage(Ref<Sprite> picture);
    void ShowBGLayer(bool visible);

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

private:
    static bool IsWanted();
    void ShowFreeMove();
    void Fail();

    Ref<Label> _freeMoveText, _testText;
    Ref<Image> _testImage;
    Ref<Button> BTN_freeMove, BTN_reset, BTN_clear, BTN_fail, BTN_test, BTN_background;
};
