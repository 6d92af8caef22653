#pragma once

#include "events/shared/NameTick.h"
#include "ui/popup/QorPopup.h"

class Button;

// The rules of an event with a ranking, the tick that shows the player's name to others, and a way to a page that tells
// more. Its template begins like Prefabs/UI/Event/RoundRules and has the texts.
class RulesPopup : public QorPopup {
public:
    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    virtual EventHelper::EventBase& Event() const = 0;
    virtual std::string PageAddress() const { return ""; }  // of a page that tells more; "" for none

    void PrevOpen() override;

private:
    Ref<Image> IMG_check;
    Ref<Button> BTN_check_agree, BTN_see_detail;  // the latter only with a page
    NameTick _myName;
};
