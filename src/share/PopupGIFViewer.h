#pragma once

#include "share/GifPlayer.h"
#include "ui/popup/QorPopup.h"

class Label;
class RectTransform;

// Plays the finished recording, and asks whether to share it.
class PopupGIFViewer : public QorPopup {
public:
    enum class EParam {
        S_FILE_PATH,
        B_UPLOAD,    // the answer
        S_HASH_TAG,  // goes to the clipboard, for the player's post
    };

    void OnButtonEvent(Button& button) override;
    void OnAndroidBackbutton() override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;
    void Update() override;

private:
    static constexpr float FITTING_HEIGHT = 255;  // of a picture for which the frame is made

    void FitFrame();
    void ShowCover(bool show);

    Ref<GameObject> OBJ_CoverImage, OBJ_Loading, OBJ_title;
    Ref<Label> TXT_title, TXT_upload, TXT_hashTag;
    Ref<Button> BTN_exit, BTN_upload;
    Ref<RectTransform> RT_content, RT_contentCover;
    Ref<GifPlayer> _image;
    GifPlayer::EState _imageState = GifPlayer::EState::None;
    bool _sizeFixed = false;
};
