#include "team/chat/TeamChatTableView.h"

#include <algorithm>
#include <cmath>

#include "data/TimeManager.h"
#include "data/model/ServerModel.h"
#include "data/model/records/team/TeamNotice.h"
#include "data/model/records/team/TeamUserInfo.h"
#include "engine/Log.h"
#include "engine/interface/Button.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/InputField.h"
#include "engine/interface/Label.h"
#include "engine/interface/ScrollView.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/templates/Template.h"
#include "engine/values/EnumNames.h"
#include "engine/values/Json.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "server/Server.h"
#include "server/ServerRequestManager.h"
#include "storage/ELOCAL_DATA_KEY.h"
#include "team/PopupTeamHome.h"
#include "team/chat/ChatData.h"
#include "team/chat/TeamChatCell.h"

COMPONENT(TeamChatTableView);

using ProjectExtensions::Locale;
using namespace TeamChat;

void TeamChatTableView::Describe(Fields& field) {
    QORVerticalTableView::Describe(field);
    FIELDS(field, TXT_loading, OBJ_Notice, TXT_Notice, RT_Macro, _macroCanvas, RT_MacroGrid_Page,
           RT_MacroGrid_MacroText, RT_MacroGrid_MacroEmoji, macroPageButton, macroTextButton, macroEmojiButton,
           BTN_MacroClose, BTN_MacroDim, BTN_Send, IF_Message);
}

void TeamChatTableView::Init(PopupTeamHome& teamPopup) {
    TeamPopup = &teamPopup;
    UserId = TeamSystemHelper::UserID();
    TeamId = TeamSystemHelper::TeamID();
    refreshTimeDefault = float(TeamSystemHelper::RefreshTimeDefault());
    refreshTimeMin = float(TeamSystemHelper::RefreshTimeMin());
    refreshTimeMax = float(TeamSystemHelper::RefreshTimeMax());
    refreshTimeRate = TeamSystemHelper::RefreshTimeRate();
    SetCurrentRefreshTime(refreshTimeDefault);
    notices = TeamSystemHelper::Notices();
    period = TeamSystemHelper::NoticePeriodTime();
    if (const auto delay = ELOCAL_DATA_KEY::TEAM_CHAT_DELAY.Get(); delay > 0)
        ChatDelayDate = DateTime::FromUnixMilliseconds(delay);

    originViewSize = _rectTransform->Size();
    RT_Macro->gameObject->SetActive(false);
    BTN_MacroClose->onClick = BTN_MacroDim->onClick = [this] { HideMacroMenu(); };
    BTN_Send->onClick = IF_Message->onSubmit = [this] { SendTyped(); };
    _MyScrollRect->onMove = [this](Vector2 place) {
        if (place.y < PULL && !isUpdateByAuto) View_API(UpdateType::Manual, false, false, false);
    };
}

// The refresh

void TeamChatTableView::View_API(UpdateType updateType, bool goToLast, bool skipRefreshChat, bool skipRefreshHelp) {
    viewApiUpdater.Start(*this, Co_ViewAPI(updateType, goToLast, skipRefreshChat, skipRefreshHelp));
}

Routine TeamChatTableView::Co_ViewAPI(UpdateType updateType, bool goToLast, bool skipRefreshChat,
                                      bool skipRefreshHelp) {
    static constexpr const char* NAMES[] = {"None", "First", "Auto", "Manual"};
    // The player waits for the first look, and their arrival on the map may be asking for much.
    while (updateType != UpdateType::First && ServerRequestManager::Instance().IsWaitingForServerResponse())
        co_await NextFrame();
    while (updateType == UpdateType::Manual && isUpdateByManual) co_await NextFrame();
    isUpdateByAuto = updateType != UpdateType::Manual;
    Log::Warning(Text::Format("[팀 채팅] {0} 갱신 ({1}s)", NAMES[int(updateType)], CurrentRefreshTime));

    ServerModel& player = ServerModel::Instance();
    lastViewTime = player.serverTime();
    Json calls = Json::Array();
    if (!skipRefreshChat) {
        if (updateType == UpdateType::First) player.team_chat_info_set.Clear();
        calls.Add(Server::Instance().teamChat({}, TeamId, LastChatId(), true));
    }
    if (!skipRefreshHelp) {
        player.team_help_info_set.Clear();
        const bool isNew = updateType != UpdateType::First;
        calls.Add(Server::Instance().teamChat_helpTeam({}, TeamId, isNew, true));
    }
    if (calls.Count() == 0) co_return;
    const bool isLeader = player.my_team_user_info && player.my_team_user_info->IsLeader();
    if (isLeader) calls.Add(Server::Instance().team_notice({}, true));  // who wants to join
    isUpdateByManual = true;
    const auto onAnswered = WhileThere(*this, [this, updateType, goToLast](bool isSuccess) {
        _isCutOff = !isSuccess && ServerModel::Instance().latestErrorCode() < 0;
        OnViewed(isSuccess, updateType, goToLast);
    });
    Server::Instance().batch(onAnswered, calls);
}

