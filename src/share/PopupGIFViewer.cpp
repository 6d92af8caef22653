#include "share/PopupGIFViewer.h"

#include <utility>

#include "device/VellicorNativeExtension.h"
#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/objects/ComponentClasses.h"

COMPONENT(PopupGIFViewer);

void PopupGIFViewer::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, OBJ_CoverImage, OBJ_Loading, OBJ_title, TXT_title, TXT_upload, TXT_hashTag, BTN_exit, BTN_upload,
           RT_content, RT_contentCover, _image, _sizeFixed);
}

// The bars stay as they are: the recording has locked them.
void PopupGIFViewer::PrevOpen() {
    const auto hashTag = GetParam<std::string>(EParam::S_HASH_TAG);
    if (HasParam(EParam::S_HASH_TAG)) VellicorNativeExtension::Instance().SetTextToSystemClipboard(hashTag);
    TXT_hashTag->SetText(hashTag);
    _image->Play(GetParam<std::string>(EParam::S_FILE_PATH));
}

void PopupGIFViewer::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (BTN_upload != &button && BTN_exit != &button) return;
    SetParam(EParam::B_UPLOAD, BTN_upload == &button);
    Exit();
}

void PopupGIFViewer::OnAndroidBackbutton() {
    SetParam(EParam::B_UPLOAD, false);
    QorPopup::OnAndroidBackbutton();
}

void PopupGIFViewer::Update() {
    using enum GifPlayer::EState;
    const auto state = _image->State();
    if (std::exchange(_imageState, state) == state || state == Pause) return;
    if (state == Loading) FitFrame();
    ShowCover(state == Loading);
}

void PopupGIFViewer::FitFrame() {
    if (!_sizeFixed || _image->PictureWidth() <= 0 || _image->PictureHeight() <= 0) return;
    for (const auto& frame : {RT_content, RT_contentCover})
        frame->SetSize({FITTING_HEIGHT / float(_image->PictureHeight()) * frame->Size().x, frame->Size().y});
}

void PopupGIFViewer::ShowCover(bool show) {
    OBJ_Loading->SetActive(show);
    OBJ_CoverImage->SetActive(show);
}
