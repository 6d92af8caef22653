#pragma once

#include "core/QORBehaviour.h"

// Opens popups of every kind, for whoever works on them.
class PopupSamples : public QORBehaviour {
public:
    void Describe(Fields& field) override;
    void OnButtonEvent(Button& button) override;

protected:
    void Start() override;

private:
    Routine Co_Load();

    Ref<Button> BTN_alert, BTN_question, BTN_stack, BTN_reserved, BTN_toast, BTN_loading;
};
