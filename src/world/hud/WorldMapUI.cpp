/*
 * Turns the messages of the story and the map into calls on the parts of the interface, and keeps
 * the state of the two bars. Awake sets the first look and subscribes; OnEnable puts the bars away
 * at each visit. A request for the bars must pass the lock and the enable flag, wait for the next
 * mission's panel and pass both again before anything moves. Popups are counted afresh at each of
 * their messages, and fades share one stored callback.
 */
#include "world/hud/WorldMapUI.h"

#include <algorithm>

#include "core/ExtensionMethod.h"
#include "core/GameConfig.h"
#include "core/platform/QORCommon.h"
#include "core/platform/QorPaymentSettings.h"
#include "data/model/ServerModel.h"
#include "data/statics/Statics.h"
#include "data/statics/world/EventMission.h"
#include "data/statics/world/Mission.h"
#include "engine/Log.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Screen.h"
#include "engine/files/Resources.h"
#include "engine/interface/Button.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/CanvasScaler.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "engine/platform/GameServices.h"
#include "engine/values/Fields.h"
#include "server/MissionRewards.h"
#include "share/GIFRecordUI.h"
#include "sound/SoundManager.h"
#include "ui/popup/ClosingPopup.h"
#include "ui/popup/I_IgnoreCharaterVisiblity.h"
#include "ui/popup/OnOpened.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/QorPopup.h"
#include "ui/rewards/PopupSubtitleMissionAllClear.h"
#include "world/WorldMapManager.h"
#include "world/camera/CameraUtil.h"
#include "world/characters/CharacterManager.h"
#include "world/hud/MessageWorldMapUI.h"
#include "world/hud/TopCoinUI.h"
#include "world/hud/TopGameCenterUI.h"
#include "world/hud/WorldMapBottomRightUI.h"
#include "world/hud/WorldMapTouchProgressBar.h"
#include "world/hud/banners/UIBanner.h"
#include "world/missions/NextMissionUI.h"
#include "world/objects/WorldDecoManager.h"
#include "world/script/FastForwardButton.h"
#include "world/script/MissionScriptEventManager.h"
#include "world/skins/SkinSelection.h"
#include "world/talk/PictureUI.h"

COMPONENT(WorldMapUI);

// Only shows it: the reward is granted when its mission is cleared.
static void ReceiveSubTitleRewards(const MessageWorldMapUI::MessageSubtitleReward& message) {
    // The id may belong to either table; where both know it, the items of the ordinary mission are
    // shown.
    const auto mission = Statics::Instance().mission.Get(message.MissonId);
    const auto ofEvent = Statics::Instance().event_mission.Get(message.MissonId);
    if (!mission && !ofEvent)
        Log::Warning("A story shows the reward of a mission that isn't there: " + message.MissonId);
    const std::string items = mission ? mission->item_ids : ofEvent ? ofEvent->item_ids : "";
    // Runs when the popup has opened, and holds a copy of the id because the message may be gone
    // by then.
    const std::function<void()> onSeen = [id = message.MissonId] { MissionRewards::NoteSeen(id); };
    if (!ExtensionMethod::IsNullOrEmpty(items))
        return PopupManager::Instance().Show<PopupSubtitleMissionAllClear>(
            {{PopupSubtitleMissionAllClear::EParam::S_REWARD_ITEM_IDS, items}, {ON_OPENED, onSeen}}, message.Callback);
    // Nothing to show, be it for lack of items or of the mission: the story is answered at once,
    // without a popup, so that it can go on.
    if (message.Callback) message.Callback(nullptr);
}

void WorldMapUI::Describe(Fields& field) {
    FIELDS(field, topUI_ani, bottomUI_ani, _rightBottomUI, _topGameCenterUI, _fadeInOut, _fadeText, _RecordBI,
           _bubbleUI, _btnFastForward, _noiseFilter, _nextMissionUI, _pictureUI, _gifRecordUI, _skinSelection,
           _progressBar);
    DescribeButtons(field);
}

