#pragma once

#include "engine/interface/Button.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "ui/popup/QorPopup.h"

// What a search for Wendel has brought.
// Not built: wendel
class PopupWendelReward : public QorPopup {
public:
    enum class EParam { S_REWARD_ITEM_IDS, B_UPDATE_FROM_SERVER_DATA, B_IS_FIND_WENDEL };

    Ref<Button> BTN_close;

    void Describe(Fields& field) override {
        QorPopup::Describe(field);
        FIELDS(field, BTN_close);
    }
    void OnButtonEvent(Button&) override { Exit(); }
};

COMPONENT(PopupWendelReward);
