#pragma once

#include <map>
#include <memory>
#include <optional>

#include "storage/Stored.h"
#include "ui/popup/QorPopup.h"

class Label;
class Skeleton;
namespace EventHelper {
class EventBase;
}
namespace ServerStatics {
struct ItemPackage;
}

// Tells that the stage is lost, and sells five more moves, dearer each time. Whoever refuses and has something at stake
// in a live event sees it once more, with a warning in place of the goals (PopupInGameFail_Events.cpp).
class PopupInGameFail : public QorPopup {
public:
    enum class EParam {
        I_STAGE_ID,
        B_KEY_KEEP_PLAYABLE,   // false: more moves would not help
        S_RE_OPEN_EVENT_TYPE,  // "12,30": the events to warn of
    };

    static constexpr const char* PARAM_KEY_CLICK_BUTTON = "Clicked_Button";
    static constexpr const char* PARAM_KEY_CLICK_YES = "Yes";  // the player goes on
    static constexpr const char* PARAM_KEY_CLICK_NO = "No";
    static constexpr const char* PARAM_KEY_CLICK_NO_ON_REDUCE_TO_CONTINUE = "No_Recheck";  // after the warning
    // The player wants no more warning of this run of an event.
    static constexpr RoundValue<bool> IS_CHECKED{"PopupStageFail_checked_on_induce_to_continue_{0}"};

    // What a live event shows beside the popup, or in place of the goals as its warning (EventHooks::OnFailPopup,
    // WarnAfterLosing).
    Ref<GameObject> ShowBeside(const char* templatePath);
    Ref<GameObject> Warn(const char* templatePath, const std::string& text);

    void OnButtonEvent(Button& button) override;
    void OnAndroidBackbutton() override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;
    void PostOpen() override;

private:
    bool IsKeepPlayable() const { return GetParam<bool>(EParam::B_KEY_KEEP_PLAYABLE); }
    bool IsReOpened() const { return !_eventsOnReOpen.empty(); }
    void ReadPackages();
    static int GetItemId();
    std::optional<int> GetPrice() const;

    Routine Co_ShowBuyButton();
    void SetContents();
    void PlayCharacter();

    void OnBuyContinue();
    std::optional<Json> SetPlusTurnItem();  // the calls of a continue that was paid
    void OnContinueSent(bool isSent);
    void OnClose();
    void SetRefusal();

    bool IsWarnedOf(int eventId) const;
    void SetEventContents();
    void SetEventReOpenContents();
    void SetLocalData();

    Ref<GameObject> OBJ_addMoves;
    Ref<Button> BTN_close, BTN_buy, BTN_confirm;
    Ref<Label> TXT_content, TXT_price, TXT_add_moves;
    Ref<Label> TXT_toggleText;
    Ref<Transform> RT_MissionBlocks;
    Ref<Toggle> _toggleReOpen;  // "don't warn me again"
    Ref<Skeleton> _character;

    std::vector<int> _eventsOnReOpen;
    const EventHelper::EventBase* _warning = nullptr;                                     // the one of them that shows
    std::map<int, std::shared_ptr<ServerStatics::ItemPackage>> _keepPlayingItemPackages;  // by the item that each sells
};