static bool OffersGameServices() {
    using enum QorPaymentSettings::MARKET;
    const auto market = QorPaymentSettings::Market();
    return market != MYCARD && market != GALAXY && GameServices::IsAvailable();
}

void WorldMapUI::Awake() {
    _fadeInOut->gameObject->SetActive(false);
    newMessageIcon->SetActive(false);
    BTN_share->gameObject->SetActive(QORCommon::dailySNSSharingCount() > 0 && GIFRecordUI::FindShareService());
    if (_topGameCenterUI) _topGameCenterUI->gameObject->SetActive(OffersGameServices());
    SetMissionIconSkin(WorldMapMissionButton::EMISSION_SKIN::normal);

    FitToWindow();
    MessageBroker::Subscribe<Screen::Resized>(*this, [this](const auto&) { FitToWindow(); });

    using enum EObserverEventKey;
    for (const auto key : {POST_STAT, NEED_REBOOT, REFRESH_SESSION}) ObserverManager::it().AddEventListener(*this, key);
    ServerModel::Instance().AddEventListener(*this, EEventListenerKey::stage_info);
    ListenToTheStory();
    ListenToTheMap();
}

// The top bar needs the whole width of the design, also in a narrow window.
void WorldMapUI::FitToWindow() {
    CanvasScaler& scaler = *GetComponent<CanvasScaler>();
    // With a design of 16:9, a 4:3 window has 1.33 against 1.78 and gets 0, which fits the width;
    // a wider window gets 1 and fits the height.
    scaler.match = GameConfig::ScreenRatio() < scaler.reference.x / scaler.reference.y ? 0 : 1;
}

void WorldMapUI::OnEnable() {
    // This also clears the flags of both bars, so the first request to show them counts as a
    // change and plays its motion.
    SetWorldmapUIHideImmediately();
    // Their countdowns have ended with the last visit. What still runs announces itself anew.
    _rightBottomUI->Init();
    MessageBroker::Publish(TopCoinUI::MessageEventBanner{.eventStart = "end"});
    ShowTeamBadge();
    if (_hidesCharacters) FollowPopups();  // a change of scenes takes popups away without a message
}

void WorldMapUI::Start() { _rightBottomUI->UpdateStartStageButton(); }

void WorldMapUI::OnDestroy() {
    if (_adClock) GameObject::Destroy(Ref<GameObject>(_adClock->gameObject));
}

// Messages

void WorldMapUI::ListenToTheStory() {
    using namespace MessageWorldMapUI;
    MessageBroker::Subscribe<MessageFadeInOut>(*this, [this](const auto& fade) {
        FadeInOut(fade.FadeIn, fade.Color, fade.Time, fade.Text, fade.Ease, fade.Callback);
    });
    MessageBroker::Subscribe<MessageBeginNextMissionPanel>(*this, [this](const auto& message) {
        if (_nextMissionUI) _nextMissionUI->BeginMissionPanel(message.MissionId, message.Duration);
    });
    MessageBroker::Subscribe<MessageEndNextMissionPanel>(*this, [this](const auto& message) {
        if (_nextMissionUI) _nextMissionUI->EndMissionPanel(message.MissionId);
    });
    MessageBroker::Subscribe<MessageShowPicture>(*this, [this](const auto& message) { ShowPicture(message); });
    MessageBroker::Subscribe<MessageHidePicture>(*this, [this](const auto&) { _pictureUI->Hide(false); });
    // Goes the same way as any other request: it is dropped while the bars are locked or disabled,
    // and repeating it plays no motion.
    MessageBroker::Subscribe<MessageSetAllUIActive>(
        *this, [this](const auto& message) { SetWorldMapUI(message.Active, message.Active, false); });
    MessageBroker::Subscribe<MessageShowNormalMissionList>(
        *this, [this](const auto& message) { ShowNormalMissionList(message.Callback, false); });
    MessageBroker::Subscribe<MessageStartPuzzle>(*this, [this](const auto&) { ShowPopupPuzzle({}); });
    MessageBroker::Subscribe<MessageSubtitleReward>(*this, ReceiveSubTitleRewards);
    MessageBroker::Subscribe<MessagePlayToWaitAMinute>(
        *this, [this](const auto& message) { PlayWaitAMinute(message.Callback); });
    MessageBroker::Subscribe<MessageSetNoiseFilter>(*this, [this](const auto& message) {
        _noiseFilter->SetActive(message.Enabled);
        SoundManager::Instance().SetPitchMagnification(message.Enabled ? FAST_FORWARD_PITCH : 1);
    });
    MessageBroker::Subscribe<MessageBtnFastForwardEnable>(*this, [this](const auto& message) {
        // Where fast forward wouldn't be faster than 1, the message is ignored, for switching off
        // as well.
        if (MISSION_FAST_FORWARD_RATIO() > 1) SetBtnFastForwardEnabled(message.Enable);
    });
}

