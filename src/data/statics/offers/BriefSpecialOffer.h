#pragma once

#include <string>

class Fields;

namespace ServerStatics {

// The offer of one run of the brief-offer event, and how its popup looks.
struct BriefSpecialOffer {
    int id = 0;              // the subevent_id
    int payment_id_aos = 0;  // used on every platform
    int payment_id_ios = 0;
    std::string title_info;       // a text key, or entries such as "text:KEY,pos:...,color:..."
    std::string sale_info;        // entries "pos", "size" and "color"
    std::string contents_images;  // "title:FILE:x:y,character:FILE:x:y"
    std::string extra_images_1, extra_images_2, extra_images_3;  // top left, top right, bottom left
    std::string banner;

    int GetKey() const { return id; }
    void Describe(Fields& field);
};

}  // namespace ServerStatics
