#pragma once

#include "ui/popup/QorPopup.h"

class Button;
class Image;
class PrefabPizzaDronCell;
class RectTransform;

// Explains the pizza drone: what it brings at each level, and where the player stands.
class PopupPizzaDron : public QorPopup {
public:
    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;

private:
    Ref<Image> IMG_cursor;
    Ref<Button> BTN_close;
    Ref<RectTransform> RT_dron_layout;
    Ref<PrefabPizzaDronCell> cell;  // all others are copies of it
};
