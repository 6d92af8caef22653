/*
 * Shows consecutive tutorial scenes as pages of one popup. InGameTutoManager knows which scene is
 * current, so the popup keeps no page number and fetches its texts and picture again after each
 * step. The start button moves on to the next page or, on the last one, closes; the close button
 * ends the scene at once. Both leave their reason under CLOSED_BY before they call Close().
 */
#include "stage/tutorials/PopupInGameImageTuto.h"

#include "engine/Log.h"
#include "engine/files/Resources.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/GameObject.h"
#include "locale/ProjectExtensions.h"
#include "stage/tutorials/InGameTutoManager.h"
#include "stage/tutorials/InGameTutoSceneData.h"
#include "ui/BalancedLines.h"

COMPONENT(PopupInGameImageTuto);

void PopupInGameImageTuto::Describe(Fields& field) {
    QorPopup::Describe(field);
    field("BTN_start", _btnStart);
    field("BTN_close", _btnClose);
    field("TXT_start", _btnText);
    field("TXT_title", _txtTitle);
    field("TXT_content", _txtContents);
    field("IMG_picture", _tutoImage);
}

void PopupInGameImageTuto::PrevOpen() {
    QorPopup::PrevOpen();
    SetContents();
}

void PopupInGameImageTuto::SetContents() {
    const InGameTutoImagePopupData* page = InGameTutoManager::it().GetImagePopupData();
    // Without page data the widgets keep what they showed before.
    if (!page) return;
    _txtTitle->SetText(ProjectExtensions::Locale(page->titleId));
    _btnText->SetText(ProjectExtensions::Locale(page->buttonTextId));
    SetBalancedText(*_txtContents, ProjectExtensions::Locale(page->descTextId));
    if (page->type == InGameTutoImagePopupData::WITHOUT_PICTURE) _tutoImage->gameObject->SetActive(false);
    else if (page->type == InGameTutoImagePopupData::WITH_PICTURE) LoadImage(page->imagePath);
}

void PopupInGameImageTuto::LoadImage(const std::string& path) {
    // An earlier page without a picture may have switched the object off.
    _tutoImage->gameObject->SetActive(true);
    // The sprite of the page before stays when the new one is missing.
    if (!Resources::Has(path)) return Log::Error("texture is NULL");
    _tutoImage->sprite = Resources::Load<Sprite>(path);
}

void PopupInGameImageTuto::OnButtonEvent(Button& button) {
    // A late press on a closed popup would otherwise still move the tutorial on.
    if (IsClosed()) return;
    if (_btnStart == &button) OnStart();
    else if (_btnClose == &button) OnClose();
}

void PopupInGameImageTuto::OnStart() {
    InGameTutoManager& tutorial = InGameTutoManager::it();
    if (!tutorial.IsNextScenePopup()) {
        SetParam(CLOSED_BY, EInGameImageTutoClosedBy::LAST_PAGE);
        return Close();
    }
    // Has to come before SetContents(), which reads whatever scene is current.
    tutorial.SetNextPopupScene();
    SetContents();
    Tween::PunchScale(*_tutoImage->transform, {0.04f, 0.04f, 0}, 0.25, 4);
}

void PopupInGameImageTuto::OnClose() {
    // The last page only closes the popup; this button also has the manager close the scene.
    InGameTutoManager::it().CloseScene();
    SetParam(CLOSED_BY, EInGameImageTutoClosedBy::CLOSE_BUTTON);
    Close();
}
