#pragma once

#include <array>
#include <memory>

#include "core/routines/CoroutineStarter.h"
#include "engine/Math.h"
#include "engine/motion/Tween.h"
#include "team/chat/ChatData.h"
#include "ui/QORVerticalTableViewCell.h"

class Button;
class Image;
class Label;
class RectTransform;
class TeamChatTableView;

// An entry of the team's chat. The cell has a part for each kind, and shows one of them; other members' stand on the
// left, the player's own on the right.
class TeamChatCell : public QORVerticalTableViewCell {
public:
    using Entry = std::shared_ptr<TeamChat::ChatDataBase>;

    void Reset(TeamChatTableView& view, const Entry& entry, bool isLast);
    float GetHeight(TeamChat::ChatType cellType) const;

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

private:
    // Where things stand on the left; on the right it is the other way round.
    static constexpr float PROFILE_X = -347, PART_X = -48, DATE_X = 275;

    void ShowProfile();
    void SetupStatusType(const TeamChat::ChatMessageData& line);
    void SetupMessageType(const TeamChat::ChatMessageData& line);
    void SetupMacroType(const TeamChat::ChatMessageData& line);
    void SetupHelpType(const TeamChat::ChatHelpData& request);
    void ShowSlots(const TeamChat::ChatHelpData& request);
    void PlaceBubble(const Ref<RectTransform>& part, const Ref<Image>& bubble, const Ref<Label>& name);
    void PlaceMacro(bool hasText, bool hasIcon);
    void ShowDate(const Ref<Label>& date);
    Routine Co_RefreshDate(Ref<Label> date);
    float OnSide(float left) const { return data->IsMine() ? -left : left; }

    void PlayMark(bool isLast);
    void CashRewardEffect(Vector3 source);

    Ref<TeamChatTableView> tableView;
    Entry data;
    CoroutineStarter chatDateUpdater;
    Tween tweener;

    Ref<RectTransform> RT_Profile, RT_StatusCell, RT_MessageCell, RT_MacroCell, RT_HelpCell;
    Ref<Image> IMG_Profile, IMG_Message, IMG_Macro, IMG_MacroIcon, IMG_Help;
    Ref<Label> TXT_Status, TXT_Message, TXT_MessageContent, TXT_MessageDate, TXT_Macro, TXT_MacroContent, TXT_MacroDate,
        TXT_Help;

    // Five members can answer a request.
    Ref<Image> IMG_Heart1, IMG_Heart2, IMG_Heart3, IMG_Heart4, IMG_Heart5;
    Ref<GameObject> heartParticle;
    Ref<Button> BTN_SendHeart, BTN_GoMessageBox;
    Ref<GameObject> BTN_SendHeart_disable;
};
