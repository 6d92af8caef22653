#pragma once

#include <memory>

#include "ui/QORVerticalTableViewCell.h"

class Image;
class Label;
namespace ServerStatics {
struct Notice;
}

// One notice among the news of the settings. A tap opens its page, if it has one.
class SettingNoticeCell : public QORVerticalTableViewCell {
public:
    void Reset(int key);  // the notice's id
    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

private:
    bool LeadsSomewhere() const;

    Ref<Image> IMG_icon;
    Ref<GameObject> OBJ_link;  // says that a tap leads somewhere
    Ref<Button> BTN_base;
    Ref<Label> TXT_title, TXT_content;
    std::shared_ptr<ServerStatics::Notice> noticeInfo;
};
