#pragma once

#include "core/QORBehaviour.h"
#include "engine/values/Parameters.h"
#include "events/skin_collect/SkinCollect.h"

class Button;
class Image;
class Label;
class PopupValentine;

// A reward on the way of PopupValentine: items, or a look for the tree.
class PrefabValentineCell : public QORBehaviour {
public:
    // The points are the player's. The next one is that which they reach first.
    void Init(const EventHelper::SkinCollect::Step& step, bool isUpper, int points, bool isNext, PopupValentine& popup);
    void OnButtonEvent(Button& inButton) override;
    void Describe(Fields& field) override;

private:
    void GetSkin();

    Ref<GameObject> OBJ_done, OBJ_lock_stage;
    Ref<Image> IMG_box_skin, IMG_box_item, IMG_icon, IMG_next_top;
    Ref<Image> IMG_arrow_bottom, IMG_arrow_top;  // to the gauge, from above it and from below
    Ref<Image> IMG_lv_status;                    // the mark there
    Ref<Button> BTN_getReward, BTN_next_goal;
    Ref<Label> TXT_reward_name, TXT_lock_stage;

    Ref<PopupValentine> _parent;
    EventHelper::SkinCollect::Step data;
    std::shared_ptr<EventHelper::SkinCollect::Skin> skinData;  // null for items
    bool isBuyable = false;                                    // the player has the points
    const char* ANIM_KEY = "none";                             // of the balloon
};
