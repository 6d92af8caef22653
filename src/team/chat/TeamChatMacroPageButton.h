#pragma once

#include <functional>

#include "core/QORBehaviour.h"

class Button;
class Image;

// Opens a page of ready-made lines. It stands among the buttons of the other pages.
class TeamChatMacroPageButton : public QORBehaviour {
public:
    void Init(int pageKey, std::function<void()> action);
    void Activate();  // this page is open, and no other
    void SetStatus(bool isActive);

    void Describe(Fields& field) override;

private:
    Ref<Image> IMG_IconOff, IMG_IconOn;
    Ref<GameObject> RT_Off, RT_On;
    Ref<Button> button;
    int _pageKey = 0;
};
