#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/Math.h"
#include "ui/QORHorizontalTableViewCell.h"

class Button;
class Image;
class Label;
class Skeleton;

namespace ServerStatics {
struct Minimap;
}

// The card of a world: its picture and name, and for an event's world how far the player has come and how long it
// stays open. A tap takes them there.
class MinimapCell : public QORHorizontalTableViewCell {
public:
    enum class STATUS { comingsoon, low_level, playing, closed };

    // A card of this world is listed, and a tap on it would start the ride.
    static bool CanEnter(const std::string& worldId);

    // During a tutorial only the card of its world takes taps.
    void Init(std::shared_ptr<ServerStatics::Minimap> minimap, const std::string& tutorialWorldId);
    void SetGage(bool isAllClear);

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

private:
    static constexpr Vector2 FULL_GAGE{174, 20};

    static STATUS StatusOf(const ServerStatics::Minimap& world);
    void ShowWhetherHere();
    void ShowEvent();
    Routine Co_Timer();
    void Enter() const;

    Ref<GameObject> OBJ_gage_base, OBJ_remainTime, OBJ_closed, OBJ_closed_mini;
    Ref<Image> IMG_world, IMG_comingsoon, IMG_allClear, IMG_eventEffect, IMG_newIcon, IMG_base;
    Ref<Label> TXT_title, TXT_percent, TXT_remainTime;
    Ref<RectTransform> RT_gage;
    std::vector<Color> _fontColor;  // of the title: for an event's world, for one of the story
    Ref<Button> _button;
    Ref<Skeleton> m_skeleton;  // "you are here"

    std::string world_id;
    STATUS _status = STATUS::playing;
    std::shared_ptr<ServerStatics::Minimap> _minimap;
    RoutineHandle _timer;
};
