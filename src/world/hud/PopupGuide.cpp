#include "world/hud/PopupGuide.h"

#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "locale/ProjectExtensions.h"

COMPONENT(PopupGuide);

void PopupGuide::Describe(Fields& field) {
    TouchDetectPopUp::Describe(field);
    FIELDS(field, _images, _contents);
}

void PopupGuide::PrevOpen() {
    static constexpr const char* TEXTS[] = {"GUIDE_HEARTS",   "GUIDE_VASES",   "GUIDE_GOLD",
                                            "GUIDE_MISSIONS", "GUIDE_LETTERS", "GUIDE_STORY"};
    TouchDetectPopUp::PrevOpen();
    const int type = GetParam<int>(EParam::TYPE);
    for (int i = 0; i < int(_images.size()); ++i) _images[i]->SetEnabled(i == type);
    if (type < 0 || type > STORY) return;
    _contents->SetText(ProjectExtensions::Locale(TEXTS[type]));
    if (type != STORY) return;
    const Vector3 place = _contents->transform->LocalPosition();
    _contents->transform->SetLocalPosition({place.x, STORY_TEXT_Y, place.z});
}
