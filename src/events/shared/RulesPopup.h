#pragma once

#include <string>

#include "events/shared/NameTick.h"
#include "ui/popup/QorPopup.h"

class Button;
class Label;

// The rules of an event with a ranking, and the tick that shows the player's name to others. Its template begins like
// Prefabs/UI/Event/RoundRules.
class RulesPopup : public QorPopup {
public:
    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    virtual EventHelper::EventBase& Event() const = 0;
    virtual std::string Texts() const = 0;  // "POPUP_REGATTA_DETAIL" for its _TITLE and _CONTENT_1 to _CONTENT_4
    virtual int RaceId() const { return 0; }

    void PrevOpen() override;

private:
    Ref<Image> IMG_check;
    Ref<Button> BTN_close, BTN_confirm, BTN_check_agree;
    Ref<Label> TXT_title, TXT_confirm, TXT_content_1, TXT_content_2, TXT_content_3, TXT_content_4;
    NameTick _myName;
};
