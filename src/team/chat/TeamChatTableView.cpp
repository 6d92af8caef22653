#include "team/chat/TeamChatTableView.h"

#include "engine/objects/ComponentClasses.h"

COMPONENT(TeamChatTableView);

void TeamChatTableView::Init(PopupTeamHome& /*teamPopup*/, const Ref<GameObject>& /*parent*/) {}
void TeamChatTableView::View_API(UpdateType, bool /*goToLast*/, bool /*skipRefreshChat*/, bool /*skipRefreshHelp*/) {}
void TeamChatTableView::ShowMacroMenu() {}
void TeamChatTableView::HideMacroMenu() {}
bool TeamChatTableView::IsMacroMenuShown() const { return false; }
void TeamChatTableView::RequestHeart_API() {}
