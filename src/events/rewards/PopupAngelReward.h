#pragma once

#include <array>
#include <deque>
#include <functional>
#include <optional>
#include <vector>

#include "engine/motion/Tween.h"
#include "ui/popup/OrderData.h"
#include "ui/popup/QorPopup.h"

class AllClearRewardIcon;
class Image;
class Label;
class ParticleSystem;
class RectTransform;
class Skeleton;
namespace UnseenRewards {
struct Reward;
}

// How the live events hand over their rewards: three friends float in around them, the player taps, the rewards fly
// to their counters, and it closes. It grants nothing; its caller does.
//
//   using enum PopupAngelReward::EParam;
//   PopupAngelReward::Show(onClose, true, {Parameters{{S_REWARD_ITEM_IDS, "1:0:100"}, {S_TITLE, "RACE_WON"}}});
//
// Each table of parameters is one page. PopupAngelReward_Content.cpp builds the pages.
class PopupAngelReward : public QorPopup {
public:
    enum class EParam {
        S_REWARD_ITEM_IDS,          // "1:0:100,5:0:3"
        S_REWARD_BADGE,             // "TEXT_KEY,event id,tier"
        S_REWARD_BATTERY,           // "gauge_1,gauge_3"
        S_REWARD_CARD_IMAGE,        // "bundle id,TEXT_KEY,sprite"
        S_REWARD_CARD_WEB_IMAGE,    // "address,TEXT_KEY,width,height"
        S_REWARD_SPRITE_DIRECT,     // a vector of DirectSpriteParamInfo
        B_UPDATE_FROM_SERVER_DATA,  // the player has the items already
        COMMON_BUNDLE_REWARD,       // "bundle path,label,sprite"
        V_CUSTOM_REWARD_SIZE,       // a Vector2, for all icons but badges and batteries
        E_TUBE_REWARD,              // "bundle id,sprite of the old tier,sprite of the new tier,tube_up or tube_down"
        S_TITLE,                    // text keys, these three
        S_SUB_TITLE,
        S_SUB_TITLE_CONTENT,
        S_SKIN_NAME,        // of the friends
        S_SKELETON_NAME,    // "SUMMER": other figures of them
        V_REWARD_DST_POS,   // a Vector3 of the world to which COMMON_BUNDLE_REWARD flies
        F_REWARD_DST_SIZE,  // and its scale there
        C_DST_CALLBACK,     // a std::function<void()>, for when the page's icons have arrived
    };

    struct DirectSpriteParamInfo {
        Ref<Sprite> sprite;
        std::string name;
    };

    // While one is open the next one waits for it. With checkInifiniteHeart an alert explains endless hearts
    // afterwards.
    static void Show(std::function<void()> onClose, bool checkInifiniteHeart, std::vector<Parameters> paramArray);
    // The page of what was paid, which counts as seen once the page has opened. What else it has follows with Set.
    static Parameters Paid(const UnseenRewards::Reward& reward);

    void SetNextReward(std::deque<Parameters> queue) { nextRewardOption = std::move(queue); }
    bool HasNextReward() const { return nextRewardOption && !nextRewardOption->empty(); }
    PopupAttribute::EBars Bars() const override;

    void OnClick();
    void OnButtonEvent(Button&) override { OnClick(); }
    void OnAndroidBackbutton() override { OnClick(); }
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;
    void PostOpen() override;
    void PostClose() override;

private:
    enum class EStep { START, APPEAR_WITH_ITEMS, WAIT_FOR_TOUCH_SCREEN, SEND_WITH_ITEMS, FINISH };

    static constexpr int CONTENT_ORDER = 15;  // above the popup, and above the counters that it raises
    static constexpr float FLIGHT_SECONDS = 0.6f, COUNTER_SCALE = 0.4f, DESTINATION_SCALE = 0.5f;

    Routine Co_Present();
    Routine Co_PresentPage();
    void ShowRewardItems();
    Routine Co_SendIcons();
    void Send(Ref<AllClearRewardIcon> icon);
    void OpenHud();
    void ShowEffects(bool show);
    void SetTouchTextEnable(bool enable);

    // The friends.
    std::array<Ref<Skeleton>, 3> Angels() const { return {m_spine_tobble, m_spine_quenby, m_spine_pibbo}; }
    void LoadSpine();
    void SetAngels();
    std::string AnimationName(const char* action) const { return action + std::string(_isSad ? "2" : "1"); }

    // The page.
    void SetParams();
    AllClearRewardIcon& AddIcon();
    void AddMainReward();
    void SetCard(const std::string& textKey);
    void SetCardFromBundle();
    void SetCardFromWeb();
    void SetTube();
    void AddBundleReward();
    void AddBadge();
    void AddBatteries();
    void SetTitles();
    void ArrangeRows();
    void Raise(GameObject& part) const;
    std::vector<std::string> PartsOf(EParam key, size_t leastCount) const;  // missing ones are empty
    bool IsTubeDown() const { return PartsOf(EParam::E_TUBE_REWARD, 4)[3] == "tube_down"; }

    Ref<Skeleton> m_spine_tobble, m_spine_quenby, m_spine_pibbo, m_spine_fail;
    Ref<ParticleSystem> particle;
    Ref<GameObject> OBJ_reward_card, OBJ_tube_reward;
    Ref<Image> IMG_reward_skin, IMG_tube_origin, IMG_arrow, IMG_tube_next;
    Ref<Label> TXT_reward_card, TXT_Title, TXT_SubTitle, TXT_SubTitleContent, TXT_touchInput;
    Ref<RectTransform> RT_next, RT_Reward_Group1, RT_Reward_Group2;
    Ref<AllClearRewardIcon> _rewardIcon;  // the others are copies of it
    std::vector<OrderData> _effects;

    EStep _step = EStep::START;
    Parameters _page;
    std::optional<std::deque<Parameters>> nextRewardOption;  // none for a single page
    std::vector<Ref<AllClearRewardIcon>> rewardList;
    int _flying = 0;
    bool _isSad = false;  // from a lost tier on
    Tween _touchBlink;
};
