#pragma once

#include <string>
#include <vector>

#include "core/QORBehaviour.h"

class Image;
class RectTransform;

// A reward on the gauge of a mission event's popup. A tap shows what is in it.
class MissionEventRewardIcon : public QORBehaviour {
public:
    // The ids name items, or the mission that is the last reward.
    void SetRewardItems(const std::string& item_ids, const std::string& bundlePath, bool isFinalReward);
    void Place(float x, float scale, bool isMarked);

    void OnClickBubble();
    void OnButtonEvent(Button&) override { OnClickBubble(); }
    void Describe(Fields& field) override;

private:
    Ref<GameObject> AddItem(int index);

    Ref<Image> _rewardImg;
    Ref<GameObject> _rewardIcon;  // of the first item; the others are copies
    Ref<RectTransform> _layout;
    Ref<GameObject> OBJ_mark, OBJ_body;
    std::vector<Ref<GameObject>> _copies;
};
