#pragma once

#include "ui/popup/QorPopup.h"

class Label;

// Explains how the jukebox comes together.
class PopupMsgOfferDetailView : public QorPopup {
public:
    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;

private:
    Ref<Label> TXT_detail, TXT_confirm;
};
