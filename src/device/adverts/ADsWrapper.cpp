/*
 * Decides whether a placement may show an advert, plays it and sees that the play ends.
 * TryViewAdvertise is the way in: an available advert goes through Play, _Show and CheckPlay,
 * while others go to TryViewAdvertisePlanB, which loads, waits and tries once more. The service
 * answers through the Video_ and Interstitial_ handlers, which start OnFinishedAsync. _isPlaying,
 * _planB and _finishing keep a second play from starting meanwhile. While _isPlaying is set the
 * game is mute, so whatever ends a play must also bring the sound back.
 */
#include "device/adverts/ADsWrapper.h"

#include <algorithm>

#include "account/agegate/PopupAgeGate.h"
#include "app/LoadingManager.h"
#include "core/platform/NetworkHelper.h"
#include "core/platform/QORCommon.h"
#include "core/platform/QorPaymentSettings.h"
#include "data/model/ServerModel.h"
#include "data/model/records/shop/AdUserInfo.h"
#include "data/statics/RowFilter.h"
#include "data/statics/Setting.h"
#include "data/statics/Statics.h"
#include "data/statics/rewards/AdvertiseReward.h"
#include "device/adverts/ADsAdmob.h"
#include "device/adverts/PopupAdvertise.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/platform/Device.h"
#include "engine/values/Text.h"
#include "sound/SoundManager.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/SimplePopup.h"
#include "world/WorldMapUserFlagDataManager.h"

using ServerDatas::AdUserInfo;

static bool AreAdvertsForbiddenByEdition() {
    return QorPaymentSettings::BuildGroup() == QorPaymentSettings::REGION::EU;
}

static constexpr Setting ADVERTISE_DISABLE_DEVICES{"advertise_disable_devices", ""};  // the models that show no adverts
static constexpr Setting ADVERTISE_ENABLE_IOS{"advertise_enable_ios", 0};             // 1: Apple's store has adverts
static constexpr Setting ADVERTISE_ENABLE_AOS{"advertise_enable_aos", 0};             // 1: Google's store has adverts
static constexpr Setting ADVERTISE_ENABLE_AOS_MC{"advertise_enable_aos_mc", 0};  // 1: the store with cards has adverts
static constexpr Setting ADVERTISE_ENABLE_AOS_GL{"advertise_enable_aos_gl", 0};  // 1: Galaxy's store has adverts
static constexpr Setting ADVERTISE_MIN_STAGE{"advertise_min_stage", 5};  // the stage from which there are adverts
// Seconds for a video to open; then it is tried again
static constexpr Setting ADVERTISE_RETRY_TIMEOUT{"advertise_retry_timeout", 1.0f};

ADsWrapper& ADsWrapper::Instance() {
    if (!_instance) {
        // The object must outlive scenes, because the routines and delayed calls of a play run on
        // it.
        const auto object = GameObject::Create("[ADsWrapper]");
        object->KeepAcrossScenes();
        _instance = object->AddComponent<ADsWrapper>();
    }
    return *_instance;
}

// Only logs. It is the call through Instance that creates the object.
void ADsWrapper::Init() { Log::Info("[ADs] Wrapper Init"); }

// The way to the title has dropped the calls under way. Whoever waited for one would hold up all later adverts.
void ADsWrapper::CheckAds() {
    _finishing.Stop();
    const std::string models = ADVERTISE_DISABLE_DEVICES();
    // Whole names are compared: "A|B" disables the models A and B, but not AB. The flag is not
    // cleared here when the setting later changes.
    if (!models.empty() && std::ranges::count(Text::Split(models, '|'), Device::Model()) > 0) _isDisableDevice = true;
    if (_isDisableDevice || !EnableSystem()) return;
    _RequestAds(Form::RewardVideo, true);
    // The delay keeps the two loads from starting together.
    Invoke(FIRST_INTERSTITIAL_DELAY, [this] { _RequestAds(Form::RewardInterstitial, true); });
}

