/*
 * Fills a letter with its photo and text before the popup opens, unfolds it once the popup is
 * open, and closes on a press of its button.
 */
#include "events/rewards/PopupLetter.h"

#include "engine/drawing/Sprite.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "ui/popup/PopupAttribute.h"

POPUP(PopupLetter, "Event", PopupAttribute::NO_BARS);

void PopupLetter::PrevOpen() {
    QorPopup::PrevOpen();
    const auto photo = GetParam<Ref<Sprite>>(EParam::LetterPicture);
    IMG_photo->sprite = photo;
    IMG_photo->SetEnabled(bool(photo));
    TXT_content->SetText(GetParam<std::string>(EParam::LetterText));
    // Inactive and at scale 0, the letter stays out of sight until PostOpen activates it and plays
    // "Unfold".
    letter->SetActive(false);
    letter->transform->SetLocalScale(0);
}

void PopupLetter::PostOpen() {
    QorPopup::PostOpen();
    letter->SetActive(true);
    letter->GetComponent<Animator>()->Play("Unfold");
}

void PopupLetter::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    Close();
}

void PopupLetter::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, IMG_photo, TXT_content, BTN_confirm, letter);
}
