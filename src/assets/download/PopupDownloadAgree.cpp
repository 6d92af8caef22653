/*
 * Shows the download size and waits for the player's answer. PrevOpen chooses between the texts
 * for waiting and those for playing meanwhile, by a parameter that the opener must set along with
 * the size. Agreeing just closes the popup, and refusing leads to a second question that can quit
 * the game.
 */
#include "assets/download/PopupDownloadAgree.h"

#include "engine/Application.h"
#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "locale/ProjectExtensions.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/SimplePopup.h"

COMPONENT(PopupDownloadAgree);

void PopupDownloadAgree::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, BTN_yes, BTN_no, TXT_content1, TXT_content2, TXT_content3, TXT_content_ingame1, TXT_content_ingame2,
           Boat);
}

void PopupDownloadAgree::PrevOpen() {
    using ProjectExtensions::Locale;
    QorPopup::PrevOpen();
    // Hidden, but still in use: the back key hands this button to OnButtonEvent to ask about
    // leaving.
    BTN_no->gameObject->SetActive(false);
    Boat->Play("rock");

    const bool playsMeanwhile = GetParam<bool>(EParam::B_GOTO_INGAME);
    // One decimal is kept: 12.34 shows as "12.3" in place of "[size]".
    const std::string size = Text::Format("{0:F1}", GetParam<float>(EParam::F_DOWNLOAD_SIZE));
    for (const auto& text : {TXT_content1, TXT_content2, TXT_content3}) text->SetEnabled(!playsMeanwhile);
    for (const auto& text : {TXT_content_ingame1, TXT_content_ingame2}) text->SetEnabled(playsMeanwhile);
    TXT_content_ingame1->SetText(Text::Replace(Locale("DOWNLOAD_AGREE_CONTENT1_INGAME"), "[size]", size));
    TXT_content2->SetText(Text::Replace(Locale("DOWNLOAD_AGREE_CONTENT2"), "[size]", size));
}

void PopupDownloadAgree::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (BTN_yes == &button) Close();
    else if (BTN_no == &button)
        SimplePopup::Confirm({.text = "DOWNLOAD_AGREE_RETRY", .forGood = SimplePopup::EAnswer::NO},
                             [] { Application::Quit(); });
}

// The key reaches every open popup: also this one while its own question lies above it.
void PopupDownloadAgree::OnAndroidBackbutton() {
    if (!IsClosed() && popupManager->topPopup() == this) OnButtonEvent(*BTN_no);
}