// A load that fails is not repeated: the next request comes with the next play.
ADs* ADsWrapper::ADS() {
    // The service is made on first need and then kept. The result is null in the edition without
    // adverts, so callers must test it.
    if (ads || AreAdvertsForbiddenByEdition()) return ads.get();
    // The handlers hold a plain this. That works because ADsAdmob drops events that come after its
    // own end, and ads is what keeps it alive.
    ADs::Events events{
        .onLoadedVideo = RefreshWorldMap,
        .onFailedToLoadVideo = [] {},
        .onOpening = [this] { Video_onOpeningEvent(); },
        .onRewarded = [this] { Video_onVideoRewarded(); },
        .onClosed = [this] { Video_onVideoClosed(); },
        .onLoadedInterstitial = std::bind_front(&ADsWrapper::Interstitial_onLoaded, this),
        .onFailedToLoadInterstitial =
            [](const std::string& text, const std::string& message) {
                Log::Warning("Interstitial_onFailedToLoad " + text + " : " + message);
            },
        .onExpiredInterstitial = std::bind_front(&ADsWrapper::Interstitial_onExpired, this),
        .onDissmissedInterstitial = std::bind_front(&ADsWrapper::Interstitial_onDissmissed, this),
    };
    // The log does nothing but must not be left empty, since ADsAdmob calls it without a test. The
    // same goes for onFailedToLoadVideo above.
    ads = std::make_shared<ADsAdmob>(std::move(events), [](const std::string&) {});
    return ads.get();
}

// What may be offered

bool ADsWrapper::EnableSystem() const {
    // These come before the market's setting, so the server cannot switch adverts on against them.
    if (PopupAgeGate::IsUnderBasisAge() || QORCommon::IsSDMode() || AreAdvertsForbiddenByEdition()) return false;
    using enum QorPaymentSettings::MARKET;
    switch (QorPaymentSettings::Market()) {
        case APPLE: return ADVERTISE_ENABLE_IOS() == 1;
        case GOOGLE: return ADVERTISE_ENABLE_AOS() == 1;
        case MYCARD: return ADVERTISE_ENABLE_AOS_MC() == 1;
        case GALAXY: return ADVERTISE_ENABLE_AOS_GL() == 1;
        default: return false;
    }
}

// Gives the placement's row if only its cool time could still stand in the way, otherwise null.
// The cool time is left to the callers: IsAvailable may skip it, and GetNextAdsCoolTime reports
// it.
ADsWrapper::Row ADsWrapper::RowOnOffer(AdsType placement) {
    if (_isDisableDevice || !EnableSystem() || !NetworkHelper::IsOnline()) return nullptr;
    if (ServerModel::Instance().currentStage() < ADVERTISE_MIN_STAGE()) return nullptr;
    const Row row = AdUserInfo::GetAdsByPlacement(int(placement));
    if (!row || row->enabled != 1 || !row->CheckEnabled()) return nullptr;

    const auto history = AdUserInfo::GetHistoryByPlacement(int(placement));
    const int views = history ? history->GetTodayAdsViewCount() : 0;
    // With a daily_limit of 3, views of 0, 1 and 2 pass and 3 does not. No history counts as 0
    // views.
    return views < row->daily_limit && _IsLoaded(Form(row->form)) ? row : nullptr;
}

bool ADsWrapper::IsAvailable(AdsType placement, bool coolTimeSkip) {
    const Row row = RowOnOffer(placement);
    // A reward already earned comes before all limits, since TryViewAdvertise then pays it out
    // without playing anything.
    return HasEarned(placement) || (row && (coolTimeSkip || row->GetRemainedCoolTime() <= 0));
}

float ADsWrapper::GetNextAdsCoolTime(AdsType placement) {
    if (HasEarned(placement)) return 0;
    const Row row = RowOnOffer(placement);
    // -1 means that nothing is on offer, and 0 that it can play now. A cool time that has run out,
    // say -12, is raised to 0 so that it does not look like the first case.
    return row ? float(std::max(0.0, row->GetRemainedCoolTime())) : -1;
}

// Whatever the player has spent: a placement's rows are all of one form.
ADsWrapper::Form ADsWrapper::_GetForm(AdsType placement) {
    const Row row = RowFilter::First(Statics::Instance().advertise_reward, [placement](const auto& one) {
        return one.enabled == 1 && one.type == int(placement) && one.CheckEnabled();
    });
    return row ? Form(row->form) : Form::None;
}

bool ADsWrapper::_IsLoaded(Form form) {
    const ADs* service = ADS();
    return service && (IsInterstitial(form) ? service->IsLoadedInterstitial() : service->IsLoadedVideo());
}

void ADsWrapper::_RequestAds(Form form, bool skipCheckLoaded) {
    // Despite its name, skipCheckLoaded set to true means that a loaded advert is kept and not
    // requested again. With false the request goes out in either case.
    if (!ADS() || (skipCheckLoaded && _IsLoaded(form))) return;
    if (IsInterstitial(form)) ads->RequestInterstitial();
    else ads->RequestVideo();
}

