#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/routines/CoroutineStarter.h"
#include "engine/values/DateTime.h"
#include "ui/QORVerticalTableView.h"

class Button;
class Canvas;
class InputField;
class Label;
class PopupTeamHome;
class TeamChatMacroPageButton;
class Template;

namespace ServerDatas {
struct TeamHelpInfo;
}
namespace ServerStatics {
struct TeamChatMacro;
}
namespace TeamChat {
struct ChatDataBase;
struct ChatHelpData;
struct ChatMessageData;
}  // namespace TeamChat

// The chat of the player's team, with the newest at the bottom: its lines, and the hearts that members ask for. It
// looks for news by itself, often while people talk and seldom while they don't.
class TeamChatTableView : public QORVerticalTableView {
public:
    enum class UpdateType { None, First, Auto, Manual };

    void Init(PopupTeamHome& teamPopup);
    // Fetches what is new. With goToLast the list goes to its end, even if the player reads further up.
    void View_API(UpdateType updateType, bool goToLast, bool skipRefreshChat, bool skipRefreshHelp);

    // What the player does (TeamChatTableView_Actions.cpp); a refresh follows each.
    void ChatMacro_API(int macroId);
    void ChatText_API(const std::string& text);
    void RequestHeart_API();
    // The callback runs when it was given. What the player gets for it is in UnseenRewards.
    void SendHeart_API(int receiver_id, std::function<void()> callback);
    static constexpr const char* THANKS = "team/thanks";
    void OnHeartGiven(int asker);  // the server has it; the next look at the chat shows it

    // The menu from which lines are written. These two return false when there was nothing to do.
    bool ShowMacroMenu();
    bool HideMacroMenu();
    bool IsActiveMacroMenu() const;

    const Ref<PopupTeamHome>& Popup() const { return TeamPopup; }
    const std::shared_ptr<ServerDatas::TeamHelpInfo>& GetMyHelpData() const { return MyHelpData; }
    float GetCurrentRefreshTime() const { return CurrentRefreshTime; }
    std::string TimeAgo(double tm) const;  // "5 min"

    float GetPositionY(int line, int place) const override;
    void Describe(Fields& field) override;

protected:
    void ResetCell(int line, int place, Ref<QORBaseTableViewCell>& cell) override;
    float GetCellSizeAt(int line) const override;
    void ResetContentSize() override;
    void FitToWindow() override;

private:
    static constexpr double MINUTE = 60;              // seconds, in which a player writes so many lines at most
    static constexpr double REST = 2;                 // seconds after an answer before the player can pull again
    static constexpr float PULL = -0.025f;            // of the list, beyond its end
    static constexpr float READING_FURTHER_UP = 100;  // units

    // The refresh
    Routine Co_ViewAPI(UpdateType updateType, bool goToLast, bool skipRefreshChat, bool skipRefreshHelp);
    void OnViewed(bool isSuccess, UpdateType updateType, bool goToLast);
    Routine Co_UpdateChatView();
    void LookForServer();
    void NextNotice(DateTime date);
    static std::int64_t LastChatId();

    // What has come
    void UpdateView(UpdateType updateType, bool goToLastMessage);
    void TrimChat();
    bool MergeChat(bool isInit);  // these two return whether anything has changed
    bool MergeHelp(bool isInit);
    void RemoveHelp(const std::string& key);
    void AdaptRefreshTime(bool hasNews);
    void SetCurrentRefreshTime(float seconds);
    void TurnHeartNoticeOff();
    void ShowChanges(bool goToLastMessage);
    void GoToLast();
    std::optional<DateTime> CheckChatDelay() const;
    static bool IsDelayed(std::optional<DateTime> until);

    // The menu
    void ToggleMacroMenu(bool showOrHide);
    void StretchMacroMenu();
    void CreateMacroPages();
    void ShowMacroPage(int page);
    void AddMacroButton(const ServerStatics::TeamChatMacro& group);
    void SendTyped();
    void Chat_API(int type, const std::string& content);

    Ref<PopupTeamHome> TeamPopup;
    int UserId = 0, TeamId = 0;

    // By the keys of the records: a line's id, and the id of whoever asks for hearts.
    OrderedMap<std::string, std::shared_ptr<TeamChat::ChatMessageData>> cachedChatData;
    OrderedMap<std::string, std::shared_ptr<TeamChat::ChatHelpData>> cachedHelpData;
    std::vector<std::shared_ptr<TeamChat::ChatDataBase>> sortedChatData;  // both, as they are shown
    std::shared_ptr<ServerDatas::TeamHelpInfo> MyHelpData;
    float _located = 0;  // where the list was last brought to its end

    // Periods are seconds.
    float refreshTimeDefault = 0, refreshTimeMin = 0, refreshTimeMax = 0, refreshTimeRate = 1, CurrentRefreshTime = 0;
    DateTime lastViewTime;
    bool isUpdateByManual = false;  // a request is on its way, or was until just now
    bool isUpdateByAuto = false;    // and the player hasn't asked for it
    bool _isCutOff = false;         // the server can't be reached, and the player has been told
    CoroutineStarter viewApiUpdater, chatViewUpdater;
    std::optional<DateTime> ChatDelayDate;  // until then the player has written enough

    Ref<Label> TXT_loading;  // until the server has answered

    std::vector<std::string> notices;  // text keys, shown in turn
    int period = 0, prevNoticeTimeIndex = 0;
    Ref<GameObject> OBJ_Notice;
    Ref<Label> TXT_Notice;

    Ref<RectTransform> RT_Macro;
    Ref<Canvas> _macroCanvas;
    Ref<Transform> RT_MacroGrid_Page, RT_MacroGrid_MacroText, RT_MacroGrid_MacroEmoji;
    Ref<Template> macroPageButton, macroTextButton, macroEmojiButton;
    Ref<Button> BTN_MacroClose, BTN_MacroDim, BTN_Send;
    Ref<InputField> IF_Message;
    bool _isMacroMenuOpen = false;
    Vector2 originViewSize;
};
