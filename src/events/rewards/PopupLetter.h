#pragma once

#include "ui/popup/QorPopup.h"

class Image;
class Label;

// A letter with a photo, with which an event tells its story when it begins.
class PopupLetter : public QorPopup {
public:
    enum class EParam {
        LetterPicture,  // a Ref<Sprite>
        LetterText,     // in the player's language
    };

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;
    void PostOpen() override;

private:
    Ref<Image> IMG_photo;
    Ref<Label> TXT_content;
    Ref<Button> BTN_confirm;
    Ref<GameObject> letter;
};