// Playing

void ADsWrapper::TryShowPopup(AdsType placement) { StartRoutine(Co_ShowPopup(placement)); }

// The player may be about to leave for the world map, and no popup outlasts a change of scene.
Routine ADsWrapper::Co_ShowPopup(AdsType placement) {
    constexpr float TIME_TO_SET_OFF = 0.1f;  // seconds
    co_await Seconds(TIME_TO_SET_OFF);
    co_await Until([] { return !LoadingManager::Instance().IsShowing(); });
    // Tested only after the waits, as the network or the loaded advert may have gone in the
    // meantime.
    if (!IsAvailable(placement, false)) co_return;
    PopupManager::Instance().Reserve<PopupAdvertise>(
        nullptr, {}, [placement, row = AdUserInfo::GetAdsByPlacement(int(placement))](QorPopup& popup) {
            static_cast<PopupAdvertise&>(popup).ShowDescriptionPopup(placement, row);
        });
}

void ADsWrapper::CheckAgePolicy(std::function<void(bool)> onChecked) {
    if (AreAdvertsForbiddenByEdition()) onChecked(false);
    else PopupAgeGate::CheckProcess(PopupAgeGate::EReason::ADVERT, std::move(onChecked));
}

void ADsWrapper::TryViewAdvertiseWithAgePolicy(AdsType placement, std::function<void(bool)> onChecked) {
    // onChecked may be empty and hears the answer before the play starts. The lambda goes through
    // Instance instead of holding this, as the answer may come much later.
    CheckAgePolicy([placement, onChecked](bool isAllowed) {
        if (onChecked) onChecked(isAllowed);
        if (isAllowed) Instance().TryViewAdvertise(placement, false);
    });
}

void ADsWrapper::TryViewAdvertise(AdsType placement, bool isMoreViewing) {
    // A tap during a play, a wait for a load or a payout is ignored.
    if (_isPlaying || _planB || _finishing) return;
    if (HasEarned(placement)) {
        CloseOffer(placement);
        _finishing = StartRoutine(Co_Reward(placement, AdUserInfo::GetAdsByPlacement(int(placement)), false));
        return;
    }
    // This covers adverts that are not loaded as well as those that are not allowed. Plan B waits
    // for a load and tests again, so one that is not allowed ends in GiveUp.
    if (!IsAvailable(placement, isMoreViewing)) return TryViewAdvertisePlanB(placement, isMoreViewing);
    _isMoreViewing = isMoreViewing;
    Play(placement, true);
}

void ADsWrapper::Play(AdsType placement, bool tryCheck) {
    // _isPlaying must be false on entry; TryViewAdverTiseAsync clears it before its second try.
    if (!EnableSystem() || _isDisableDevice || _isPlaying) return;
    _isPlaying = true;
    _currentAdsType = placement;
    _currentReward = AdUserInfo::GetAdsByPlacement(int(placement));
    // GiveUp undoes this at once, the service's closing events after SOUND_DELAY.
    SoundManager::Instance().PauseAll();
    _Show(placement, tryCheck);
    EnqueueLog_Develop("show");
    EnqueueLog_Quorbix(placement, QuorbixLogType::Click);
}

// A video that is slow to open gets a second try. No play is waited for without end, since the game is mute meanwhile.
void ADsWrapper::_Show(AdsType placement, bool tryCheck) {
    const bool isVideo = !IsInterstitial(_GetForm(placement));
    if (isVideo) ads->ShowVideo();
    else ads->ShowInterstitial();

    const float retryTimeout = ADVERTISE_RETRY_TIMEOUT();
    // With the default setting, the first try of a video has 1 second to open before plan B. A
    // second try, an interstitial or a setting of 0 gets LAST_OPEN_TIMEOUT, and then the play is
    // given up.
    const bool mayRetry = isVideo && tryCheck && retryTimeout > 0;
    // The check of an earlier try must not give up this one.
    StopRoutine(_openCheck);
    _openCheck = StartRoutine(CheckPlay(placement, mayRetry ? retryTimeout : LAST_OPEN_TIMEOUT, mayRetry));
}

Routine ADsWrapper::CheckPlay(AdsType placement, float timeout, bool mayRetry) {
    // A signal left from an earlier video would end the wait at once.
    IsOpenedVideoSignal.Reset();
    co_await IsOpenedVideoSignal.Wait(timeout);
    // An interstitial sends no signal. Its opening clears _isPlaying, which is seen here when the
    // time is up.
    if (!_isPlaying || IsOpenedVideo) co_return;
    if (mayRetry) TryViewAdvertisePlanB(placement, _isMoreViewing);
    else GiveUp(placement);
}