// Also after a failure, when there is nothing new.
void TeamChatTableView::OnViewed(bool isSuccess, UpdateType updateType, bool goToLast) {
    CancelInvokes();
    Invoke(REST, [this] { isUpdateByManual = isUpdateByAuto = false; });
    UpdateView(updateType, goToLast);
    if (isSuccess) TXT_loading->gameObject->SetActive(false);
    if (isSuccess) TurnHeartNoticeOff();
    TeamPopup->SetNewIcons();
    chatViewUpdater.Start(*this, Co_UpdateChatView());
}

Routine TeamChatTableView::Co_UpdateChatView() {
    for (;; co_await Seconds(1)) {
        const DateTime now = ServerModel::Instance().serverTime();
        NextNotice(now);
        TeamPopup->RefreshConversation(ChatDelayDate);
        TeamPopup->RefreshRequestHelp();
        // A time in the future was noted before the clock was set back.
        const double passed = (now - lastViewTime).TotalSeconds();
        if (passed >= 0 && passed <= (_isCutOff ? refreshTimeMax : CurrentRefreshTime)) continue;
        if (_isCutOff) LookForServer();
        else View_API(UpdateType::Auto, false, false, false);
    }
}

// By a call that fails without a popup.
void TeamChatTableView::LookForServer() {
    lastViewTime = ServerModel::Instance().serverTime();
    const auto onAnswered = WhileThere(*this, [this](bool isThere) {
        if (!isThere) return;
        _isCutOff = false;
        View_API(UpdateType::Auto, false, false, false);
    });
    Server::Instance().message_stat(onAnswered, false);
}

std::int64_t TeamChatTableView::LastChatId() {
    const auto& lines = ServerModel::Instance().team_chat_info_set;
    return lines.IsEmpty() ? 0 : Text::ParseLong(lines.Last().key).value_or(0);
}

// Everybody sees the same notice at the same time.
void TeamChatTableView::NextNotice(DateTime date) {
    if (notices.empty() || period <= 0) return;
    const int index = int(date.TimeOfDay().TotalSeconds()) / period;
    if (index == prevNoticeTimeIndex) return;
    prevNoticeTimeIndex = index;
    TXT_Notice->SetText(Locale(notices[size_t(index) % notices.size()]));
    OBJ_Notice->SetActive(true);
}

// What has come

void TeamChatTableView::UpdateView(UpdateType updateType, bool goToLastMessage) {
    const bool isInit = updateType == UpdateType::First;
    if (!IsDelayed(ChatDelayDate)) ChatDelayDate.reset();
    if (ServerModel::Instance().team_chat_force_clear) TrimChat();
    const bool hasChat = MergeChat(isInit), hasHelp = MergeHelp(isInit);
    if (updateType == UpdateType::Auto) AdaptRefreshTime(hasChat || hasHelp);
    if (hasChat || hasHelp) ShowChanges(goToLastMessage);
}

