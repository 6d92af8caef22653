#pragma once

#include "ui/QORVerticalTableView.h"

class PopupTeamHome;

// The chat of the player's team, with the hearts that its members ask for.
// Not built: team chat
class TeamChatTableView : public QORVerticalTableView {
public:
    enum class UpdateType { None, First, Auto, Manual };

    void Init(PopupTeamHome& teamPopup, const Ref<GameObject>& parent);
    void View_API(UpdateType updateType, bool goToLast, bool skipRefreshChat, bool skipRefreshHelp);

    // The ready-made lines.
    void ShowMacroMenu();
    void HideMacroMenu();
    bool IsMacroMenuShown() const;

    void RequestHeart_API();
};
