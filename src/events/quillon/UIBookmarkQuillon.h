#pragma once

#include <memory>
#include <string>

#include "world/hud/bookmarks/UIBookmarkBase.h"

class Canvas;
class CanvasGroup;
class Image;
class Label;
class RectTransform;
class Skeleton;
namespace ServerStatics {
struct PermanentEvent;
struct QuillonQuest;
}  // namespace ServerStatics

// Quillon's errands beside the popup before a stage: the present quest with its progress and reward, and the battery
// that it charges. A finished quest is rewarded here, and the next one fetched. What the server refuses is tried again
// the next time, or when the player taps the button for another quest.
class UIBookmarkQuillon : public UIBookmarkBase {
public:
    Ref<Transform> maskPosition1, maskPosition2;  // what the two steps of its tutorial point at

    void StartBookmark(Ref<PopupInGameStart> popup, Ref<UIBookmark> column) override;
    void UpdateBookmarkInfo() override;
    bool IsBookmarkDisable() override { return remainTime < 0; }

    Routine Co_RefreshInfo(bool skipCheckServer);  // one at a time; the others wait
    bool IsUpToDate() const { return isUpToDate; }

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void OnEnable() override;

private:
    enum class Status { Quest, Ready };

    // Sizes in design units, times in seconds.
    static constexpr float BATTERY_WIDTH = 170, BATTERY_HEIGHT = 34, ICON_Y = 4;
    static constexpr float PROGRESS_WIDTH = 131, PROGRESS_WIDTH_WITH_BONUS = 137, PROGRESS_HEIGHT = 32;
    static constexpr float PROGRESS_WIDTH_GAP = 3, PROGRESS_WIDTH_MIN = 16;
    static constexpr double BATTERY_STEP_DURATION = 0.25, PROGRESS_DURATION = 1, TYPING_DURATION = 1, FADE = 0.25;

    void _Setup();
    void _SetupBattery();
    Routine Co_Setup();
    static Status CurrentStatus();
    void SetUiMode(Status status);

    Routine Co_CheckServer();
    Routine Co_TransiteUI(Status status, bool skipAnimation);
    Routine Co_QuestProcess();
    Routine Co_ShowQuest(ServerStatics::QuillonQuest quest);  // a copy: a reply may replace the table
    Routine Co_ReportStreaks();
    Routine Co_QuestRewardProcess(bool* isPaid);
    Routine Co_ShowRewards(std::string batteries, std::string gift);
    Routine Co_ReadyProcess(bool skipAnimation);

    static float CalculateWidth(float maxWidth, int point, int goal);
    Routine Co_SetProgress(int point, int goal, bool hasBonus);
    Routine Co_SetBattery(bool skipAnimation);
    void ShowGlows();
    Routine Co_Glow(double duration);
    Routine Co_HelpBalloon();

    void AskForOtherQuest();
    void OpenInfo();

    Ref<Image> IMG_questBackground, IMG_questIcon, IMG_questOptionIcon, IMG_questGauge, IMG_batteryGauge;
    Ref<Image> IMG_gaugeLine1, IMG_gaugeLine2, IMG_gaugeLine3, IMG_gaugeLine4, IMG_glow, IMG_glow2;
    Ref<Button> BTN_refresh, BTN_info;
    Ref<Label> TXT_questTitle, TXT_questCount, TXT_questTime, TXT_readyTitle, TXT_readyTime;
    Ref<RectTransform> RT_quest, RT_questGaugeBg, RT_rewardBattery, RT_rewardBonus, RT_helpBalloon, RT_ready;
    Ref<Skeleton> batteryLionSpine, ready3NooklingsSpine, batteryIconSpine;
    Ref<Canvas> batteryLionCanvas;
    Ref<CanvasGroup> helpCanvasGroup;

    std::shared_ptr<ServerStatics::PermanentEvent> e;  // a copy: a reply may replace the table
    int remainTime = 0;                                // seconds; below 0 the bookmark leaves
    bool isInit = false;
    bool isUpToDate = false;      // the server has told what is new since it came
    bool isProcessing = false;    // its button for another quest is deaf
    bool mayAskForQuest = false;  // once after each news from the server, or it would go on for ever
    float stepSize = 1;           // the width of one charge
    int prevBattery = 0;          // as last drawn
};