// The server asks for it when the chat has grown too long.
void TeamChatTableView::TrimChat() {
    constexpr size_t LINES_KEPT = 30;
    auto& lines = ServerModel::Instance().team_chat_info_set;
    std::vector<std::shared_ptr<ServerDatas::TeamChatInfo>> newest;
    OrderedMap<std::string, std::shared_ptr<ServerDatas::TeamChatInfo>> kept;
    for (const auto& [id, line] : lines) newest.push_back(line);
    std::ranges::stable_sort(newest, {}, &ServerDatas::TeamChatInfo::created);
    if (newest.size() > LINES_KEPT) newest.erase(newest.begin(), newest.end() - LINES_KEPT);
    for (const auto& line : newest) kept.Set(line->id, line);
    lines = kept;
    cachedChatData.Clear();
}

bool TeamChatTableView::MergeChat(bool isInit) {
    const auto& lines = ServerModel::Instance().team_chat_info_set;
    if (lines.IsEmpty()) return false;
    bool isChanged = cachedChatData.RemoveIf([&](const auto& id, const auto&) { return !lines.Has(id); }) > 0;
    for (const auto& [id, line] : lines) {
        if (const auto known = cachedChatData.Get(id)) {
            isChanged |= known->SetInfo(line);
        } else {
            cachedChatData.Set(id, std::make_shared<ChatMessageData>(line, isInit));
            isChanged = true;
        }
    }
    if (!ChatDelayDate) ChatDelayDate = CheckChatDelay();
    return isChanged;
}

// The requests were forgotten before they were asked for: none at all means that there is no news of them.
bool TeamChatTableView::MergeHelp(bool isInit) {
    const auto& requests = ServerModel::Instance().team_help_info_set;
    if (requests.IsEmpty()) return false;
    std::vector<std::string> closed;
    for (const auto& [asker, shown] : cachedHelpData) {
        const auto request = requests.Get(asker);
        if (!request || request->created != shown->tm() || TeamSystemHelper::IsFull(*request)) closed.push_back(asker);
    }
    for (const std::string& asker : closed) RemoveHelp(asker);

    bool isChanged = !closed.empty();
    for (const auto& [asker, request] : requests) {
        if (TeamSystemHelper::IsFull(*request)) continue;
        if (const auto known = cachedHelpData.Get(asker)) {
            isChanged |= known->SetInfo(request);
        } else {
            cachedHelpData.Set(asker, std::make_shared<ChatHelpData>(request, isInit));
            isChanged = true;
        }
    }
    MyHelpData = requests.Get(Text::From(UserId));
    return isChanged;
}

// Its cell leaves a copy that shrinks away while the list closes up.
void TeamChatTableView::RemoveHelp(const std::string& key) {
    const auto request = cachedHelpData.Get(key);
    cachedHelpData.Remove(key);
    const auto shown = std::ranges::find(sortedChatData, request);
    if (shown == sortedChatData.end()) return;
    request->marked = MarkType::Deleted;
    const auto cells = _enabledCellDic.Get(int(shown - sortedChatData.begin()));
    if (!cells.empty()) Cast<TeamChatCell>(cells.front())->Reset(*this, request, false);
}

void TeamChatTableView::AdaptRefreshTime(bool hasNews) {
    if (!hasNews) SetCurrentRefreshTime(CurrentRefreshTime * refreshTimeRate);
    else if (CurrentRefreshTime > refreshTimeDefault) SetCurrentRefreshTime(refreshTimeDefault);
    else SetCurrentRefreshTime(CurrentRefreshTime / refreshTimeRate);
}

void TeamChatTableView::SetCurrentRefreshTime(float seconds) {
    CurrentRefreshTime = std::min(std::max(seconds, refreshTimeMin), refreshTimeMax);
}

// Once the player has answered everybody, or others have.
void TeamChatTableView::TurnHeartNoticeOff() {
    const auto& news = ServerModel::Instance().team_notice;
    const auto isOpen = [](const auto& entry) {
        const ChatHelpData& request = *entry.value;
        return !request.IsMine() && !TeamSystemHelper::IsFull(*request.info) && !request.HasMyHelp();
    };
    if (!news || !news->CheckNewIconHeart() || std::ranges::any_of(cachedHelpData, isOpen)) return;
    const auto onAnswered = [home = TeamPopup](bool) {
        if (home) home->SetNewIcons();
    };
    Server::Instance().team_noticeOff(onAnswered, "team_notice_heart", false);
}

