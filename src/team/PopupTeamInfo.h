#pragma once

#include "ui/popup/QorPopup.h"

class Button;
class Image;
class Label;
class RectTransform;
class TeamInfoMemberTableView;
namespace ServerDatas {
struct TeamInfo;
}

// A team's card. Players join a team here and leave it here, and its leader gets to the settings.
class PopupTeamInfo : public QorPopup {
public:
    enum class EParam { isMyTeamInfo };  // a bool: the player's own team, else the one that was fetched last

    static void OpenTeam(int teamId, bool isMyTeam);  // fetches it first; a toast says that it is no more
    static bool IsMyTeam(int teamId);

    void ResetTeamInfo();

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;
    void PostOpen() override;

private:
    const ServerDatas::TeamInfo* Shown() const;  // null once the player has left it
    void ShowNarrow();
    void ShowButton(const Ref<Button>& button, float x);

    void Join();
    void LookForAnswer();
    void SetProfileAndJoinTeam();
    void SendJoin(const std::string& nickname, bool showsPicture);
    void AskToLeave();
    void Leave();
    void OpenSettings();

    bool _isMyTeamInfo = false;
    Ref<GameObject> OBJ_team_info_header, OBJ_member_list, IMG_locked;
    Ref<TeamInfoMemberTableView> _memberTableView;
    Ref<Image> IMG_emblum;
    Ref<Label> TXT_member_list, TXT_team_name, TXT_team_intro;
    Ref<Label> TXT_public, TXT_level, TXT_total_help, TXT_score, TXT_score_icy;
    Ref<Button> BTN_close, BTN_confirm, BTN_join, BTN_setting, BTN_exit;
    Ref<RectTransform> RT_bg, RT_team_info, RT_intro;
};
