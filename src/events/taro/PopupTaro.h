#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/motion/SkeletonData.h"
#include "engine/values/DateTime.h"
#include "events/taro/Attendance.h"
#include "events/taro/TaroCardObject.h"
#include "server/UnseenRewards.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/QorPopup.h"

class Button;
class Image;
class Label;
class ParticleSystem;
class RectTransform;
class Skeleton;
namespace ServerDatas {
struct TaroCard;
}
namespace ServerStatics {
struct PermanentEvent;
}

// Tamsin's tent. She shuffles the cards that are left, the player picks one, and the server decides which it is
// (PopupTaro_Draw.cpp). It lies beside the table for the rest of the day. Whoever has come on five days and holds five
// cards gets what is in her crystal ball. At midnight the popup opens anew.
class PopupTaro : public QorPopup {
public:
    enum class UIStatus { None, HideAll, HideWithoutBalloon, Ready, Draw, Confirm, End };
    enum class E_PHASE { playing, end };

    std::function<void(const std::string& itemIds)> onAdvertiseCallback;  // while an advert can double the card's coins

    bool DoneFinalReward() const;
    std::vector<Attendance::Status> CheckAttendance() const;
    static bool CheckContinueFinal(const std::vector<Attendance::Status>& attendStatus);  // no day was missed
    static std::string ConvertMagicballReward(const std::string& item_ids);  // the ball's skin, "MONEY" for coins

    // For the cards: their figures in the open popup, and places beside the table. The wider the screen, the nearer to
    // the viewer.
    static Ref<SkeletonData> GetCardSpine(int cardType);
    static float GetCardSpinePosition(int cardType);
    static Vector3 GetZoomPosition();
    static Vector3 GetHidePosition();
    static Vector3 GetTodayPosition();

    void OnButtonEvent(Button& button) override;
    void OnAndroidBackbutton() override;
    void Describe(Fields& field) override;

protected:
    void PrevOpen() override;
    void PostOpen() override;
    void PrevClose() override;
    void PostClose() override;

private:
    static constexpr int DAYS = 5;  // and as many cards, for the last gift
    static constexpr const char* MAGIC = "Tamsin_magic";

    // The table
    void SetupEffects();
    void CountDays();
    void SetupCards(int todayChooseCardID);
    void SetTodayCard(int cardID, double duration, std::function<void()> callback);
    void SetUI(UIStatus uiStatus);
    void ShowCashOffer();
    bool IsRewardAvailable() const;
    bool IsAtRest() const { return status == UIStatus::Ready || status == UIStatus::End; }
    void TalkNPC();
    void SendSparkToCount();
    void ShowCount();
    void PlayMagic(ParticleSystem& effect);

    // The time
    Routine Co_Timer();
    Routine Co_CoolTimer();
    void ChangePhase(E_PHASE phase);

    void ZoomTaro(size_t cardIndex);
    Routine WaitAnyKey(std::function<void()> action);

    // The last gift
    void SetMagicballStatus(bool doneFinalReward);
    void FinalRewardProcess();
    void ClaimFinalReward();
    void OnFinalReward();
    void ShowFinalReward(const UnseenRewards::Reward& gift);
    void EndFinalReward();

    // A draw
    using Cards = std::vector<Ref<TaroCardObject>>;
    void ReadyTaro();
    void GatherCards();
    void ShuffleCards();
    void DrawTaro(size_t cardIndex);
    int DrawnCard() const;
    void DrawCardProcess(Ref<TaroCardObject> cardObject, int cardID);
    void AskToConfirm(Ref<TaroCardObject> cardObject);
    void ShowReward(Ref<TaroCardObject> cardObject, const std::string& bonus);
    void ConfirmTaro(Ref<TaroCardObject> cardObject);
    void CancelDraw();
    void WakeTable();
    void TurnCardsUp();
    Cards CardsWith(TaroCardObject::CardStatus wanted) const;
    static std::vector<Vector3> LayoutOf(int count);
    Vector3 PlaceOf(const TaroCardObject& card) const;
    static std::string GetFortuneMessage(int cardID);

    Ref<Image> IMG_balloon1, IMG_balloon2;
    Ref<Button> BTN_close, BTN_ready, BTN_readyDisable, BTN_reward, BTN_cash, BTN_cashAds, BTN_npc;
    Ref<Label> TXT_count, TXT_time, TXT_ready, TXT_cooltime, TXT_reward, TXT_balloon1;
    Ref<Label> TXT_balloon2, TXT_confirm, TXT_cash_count, TXT_cashAds_count;
    Ref<RectTransform> RT_todayCard, RT_baseUI, RT_balloon, RT_drawUI, RT_confirmUI;
    Ref<Skeleton> character, magicball;
    Ref<ParticleSystem> magicParticle, backLight, trailParticle;
    Ref<Transform> taroCardGroup;
    Ref<TaroCardObject> todayTaroCard;
    Cards cards;
    std::vector<Ref<SkeletonData>> cardCharacters;  // by card
    Ref<Attendance> attendance;

    std::shared_ptr<ServerStatics::PermanentEvent> e;  // a copy; null when there is no round any more
    std::vector<Vector3> aPositions;                   // where the cards rest, by their ids
    std::vector<std::shared_ptr<ServerDatas::TaroCard>> draws_serverModel;
    int todayCardID = 0;
    int dayCount = 0;  // until today, which counts once its card is drawn
    bool continueFinalReward = true;
    bool currentDraw = false, waitAnyKey = false, cannotZoom = false;
    bool _isClaiming = false;
    SimpleLoading::Hold _touchesWait;  // for the final reward
    E_PHASE curPhase = E_PHASE::playing;
    UIStatus status = UIStatus::None;
};
