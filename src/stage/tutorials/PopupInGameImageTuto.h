#pragma once

#include "ui/popup/QorPopup.h"

class Image;
class Label;

// Explains something in pages of a picture and a few words: the scenes of a tutorial that follow one another as pages.
class PopupInGameImageTuto : public QorPopup {
public:
    static constexpr const char* CLOSED_BY = "CLOSED_BY";  // not in the answer when it was closed from outside
    enum class EInGameImageTutoClosedBy { LAST_PAGE, CLOSE_BUTTON };

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;

private:
    void SetContents();
    void LoadImage(const std::string& path);
    void OnStart();
    void OnClose();

    Ref<Button> _btnStart, _btnClose;
    Ref<Label> _btnText, _txtTitle, _txtContents;
    Ref<Image> _tutoImage;
};
