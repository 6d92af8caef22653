// What the player sends from the team's chat, and the menu in which they find it.

#include <algorithm>

#include "data/model/ServerModel.h"
#include "data/model/records/team/TeamChatInfo.h"
#include "data/model/records/team/TeamHelpInfo.h"
#include "data/model/records/team/TeamInfo.h"
#include "data/model/records/team/TeamUserInfo.h"
#include "data/statics/team/TeamChatMacro.h"
#include "engine/interface/Button.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Image.h"
#include "engine/interface/InputField.h"
#include "engine/interface/Label.h"
#include "engine/motion/Tween.h"
#include "engine/templates/Template.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "server/DecideByState.h"
#include "server/KeptCalls.h"
#include "server/Server.h"
#include "server/UnseenRewards.h"
#include "team/PopupTeamHome.h"
#include "team/TeamSystemHelper.h"
#include "team/chat/ChatData.h"
#include "team/chat/TeamChatMacroPageButton.h"
#include "team/chat/TeamChatTableView.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/FinalButton.h"

using ServerStatics::TeamChatMacro;

// Lines

void TeamChatTableView::ChatMacro_API(int macroId) { Chat_API(int(TeamChat::ChatType::Macro), Text::From(macroId)); }
void TeamChatTableView::ChatText_API(const std::string& text) { Chat_API(int(TeamChat::ChatType::Message), text); }

// The answer brings the chat, so that only the requests are fetched after it. Words that the server hasn't taken stay
// in their field.
void TeamChatTableView::Chat_API(int type, const std::string& content) {
    const auto onAnswered = SimpleLoading::ShowUntil(WhileThere(*this, [this, type](bool isTaken) {
        if (isTaken && type == int(TeamChat::ChatType::Message)) IF_Message->SetText("");
        View_API(UpdateType::Auto, true, true, false);
    }));
    const auto isWritten = [last = LastChatId()] {  // which is 0 before the chat has been read
        return last > 0 && std::ranges::any_of(ServerModel::Instance().team_chat_info_set, [last](const auto& line) {
                   return Text::ParseLong(line.key).value_or(0) > last && TeamSystemHelper::IsMine(*line.value);
               });
    };
    Server& server = Server::Instance();
    server.teamChat_chat(DecideByState({server.teamChat({}, TeamId, LastChatId(), true)}, isWritten, onAnswered),
                         TeamId, type, content, LastChatId(), false);
}

// Hearts

void TeamChatTableView::RequestHeart_API() {
    const auto onAnswered =
        SimpleLoading::ShowUntil(WhileThere(*this, [this](bool) { View_API(UpdateType::Auto, true, false, true); }));
    Server::Instance().teamChat_askHelp(onAnswered, TeamId, false);
}

// The server counts each heart for the team and for whoever gave it. So does the game, until it hears from there again.
static void CountHeart() {
    const ServerModel& player = ServerModel::Instance();
    if (player.my_team_info) player.my_team_info->UpdateHelpCount();
    if (player.my_team_user_info) player.my_team_user_info->UpdateHelpCount();
    const auto& members = player.my_team_user_info_list;
    const auto me = std::ranges::find_if(members, [](const auto& member) { return member->IsMe(); });
    if (me != members.end() && *me != player.my_team_user_info) (*me)->UpdateHelpCount();
}

// The server thanks for each heart once. Without its thanks it had this one already, perhaps from the player's other
// device, and has counted it then.
static const KeptCalls HEARTS(TeamChatTableView::THANKS, [](const Json& asker, const KeptCalls::Answer& answer) {
    if (!answer) return;
    if (const auto chat = GameObject::FindComponent<TeamChatTableView>()) chat->OnHeartGiven(asker.AsInt());
    const std::string thanks = UnseenRewards::PaidFor(answer.data, "team/chat/sendheart");
    if (thanks.empty()) return;
    UnseenRewards::Add(TeamChatTableView::THANKS, thanks);
    CountHeart();
});

// The button is off from now on, so that the next quick tap gives nothing.
void TeamChatTableView::OnHeartGiven(int asker) {
    const auto request = cachedHelpData.Get(Text::From(asker));
    if (!request) return;
    request->isAnswered = true;
    Refresh();
}

// Without an answer the heart goes out again, and the next look at the chat shows it.
void TeamChatTableView::SendHeart_API(int receiver_id, std::function<void()> callback) {
    const auto onTried = SimpleLoading::ShowUntil([self = Ref(this), callback = std::move(callback)](bool isSuccess) {
        if (self) self->View_API(UpdateType::Auto, false, false, false);
        if (isSuccess) callback();
    });
    HEARTS.SendOnce(receiver_id, Server::Instance().teamChat_offerHelp({}, TeamId, receiver_id, UserId, true), onTried);
}

