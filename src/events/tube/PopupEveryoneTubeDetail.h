#pragma once

#include <string>

#include "events/shared/NameTick.h"
#include "ui/popup/QorPopup.h"

class Button;
class Label;
class RectTransform;

// The rules of the tube race. A sign with the five tiers drops into place; each of them says something about itself.
class PopupEveryoneTubeDetail : public QorPopup {
public:
    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;
    void PostOpen() override;

private:
    static std::string BlogUrl();
    void MarkTier();
    void ShowBubble(Button& tier, int number);

    Ref<Image> IMG_show_profile;
    Ref<Button> BTN_close, BTN_confirm, BTN_show_profile, BTN_blog, BTN_t1, BTN_t2, BTN_t3, BTN_t4, BTN_t5;
    Ref<Label> TXT_blog, TXT_bubble;
    Ref<RectTransform> RT_tier_table, RT_tier_box, RT_bubble;
    NameTick _myName;
};
