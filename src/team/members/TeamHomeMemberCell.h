#pragma once

#include <string>
#include <vector>

#include "engine/Math.h"
#include "ui/QORVerticalTableViewCell.h"

class Animator;
class Button;
class Canvas;
class Image;
class Label;
class PopupTeamHome;
class RectTransform;
namespace ServerDatas {
struct MyTeamUserInfo;
}

// A member of the player's team, or somebody who would like to be one. A tap on the level opens a balloon that tells
// the stages from the points of the icy night.
class TeamHomeMemberCell : public QORVerticalTableViewCell {
public:
    void Init(const ServerDatas::MyTeamUserInfo& member, PopupTeamHome& parent, bool kickMode);
    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

private:
    static constexpr float WIDTH = 756, WIDTH_BESIDE_BUTTON = 710, HEIGHT = 78;
    static constexpr float APPLICANT_LEVEL_X = -398, LEVEL_X = -128, ICON_TO_LEVEL = 66;
    enum ELook { OTHER, ME, APPLICANT };  // places of the colours

    void ShowNumbers(const ServerDatas::MyTeamUserInfo& member);
    void ShowAs(ELook look);
    void Approve(bool isWelcome);
    void AskToRemove();

    Ref<RectTransform> RT_base;
    Ref<Image> IMG_profile, IMG_level;
    Ref<GameObject> IMG_leader, IMG_newIcon, IMG_help;
    Ref<Label> TXT_userName, TXT_help, TXT_level;
    Ref<Button> BTN_level, BTN_kick, BTN_approve, BTN_reject;

    Ref<GameObject> RT_balloon_body;
    Ref<Label> TXT_balloon_level, TXT_balloon_zaruzuzid;
    Ref<Animator> _balloon;
    Ref<Canvas> _balloonCanvas;

    std::vector<Color> _color_bg, _color_font;
    Ref<PopupTeamHome> _parent;
    int user_id = 0;
    std::string userName;  // encrypted
};
