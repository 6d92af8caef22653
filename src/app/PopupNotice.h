#pragma once

#include <memory>
#include <string>

#include "ui/popup/QorPopup.h"

class Button;
class Image;
class Label;
namespace ServerStatics {
struct Notice;
}

// Shows the notice whose id is the parameter "event_id": a picture from the network, perhaps with a button that
// follows its link. The player can put it away for the rest of the day.
class PopupNotice : public QorPopup {
public:
    // A notice names its picture by an address, or by "WEB_IMAGE:" and a group of the table web_image_url.
    static std::string AddressOfPicture(const std::string& picture);
    static void FollowLink(const ServerStatics::Notice& notice);  // to a web page or to the store

    void Describe(Fields& field) override;
    void OnButtonEvent(Button& button) override;

protected:
    void PrevOpen() override;

private:
    Ref<Image> IMG_notice, IMG_check;
    Ref<Button> BTN_update, BTN_close, BTN_dontToday;
    Ref<Label> TXT_update;
    Ref<GameObject> OBJ_placeholder;  // until the picture is there

    std::shared_ptr<ServerStatics::Notice> _noticeInfo;
};
