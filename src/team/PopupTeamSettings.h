#pragma once

#include <string>
#include <vector>

#include "ui/popup/QorPopup.h"

class Button;
class Image;
class InputField;
class Label;
class TeamEmblumCell;

// The form in which a player founds a team, and in which its leader changes it later; the name stays.
class PopupTeamSettings : public QorPopup {
public:
    enum class EParam { IsTeamCreate };  // a bool

    void LevelUp(int count);
    void LevelDown(int count);
    void SetPublic(bool isOn);  // else the leader decides who comes in
    void SetEmblums(bool isInit);
    void SetEmblum(int index);

    void OnButtonEvent(Button& button) override;
    void OnInputFieldEnd(InputField& field) override;
    void OnAndroidBackbutton() override;  // closes the emblems first, and keeps what was typed
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;

private:
    bool IsFit(const InputField& field) const;
    static constexpr int EMBLEMS = 10;

    void SetLabels();
    void ShowNewTeam();
    void ShowMyTeam();
    void WireLevelButtons();
    void ShowLevel();
    void SaveSettings();

    // Founding: the checks, the player's profile, the call.
    void CreateTeam();
    void CheckName();
    void AskForProfile();
    void SendTeam(const std::string& nickname, bool showsPicture);
    static int Price();

    bool isPublic = true, isTeamCreate = false;
    int cur_level = 40;                   // the stage that players must have reached
    int min_level = 40, max_level = 999;  // what the buttons can choose
    int cur_emblum = 1;
    std::vector<Ref<TeamEmblumCell>> emblumList;

    Ref<InputField> IF_teamName, IF_introduce;
    Ref<Button> BTN_teamName, BTN_inputIntroduce;
    Ref<Image> IMG_emblum;
    Ref<Button> BTN_selectEmblum, BTN_cancelEmblum;
    Ref<GameObject> OBJ_selectEmblum, OBJ_EmblumIconCell, RT_emblum_layout, OBJ_purse;
    Ref<Button> BTN_public, BTN_nonPublic;
    Ref<GameObject> IMG_check_public, IMG_check_nonPublic;
    Ref<Label> TXT_level;
    Ref<Button> BTN_level_down_10, BTN_level_down, BTN_level_up, BTN_level_up_10;
    Ref<Label> TXT_title, TXT_price;
    Ref<Button> BTN_createTeam, BTN_confirm, BTN_close;
};
