#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "core/QORBehaviour.h"
#include "core/routines/WaitForSignal.h"

class ADs;
class Json;
class QorPopup;
namespace ServerStatics {
struct AdvertiseReward;
}

// The owner of all advertising. A feature asks whether its placement may be offered, and has it played; the reward is
// confirmed with the server and then handed to that feature (ADsWrapper_Rewards.cpp). The table "advertise_reward" has
// each placement's limits and goods.
//
//   if (ADsWrapper::Instance().IsAvailable(AdsType::Mission, false)) ShowTheButton();
//   ADsWrapper::Instance().TryViewAdvertiseWithAgePolicy(AdsType::Mission, {});
class ADsWrapper : public QORBehaviour {
public:
    enum class AdsType {
        None,
        HeartLack,
        Message,
        Mission,
        EveryoneTube,
        InGameItemFerrow,
        TaroDoubleCash,
        CashShopFreeCash,
        QuillonQuestRefresh,
        EveryoneTube_BannerClick = 101,
        Taro_CardDraw
    };
    enum class Form { None, RewardVideo, RewardInterstitial, InterstitialView };
    // A way to an advert is on the screen; it can be taken; it was taken; the advert was watched to its end.
    enum class QuorbixLogType { Exposure, Show, Click, Reward };
    using Row = std::shared_ptr<ServerStatics::AdvertiseReward>;

    static ADsWrapper& Instance();  // outlasts scenes and the return to the title

    void Init();
    void CheckAds();  // after the login: loads the first adverts
    ADs* ADS();       // null in the European edition

    bool EnableSystem() const;  // for this player, in this market
    bool IsDisableDevice() const { return _isDisableDevice; }
    bool IsAvailable(AdsType placement, bool coolTimeSkip);
    float GetNextAdsCoolTime(AdsType placement);  // seconds; 0 for now, -1 when waiting won't help

    void TryShowPopup(AdsType placement);  // asks the player first
    void CheckAgePolicy(std::function<void(bool isAllowed)> onChecked);
    void TryViewAdvertiseWithAgePolicy(AdsType placement, std::function<void(bool isAllowed)> onChecked);
    void TryViewAdvertise(AdsType placement, bool isMoreViewing);  // "one more" needn't wait for the cool time

    // The server grants the row's goods, or the transport tells the player why not. After a lost answer they come
    // later. The flag belongs to the routine that awaits this one.
    static Routine ConfirmRewardAsync(Row reward, bool* isConfirmed);

    // A run, a booster or another quest waits until the player has it. Whoever asks the server for one first hands in
    // which there was before. As soon as the server tells which there is now, the right to it is spent or free again.
    static bool HasEarned(AdsType placement);
    static void HandInEarned(AdsType placement, const std::string& before);
    static void SettleEarned(AdsType placement, const std::string& now);
    static void CloseOfferingPopup(Ref<QorPopup> popup);  // at once; null is fine

    // Of the present or last play.
    bool IsPlaying() const { return _isPlaying; }
    bool IsMoreViewing() const { return _isMoreViewing; }
    AdsType CurrentAdsType() const { return _currentAdsType; }
    const Row& CurrentReward() const { return _currentReward; }

    // Sent in batches, whenever the transport is idle (ADsWrapper_Logs.cpp).
    void EnqueueLog_Develop(const std::string& text);
    void EnqueueLog_Quorbix(AdsType placement, QuorbixLogType logType);

protected:
    void Start() override { StartRoutine(AutoSendLog()); }

private:
    // Seconds.
    static constexpr float FIRST_INTERSTITIAL_DELAY = 4, LOAD_TIMEOUT = 1, LAST_OPEN_TIMEOUT = 5;
    static constexpr float SOUND_DELAY = 0.05f, LATE_REWARD_TIMEOUT = 1, FINISH_DELAY = 0.25f;
    static constexpr float SHORTEST_VIDEO = 1;  // one that closes sooner was broken, not cancelled
    static constexpr float CONFIRM_SPINNER_DELAY = 5, LOG_INTERVAL = 0.1f;

    static bool IsInterstitial(Form form) { return form == Form::RewardInterstitial || form == Form::InterstitialView; }
    static Form _GetForm(AdsType placement);
    Row RowOnOffer(AdsType placement);  // null unless only its cool time may stand in the way
    bool _IsLoaded(Form form);
    void _RequestAds(Form form, bool skipCheckLoaded);

    Routine Co_ShowPopup(AdsType placement);
    void Play(AdsType placement, bool tryCheck);
    void _Show(AdsType placement, bool tryCheck);
    Routine CheckPlay(AdsType placement, float timeout, bool mayRetry);
    void TryViewAdvertisePlanB(AdsType placement, bool isMoreViewing);
    Routine TryViewAdverTiseAsync(AdsType placement, bool isMoreViewing, float timeout);
    void GiveUp(AdsType placement);

    void Video_onOpeningEvent();
    void Video_onVideoRewarded();
    void Video_onVideoClosed();
    void Interstitial_onLoaded(const std::string& text);
    void Interstitial_onExpired(const std::string& text);
    void Interstitial_onDissmissed(const std::string& text);

    Routine OnFinishedAsync();
    static void RefreshWorldMap();
    static void ReleaseStartPopup(AdsType placement);
    static void CloseOffer(AdsType placement);
    static Routine Co_Reward(AdsType placement, Row row, bool isMoreViewing);

    Routine AutoSendLog();
    Json _LogBatch_Develop(const std::string& text);

    static inline Ref<ADsWrapper> _instance;
    std::shared_ptr<ADs> ads;
    bool _isDisableDevice = false;
    bool retryLoadInterstitial = false;  // one that expired is being replaced

    bool _isPlaying = false;  // from the wish to show one until it closes
    bool _isMoreViewing = false;
    AdsType _currentAdsType = AdsType::None;
    Row _currentReward;
    bool IsOpenedVideo = false, IsRewarded = false;
    WaitForSignal IsOpenedVideoSignal;
    RoutineHandle _openCheck, _planB, _finishing;
    double videoOpenedTime = 0, videoPlayTime = 0;  // real seconds

    std::vector<std::string> logQueue_Develop, logQueue_Quorbix;
};