// While the story waits for the choice of a skin, the picture is clear. What is hidden is switched on and off as ever.
static void Hide(GameObject& part, bool isHidden) {
    const auto group = part.GetOrAddComponent<CanvasGroup>();
    group->alpha = isHidden ? 0 : 1;
    // A part that can't be seen must not catch the finger either.
    group->blocksTouches = !isHidden;
}

void WorldMapUI::ListenToTheMap() {
    using namespace MessageWorldMapUI;
    MessageBroker::Subscribe<MessageUpdateTouchProgressBarRatio>(*this, [this](const auto& message) {
        _progressBar->SetRatio(message.Ratio);
        _progressBar->transform->SetPosition(message.Position);
    });
    MessageBroker::Subscribe<MessagePlaySkinSelection>(*this, [this](const auto& message) {
        // Serves both opening and closing, since it asks for the state at the moment it is called.
        // For the closing, the selection's object must be inactive by the time onClosed comes.
        const auto showFastForward = [this] {
            Hide(*_noiseFilter, IsSkinSelectionActive());
            _btnFastForward->GetComponent<FastForwardButton>()->MakeRoom(IsSkinSelectionActive());
        };
        // Keeps a copy of the callback, as the message doesn't last until the player has chosen.
        const auto onClosed = [showFastForward, callback = message.Callback](const std::string& skin) {
            showFastForward();
            if (callback) callback(skin);
        };
        _skinSelection->Open(message.GroupId, message.order, onClosed, message.IsMissionMode, message.TargetPosition);
        // Only after Open, or the selection would still count as inactive.
        showFastForward();
    });
    MessageBroker::Subscribe<MessageCancelSkinSelection>(*this, [this](const auto& message) {
        const bool wasOpen = _skinSelection->Cancel();
        if (message.Callback) message.Callback(wasOpen);
    });
    // All three messages lead to the same fresh count, so a doubled or late one does no harm.
    MessageBroker::Subscribe<MessageOpenedPopup>(*this, [this](const auto&) { FollowPopups(); });
    MessageBroker::Subscribe<MessageClosingPopup>(*this, [this](const auto&) { FollowPopups(); });
    MessageBroker::Subscribe<MessageClosedPopup>(*this, [this](const auto&) { FollowPopups(); });
    // The lock freezes the bars as they are; it neither shows nor hides them.
    MessageBroker::Subscribe<MessageUILock>(*this, [this](const auto& message) { _lockedUI = message.Locked; });
    MessageBroker::Subscribe<MessageRecordBI>(*this, [this](const auto& message) {
        _RecordBI->gameObject->SetActive(message.Enabled);
        // An empty path keeps the picture that was there.
        if (!message.BIPath.empty()) _RecordBI->sprite = Resources::Load<Sprite>(message.BIPath);
    });
}

void WorldMapUI::ReceiveEvent(EObserverEventKey, const Parameters& parameters) {
    // An event without this parameter leaves the sign as it is.
    if (parameters.Has("newMessage")) newMessageIcon->SetActive(parameters.Get<int>("newMessage") > 0);
}

void WorldMapUI::ReceiveEvent(EEventListenerKey) { _rightBottomUI->UpdateStartStageButton(); }

