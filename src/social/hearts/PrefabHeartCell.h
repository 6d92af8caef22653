#pragma once

#include <memory>

#include "core/QORBehaviour.h"
#include "engine/values/TimeSpan.h"

class IFriendPicker;
class Image;
class Label;
class Sprite;
namespace ServerDatas {
struct Friend;
}

// The card of a friend. The player can pick those who can be served now; the others show how long they have to wait.
// Friends with a place in the running ranking have a card and a frame of its colours.
class PrefabHeartCell : public QORBehaviour {
public:
    void SetInfo(std::shared_ptr<ServerDatas::Friend> friendInfo, IFriendPicker& parent);
    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

private:
    bool IsAvailable() const;
    TimeSpan TimeToWait() const;
    void CheckSelect(bool selected);
    void SetThumnail();
    void SetRank();
    void AskToDiscard();

    Ref<GameObject> IMG_select1, IMG_select2, IMG_base_disable;
    Ref<Image> IMG_userProfile, IMG_badge;
    Ref<Image> IMG_ranker_frame, IMG_ranker_frame_disable;
    Ref<Button> BTN_base_normal;
    Ref<Button> BTN_discard;                 // on the card of a request
    Ref<Label> TXT_userName, TXT_userLevel;  // the second also counts down
    Ref<Label> TXT_userRank;
    Ref<Sprite> spr_cell_default_enable, spr_cell_default_disable;
    Ref<Sprite> _defaultProfile;

    std::shared_ptr<ServerDatas::Friend> _friendInfo;
    IFriendPicker* _parent = nullptr;  // the popup that it lies in
    bool isSelected = false;
    RoutineHandle _timer;
};