// The menu

bool TeamChatTableView::IsActiveMacroMenu() const { return _isMacroMenuOpen && RT_Macro->gameObject->IsActive(); }

bool TeamChatTableView::ShowMacroMenu() {
    if (IsActiveMacroMenu()) return false;
    ToggleMacroMenu(true);
    TeamPopup->TurnPage();  // its lines lie over the button that opens it
    if (RT_MacroGrid_Page->Children().empty()) CreateMacroPages();
    return true;
}

bool TeamChatTableView::HideMacroMenu() {
    if (!IsActiveMacroMenu()) return false;
    ToggleMacroMenu(false);
    return true;
}

// It comes up from the lower edge of the screen, and the chat makes room for it.
void TeamChatTableView::ToggleMacroMenu(bool showOrHide) {
    constexpr float ROOM = 110;
    constexpr double SLIDE = 0.3;
    _isMacroMenuOpen = showOrHide;
    Transform& menu = *RT_Macro->transform;
    Tween::Kill(menu);
    Tween::Kill(*_rectTransform);
    RT_Macro->gameObject->SetActive(true);
    _macroCanvas->SetSortingLayer(TeamPopup->sortingLayerName());
    _macroCanvas->sortingOrder = TeamPopup->sortingOrder() + 1;

    StretchMacroMenu();
    const Vector3 showPos = menu.LocalPosition(), hidePos = showPos - Vector3(0, RT_Macro->Size().y, 0);

    if (showOrHide) _rectTransform->SetSize(originViewSize - Vector2(0, ROOM));
    else Tween::Size(*_rectTransform, originViewSize, SLIDE).OnComplete([this] { GoToLast(); });
    GoToLast();
    menu.SetLocalPosition(showOrHide ? hidePos : showPos);
    Tween::MoveLocal(menu, showOrHide ? showPos : hidePos, SLIDE).OnComplete([this, showOrHide] {
        RT_Macro->gameObject->SetActive(showOrHide);
    });
}

// Along the lower edge, as wide as the screen
void TeamChatTableView::StretchMacroMenu() {
    const auto screen = _macroCanvas->Root().GetComponent<RectTransform>();
    const Rect edges = screen->WorldRect();
    RT_Macro->SetSize({screen->Size().x, RT_Macro->Size().y});
    RT_Macro->transform->SetPosition({edges.Center().x, edges.y, RT_Macro->transform->Position().z});
}

void TeamChatTableView::FitToWindow() {
    QORVerticalTableView::FitToWindow();
    if (!IsActiveMacroMenu()) return;
    Tween::Complete(*RT_Macro->transform);
    StretchMacroMenu();
}

void TeamChatTableView::CreateMacroPages() {
    for (const int page : TeamChatMacro::GetPages())
        macroPageButton->Instantiate<TeamChatMacroPageButton>(RT_MacroGrid_Page.Get())->Init(page, [this, page] {
            ShowMacroPage(page);
        });
    if (const auto first = RT_MacroGrid_Page->gameObject->GetComponentInChildren<Button>()) first->Click();
}

void TeamChatTableView::ShowMacroPage(int page) {
    for (const auto& grid : {RT_MacroGrid_MacroText, RT_MacroGrid_MacroEmoji})
        for (const auto& old : grid->Children()) GameObject::Destroy(Ref(old->gameObject));
    for (const auto& group : TeamChatMacro::GetGroups(page)) AddMacroButton(*group);
}

void TeamChatTableView::AddMacroButton(const TeamChatMacro& group) {
    Ref<GameObject> button;
    if (group.page == TeamChatMacro::PICTURE_PAGE) {
        button = macroEmojiButton->Instantiate(RT_MacroGrid_MacroEmoji.Get());
        TeamSystemHelper::ShowSprite(button->transform->Children().front()->gameObject->GetComponent<Image>(),
                                     group.message_icon);
    } else if (group.page == TeamChatMacro::TEXT_PAGE) {
        button = macroTextButton->Instantiate(RT_MacroGrid_MacroText.Get());
        button->GetComponentInChildren<Label>()->SetText(ProjectExtensions::Locale(group.group_locale));
    } else {
        return;
    }
    FinalButton::Declare(*button->GetComponent<Button>(), [this, group] {
        if (const auto line = group.PickFromGroup()) ChatMacro_API(line->id);
        HideMacroMenu();
    });
}

void TeamChatTableView::SendTyped() {
    const std::string text = IF_Message->GetText();
    if (Text::Trim(text).empty()) return;
    ChatText_API(text);
    HideMacroMenu();
}