void WorldMapUI::ShowPicture(const MessageWorldMapUI::MessageShowPicture& picture) {
    if (picture.Type == "Image")
        _pictureUI->ShowImage(picture.Callback, picture.PictureName, picture.BeginningAnimationName,
                              picture.EndAnimationName, picture.DelayTime, picture.TouchAlerts);
    else if (picture.Type == "Prefab")
        _pictureUI->ShowPrefab(picture.Callback, picture.PictureName, picture.BeginningAnimationName,
                               picture.EndAnimationName, picture.DelayTime, picture.TouchAlerts);
    else if (picture.Callback) picture.Callback();
}

void WorldMapUI::SetBtnFastForwardEnabled(bool b) {
    _btnFastForward->GetComponent<FastForwardButton>()->Offer(b);
    // Taking the button away also ends a fast forward that is running; offering it doesn't start
    // one.
    if (!b) MissionScriptEventManager::Instance().SetFastFoward(false);
}

// Characters and decorations are away while any open popup wants that, in whichever order the popups close.
void WorldMapUI::FollowPopups() {
    const auto map = WorldMapManager::Instance();
    // Leaves before the flag is touched, so the change is still due when the map and its
    // characters are there.
    if (!map || !map->CharacterManager()) return;
    // The list can hold null entries and popups that are closed already; neither counts. Those
    // with the I_IgnoreCharaterVisiblity interface leave the characters in view.
    const bool hides = std::ranges::any_of(PopupManager::Instance().opendPopupList(), [](const Ref<QorPopup>& popup) {
        return popup && !popup->IsClosed() && !dynamic_cast<const I_IgnoreCharaterVisiblity*>(popup.Get());
    });
    // Acts only on a change: a second popup over the first finds true and true, and nothing is
    // switched again.
    if (hides == std::exchange(_hidesCharacters, hides)) return;
    map->CharacterManager()->SetVisible(!hides);
    if (const auto decorations = map->DecoManager()) decorations->SetVisible(!hides);
}

// The bars

static Ref<UIBanner> BannerColumn() {
    const auto map = WorldMapManager::Instance();
    return map ? map->uiBanner() : nullptr;
}

// One that is on its way out takes no more taps.
static void MoveBar(Animator& bar, std::string_view state) {
    bar.Play(state);
    // Both "hide" and "idle_hide" switch touches off.
    bar.GetComponent<CanvasGroup>()->blocksTouches = state == "show";
}

void WorldMapUI::SetWorldMapUIEnable(bool enable) {
    if (_lockedUI) return;
    if (!enable) SetWorldmapUIHideImmediately();
    // A request that still waits in Co_SetWorldMapUI will find this flag false and end without
    // showing anything.
    _isWorldMapUIEnable = enable;
}

void WorldMapUI::SetWorldMapUI(bool topShow, bool bottomShow, bool bForce) {
    // A request that fails here is dropped, not kept for later; callers have to ask again after
    // the lock or the disabling ends.
    if (!_lockedUI && _isWorldMapUIEnable && gameObject->IsActive())
        StartRoutine(Co_SetWorldMapUI(topShow, bottomShow, bForce));
}

Routine WorldMapUI::Co_SetWorldMapUI(bool topShow, bool bottomShow, bool bForce) {
    // The panel of the next mission goes first. Without such a panel this is over at once.
    co_await Until([this] { return !IsShowingMissionUI(); });
    // Asked a second time because the lock or the flag may have changed during the wait.
    if (_lockedUI || !_isWorldMapUIEnable) co_return;
    SetTopUIActive(topShow, bForce);
    SetBottomUIActive(bottomShow, bForce);
    const auto banners = BannerColumn();
    // The banners are told at every request, also when neither bar changes. One bar alone isn't
    // enough: top without bottom hides them.
    if (banners && topShow && bottomShow) banners->Show();
    else if (banners) banners->Hide(false);
}

