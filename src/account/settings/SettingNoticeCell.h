#pragma once

#include <memory>
#include <string>

#include "ui/QORVerticalTableViewCell.h"

class Image;
class Label;
class Sprite;
class Texture;
namespace ServerStatics {
struct Notice;
}

// One notice among the news of the settings. A tap opens its page, if it has one.
class SettingNoticeCell : public QORVerticalTableViewCell {
public:
    void Reset(int key);  // the notice's id
    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void OnDestroy() override { ReleasePicture(); }

private:
    void SetThumnail(const std::string& url);
    void OnPicture(const std::string& url, Ref<Texture> picture);
    void ReleasePicture();
    bool LeadsSomewhere() const;
    void OnLink() const;

    Ref<Image> IMG_icon;
    Ref<GameObject> OBJ_link;  // says that a tap leads somewhere
    Ref<Button> BTN_base;
    Ref<Label> TXT_title, TXT_content;
    std::string _url;      // of the picture that it shows or waits for
    Ref<Sprite> _picture;  // made here
    std::shared_ptr<ServerStatics::Notice> noticeInfo;
};
