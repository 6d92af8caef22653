#pragma once

#include "engine/objects/Object.h"

class Image;
namespace EventHelper {
class EventBase;
}

// The tick "show my name" in the rules of an event with a ranking. The popup hands over its picture of the tick in
// PrevOpen, and passes on the taps of BTN_check_agree:
//
//   _myName.Show(IMG_check);
//   if (BTN_check_agree == &button) return _myName.Change(EventHelper::Punch::It(), raceId);
class NameTick {
public:
    enum class ESays { SHOW_MY_NAME, HIDE_MY_NAME };

    void Show(Ref<Image> check, ESays text = ESays::SHOW_MY_NAME);
    // Tells the server, which needs a network. Nothing happens while an answer is awaited.
    void Change(EventHelper::EventBase& event, int raceId = 0);

private:
    void Draw();

    Ref<Image> _check;
    ESays _text = ESays::SHOW_MY_NAME;
    bool bShowMyNickName = false;
};