void ADsWrapper::TryViewAdvertisePlanB(AdsType placement, bool isMoreViewing) {
    if (!_isDisableDevice && EnableSystem()) _RequestAds(_GetForm(placement), true);
    _planB = StartRoutine(TryViewAdverTiseAsync(placement, isMoreViewing, LOAD_TIMEOUT));
}

Routine ADsWrapper::TryViewAdverTiseAsync(AdsType placement, bool isMoreViewing, float timeout) {
    const auto waiting = SimpleLoading::Show(timeout + FINISH_DELAY);
    // Ends at whichever comes first, the load or the timeout, which shrinks by the length of each
    // frame.
    for (; !_IsLoaded(_GetForm(placement)) && timeout > 0; timeout -= Time::delta) co_await NextFrame();
    waiting.Release();
    if (IsOpenedVideo) co_return;  // the first one has come after all
    if (!IsAvailable(placement, isMoreViewing)) co_return GiveUp(placement);

    // After a slow first try this is still set, and Play would return without doing anything.
    _isPlaying = false;
    _isMoreViewing = isMoreViewing;
    // false makes this the last try, so plan B cannot start itself over and over.
    Play(placement, false);
}

void ADsWrapper::GiveUp(AdsType placement) {
    // Only a play that had begun has muted the game. If plan B never got as far as Play, the sound
    // is left alone.
    if (std::exchange(_isPlaying, false)) SoundManager::Instance().ResumeAll();
    ReleaseStartPopup(placement);
    SimplePopup::Alert("ADVERTISE_NO_ADS");
}

// The service's events

void ADsWrapper::Video_onOpeningEvent() {
    if (!std::exchange(_isPlaying, true)) SoundManager::Instance().PauseAll();  // it had been given up
    IsOpenedVideoSignal.Signal();
    IsOpenedVideo = true;
    videoOpenedTime = Time::real;
    // Cleared at opening, so that the reward of an earlier video does not count for this one.
    IsRewarded = false;
    EnqueueLog_Develop("opened");
}

void ADsWrapper::Video_onVideoRewarded() {
    // Only a mark: the payout begins when the video closes.
    IsRewarded = true;
    EnqueueLog_Develop("rewarded");
}

void ADsWrapper::Video_onVideoClosed() {
    _isPlaying = false;
    // Only a video that has opened is settled, and only once, as the flag is cleared in the same
    // step. Opened at 100 and closed at 130, it has a play time of 30.
    if (std::exchange(IsOpenedVideo, false)) {
        videoPlayTime = Time::real - videoOpenedTime;
        _finishing = StartRoutine(OnFinishedAsync());
    } else {
        ReleaseStartPopup(_currentAdsType);
    }
    Invoke(SOUND_DELAY, [] { SoundManager::Instance().ResumeAll(); });
    EnqueueLog_Develop("closed");
}

void ADsWrapper::Interstitial_onLoaded(const std::string& text) {
    Log::Info("Interstitial_onLoaded " + text);
    retryLoadInterstitial = false;
}

void ADsWrapper::Interstitial_onExpired(const std::string& text) {
    Log::Warning("Interstitial_onExpired " + text);
    // The first expiry requests a new page, even if one is loaded. Further ones do nothing until
    // Interstitial_onLoaded clears the flag, so expiries cannot cause a chain of requests.
    if (!std::exchange(retryLoadInterstitial, true)) _RequestAds(Form::RewardInterstitial, false);
}

// An interstitial has earned its reward by opening.
void ADsWrapper::Interstitial_onDissmissed(const std::string& text) {
    Log::Info("Interstitial_onDissmissed " + text);
    IsRewarded = true;
    // Also tells a waiting CheckPlay that there is nothing left to give up.
    _isPlaying = false;
    // A page is not timed; without this the times of the last video would remain.
    videoOpenedTime = videoPlayTime = 0;
    _finishing = StartRoutine(OnFinishedAsync());
    Invoke(SOUND_DELAY, [] {
        SoundManager::Instance().ResumeAll();
        // After a page the world map's music is started again too, unless no clip is named.
        const std::string& music = WorldMapUserFlagDataManager::Instance().WorldMapBGMClipAtGroup();
        if (!music.empty()) SoundManager::Instance().PlayWithClipAtGroup(music);
    });
    EnqueueLog_Develop("dismissied");
}