void WorldMapUI::SetTopUIActive(bool bShow, bool bForce) {
    // The new state is stored in any case, then compared with the old one. Showing a bar that is
    // shown does nothing, unless bForce asks for the motion again.
    if (bShow == std::exchange(_isTopUIShowing, bShow) && !bForce) return;
    MoveBar(*topUI_ani, bShow ? "show" : "hide");
    if (_topGameCenterUI && bShow) _topGameCenterUI->SetDefaultStatus();
    else if (_topGameCenterUI) _topGameCenterUI->SetToggle(false);
}

bool WorldMapUI::CloseMenu() {
    const bool isOpen = _topGameCenterUI && _topGameCenterUI->IsOn();
    if (isOpen) _topGameCenterUI->SetToggle(false);
    return isOpen;
}

void WorldMapUI::SetBottomUIActive(bool bShow, bool bForce) {
    // The exchange stands before the ||, so the state is stored with bForce too.
    if (bShow != std::exchange(_isBottomUIShowing, bShow) || bForce) MoveBar(*bottomUI_ani, bShow ? "show" : "hide");
}

void WorldMapUI::SetWorldmapUIHideImmediately() {
    if (_lockedUI) return;
    // Set by hand, since this way round SetTopUIActive and SetBottomUIActive would play the hiding
    // motion. A later request to show then differs from false and plays.
    _isTopUIShowing = _isBottomUIShowing = false;
    MoveBar(*topUI_ani, "idle_hide");
    MoveBar(*bottomUI_ani, "idle_hide");
    if (const auto banners = BannerColumn()) banners->Hide(true);
}

// The layers

void WorldMapUI::FadeInOut(bool isFadeIn, Color c, float time, const std::string& text, EEase ease, Callback callBack) {
    while (const Callback replaced = std::exchange(_onFaded, {})) replaced();
    CanvasGroup& cover = *_fadeInOut->GetComponent<CanvasGroup>();
    // Otherwise the earlier fade would go on driving the same alpha.
    Tween::Kill(cover);
    // A fade in keeps the text of the fade out before it, which disappears together with the
    // cover.
    if (!isFadeIn) _fadeText->SetText(text);
    _fadeInOut->gameObject->SetActive(true);
    _fadeInOut->color = c;
    _onFaded = std::move(callBack);

    const auto end = [this, isFadeIn] {
        // The cover goes before the callback runs: if that starts a new fade out, switching off
        // afterwards would remove the new cover. After a fade out it stays on.
        if (isFadeIn) _fadeInOut->gameObject->SetActive(false);
        if (const Callback faded = std::exchange(_onFaded, {})) faded();
    };
    const float alpha = isFadeIn ? 0 : 1;
    // The start is always the opposite of the goal, wherever a replaced fade had got to: a fade in
    // goes from 1 to 0, a fade out from 0 to 1. With a time of 0 or less the goal is set directly,
    // and the callback runs before FadeInOut returns.
    cover.alpha = time > 0 ? 1 - alpha : alpha;
    if (time > 0) Tween::Fade(cover, alpha, time).Ease(ease).OnComplete(end);
    else end();
}

bool WorldMapUI::IsShowingMissionUI() const { return _nextMissionUI && _nextMissionUI->CheckNextMissionShowing(); }

// Reads the object's own switch, whether or not its parents are active.
bool WorldMapUI::IsSkinSelectionActive() const { return _skinSelection->gameObject->IsActiveSelf(); }

Vector2 WorldMapUI::ConvertWorldToCanvasPosition(Vector3 position) const {
    const Vector2 pixel = CameraUtil::Camera()->WorldToScreen(position);
    const Rect area = GetComponent<RectTransform>()->GetRect();
    // The share of the screen is carried over to the canvas, whose x and y are the corner seen
    // from the pivot. With a canvas 2000 wide and its pivot in the middle, x is -1000; pixel 480
    // of 1920 is a quarter, so -1000 + 500 = -500.
    return {area.x + area.width * pixel.x / float(Screen::Width()),
            area.y + area.height * pixel.y / float(Screen::Height())};
}