void TeamChatTableView::ShowChanges(bool goToLastMessage) {
    sortedChatData.clear();
    for (const auto& [id, line] : cachedChatData) sortedChatData.push_back(line);
    for (const auto& [asker, request] : cachedHelpData) sortedChatData.push_back(request);
    std::ranges::stable_sort(sortedChatData, {}, [](const auto& entry) { return entry->tm(); });
    SetTotalCellCount(int(sortedChatData.size()));

    const bool isReading = currentContentLocation() < _located - READING_FURTHER_UP;
    Refresh();
    if (goToLastMessage || !isReading) GoToLast();
}

void TeamChatTableView::GoToLast() {
    if (sortedChatData.empty()) return;
    LocateCell(int(sortedChatData.size()) - 1, ERangeAnchor::CENTER);
    _located = currentContentLocation();
}

// The limit: so many lines a minute, counted from the oldest of them.
std::optional<DateTime> TeamChatTableView::CheckChatDelay() const {
    const int limit = TeamSystemHelper::ChatLimitCount();
    std::vector<double> written;
    for (const auto& [id, line] : cachedChatData)
        if (line->IsMine()) written.push_back(line->tm());
    if (limit < 1 || int(written.size()) < limit) return std::nullopt;

    const DateTime now = ServerModel::Instance().serverTime();
    const DateTime oldest = DateTime::FromUnixMilliseconds(written[written.size() - size_t(limit)]);
    const double wait = std::min(MINUTE, MINUTE - std::trunc((now - oldest).TotalSeconds()));
    if (wait <= 0) return std::nullopt;
    const DateTime until = now.AddSeconds(wait);
    ELOCAL_DATA_KEY::TEAM_CHAT_DELAY.Set(until.UnixMilliseconds());
    return until;
}

// A delay of more than a minute is from before the clock was set back.
bool TeamChatTableView::IsDelayed(std::optional<DateTime> until) {
    if (!until) return false;
    const double left = (*until - ServerModel::Instance().serverTime()).TotalSeconds();
    return left >= 0 && left <= MINUTE;
}

std::string TeamChatTableView::TimeAgo(double tm) const {
    const TimeSpan age = ServerModel::Instance().serverTime() - DateTime::FromUnixMilliseconds(tm);
    const auto count = [](const char* key, const char* place, double number) {
        return Text::Replace(Locale(key), place, Text::From(int(number)));
    };
    if (age.TotalDays() >= 1) return count("BEFORE_DAY_FORMAT", "[day]", age.TotalDays());
    if (age.TotalHours() >= 1) return count("BEFORE_HOUR_FORMAT", "[hour]", age.TotalHours());
    if (age.TotalMinutes() >= 1) return count("BEFORE_MINUTE_FORMAT", "[minute]", age.TotalMinutes());
    return count("BEFORE_SECOND_FORMAT", "[second]", std::max(1.0, age.TotalSeconds()));
}

// The list. Each kind of entry has its own height.

void TeamChatTableView::ResetCell(int line, int, Ref<QORBaseTableViewCell>& cell) {
    const auto& entry = sortedChatData.at(size_t(line));
    Cast<TeamChatCell>(cell)->Reset(*this, entry, entry == sortedChatData.back());
}

float TeamChatTableView::GetCellSizeAt(int line) const {
    if (size_t(line) >= sortedChatData.size()) return currentCellsize();
    return Cast<TeamChatCell>(_templateCell)->GetHeight(sortedChatData[size_t(line)]->form);
}

float TeamChatTableView::GetPositionY(int line, int) const {
    float start = _frontBorder;
    for (int above = 0; above < line; ++above) start += GetCellSizeAt(above) + spaceBetweenLines();
    return -start - GetCellSizeAt(line) / 2;
}

void TeamChatTableView::ResetContentSize() {
    const int last = _lineCount - 1;
    const float length = last < 0 ? 0 : GetCellSizeAt(last) / 2 - GetPositionY(last, 0) + _backBorder;
    _contentRect->SetSize({_contentRect->Size().x, length});
}
