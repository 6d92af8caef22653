#include "stage/tube/PopupInGameEveryoneTubeFail.h"

#include <utility>

#include "core/GameConfig.h"
#include "data/PTEnums.h"
#include "data/model/ServerModel.h"
#include "data/model/records/UserAttr.h"
#include "data/model/records/tube/TubeInfo.h"
#include "device/AnalyticsManager.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Text.h"
#include "events/EventHelper.h"
#include "locale/ProjectExtensions.h"
#include "server/Server.h"
#include "server/ServerFailure.h"
#include "shop/PopupCashShopV2.h"
#include "sound/SoundManager.h"
#include "stage/InGameTurnCounter.h"
#include "stage/items/InGameItemManager.h"
#include "stage/popups/PopupInGameFail.h"
#include "stage/records/InGameDataManager.h"
#include "stage/tube/EveryoneTubeManager.h"
#include "stage/tube/InGameEveryoneTubeUI.h"
#include "ui/Fading.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/FinalButton.h"
#include "ui/popup/PopupAttribute.h"

using ProjectExtensions::Locale;

POPUP(PopupInGameEveryoneTubeFail, "InGame/Event/EveryoneTube");

void PopupInGameEveryoneTubeFail::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, OBJ_competitorInfo, OBJ_userInfo, OBJ_addMoves, IMG_profile_others, IMG_trophy_competitor,
           IMG_profile_mine, IMG_trophy_mine, BTN_close, BTN_buy, BTN_confirm, TXT_content, TXT_rank_others,
           TXT_point_others, TXT_rank_mine, TXT_point_mine, TXT_price, TXT_add_moves, m_spine_quenby, _trophyImage);
}

static int ContinuesUsed() { return InGameItemManager::it().GetItemUsedCount(PTEnums::INGAME_PLUS_TURN); }

static int Cash() { return ServerModel::Instance().user_attr->cash; }

int PopupInGameEveryoneTubeFail::GetPrice() {
    return EveryoneTubeManager::GetCashAmountToContinueGame(ContinuesUsed());
}

bool PopupInGameEveryoneTubeFail::IsKeepPlayable() const {
    return GetParam<bool>(EParam::B_KEY_KEEP_PLAYABLE) && !EveryoneTubeManager::it().HasSeasonEnded();
}

// Opening

void PopupInGameEveryoneTubeFail::PrevOpen() {
    QorPopup::PrevOpen();
    m_spine_quenby->timeScale = 0;
    FinalButton::Declare(*BTN_buy, [this] { OnBuyContinue(); });
    FinalButton::Declare(*BTN_close, [this] { GiveUp(); });
    OBJ_addMoves->SetActive(false);
    SetContents();
    SetPointContents();
    SetSpineCharacter();
}

void PopupInGameEveryoneTubeFail::PostOpen() {
    QorPopup::PostOpen();
    Fading::Set(*OBJ_addMoves, IsKeepPlayable());
    m_spine_quenby->timeScale = 1;
    if (IsKeepPlayable()) StartRoutine(Co_OfferUntilSeasonEnds());
}

void PopupInGameEveryoneTubeFail::SetContents() {
    BTN_buy->gameObject->SetActive(IsKeepPlayable());
    BTN_confirm->gameObject->SetActive(!IsKeepPlayable());
    if (IsKeepPlayable()) SetDefaultContents();
    else SetNotKeepPlayableContents();
}

Routine PopupInGameEveryoneTubeFail::Co_OfferUntilSeasonEnds() {
    while (IsKeepPlayable()) co_await Seconds(1);
    OBJ_addMoves->SetActive(false);
    SetContents();
}

void PopupInGameEveryoneTubeFail::SetDefaultContents() {
    const int most = TUBE_MAX_CONTINUE_COUNT();
    const bool isLast = ContinuesUsed() == most - 1;
    TXT_content->SetText(Locale(isLast ? "POPUP_FAIL_TUBE_LAST_CONTINUE" : "POPUP_FAIL_NO_MORE_MOVE"));
    TXT_price->SetText(Text::From(GetPrice()));
    TXT_add_moves->SetText(Locale("POPUP_FAIL_ADD_MOVES", int(InGameTurnCounter::PLUS_TURN_COUNT_PLAY_ON)));
}

void PopupInGameEveryoneTubeFail::SetNotKeepPlayableContents() {
    const bool hasEnded = EveryoneTubeManager::it().HasSeasonEnded();
    TXT_content->SetText(Locale(hasEnded ? "TUBE_SEASON_IS_OVER" : "POPUP_FAIL_NO_MORE_BLOCK_TO_MOVE"));
}

// The player beside whoever is just ahead; at the top, beside whoever comes second, and on the other side.
void PopupInGameEveryoneTubeFail::SetPointContents() {
    const auto race = GameObject::FindComponent<InGameEveryoneTubeUI>();
    const bool isFirst = race->IsNewRecordDisplaying();
    const int rank = race->GetMyRank(), othersRank = isFirst ? 2 : rank - 1;
    if (isFirst) {
        const auto mine = OBJ_userInfo->GetComponent<RectTransform>();
        const auto others = OBJ_competitorInfo->GetComponent<RectTransform>();
        const Vector2 place = mine->AnchoredPosition();
        mine->SetAnchoredPosition(others->AnchoredPosition());
        others->SetAnchoredPosition(place);
    }
    TXT_rank_mine->SetText(Locale("USER_RANK_LOCALE", rank));
    TXT_rank_others->SetText(Locale("USER_RANK_LOCALE", othersRank));
    ShowTrophy(*IMG_trophy_mine, rank);
    ShowTrophy(*IMG_trophy_competitor, othersRank);

    const auto& event = *EventHelper::GetEventBaseByEventId(PermanentEventExtension::EVERYONE_TUBE_EVENT);
    event.SetupMyProfile(IMG_profile_mine, nullptr);
    TXT_point_mine->SetText(Text::From(race->GetMyPoint()));
    const auto competitor = isFirst ? race->GetBehindUserTubeInfo() : race->GetAheadUserTubeInfo();
    OBJ_competitorInfo->SetActive(bool(competitor));
    if (!competitor) return OBJ_userInfo->GetComponent<RectTransform>()->SetAnchoredPosition({});
    event.SetupOtherProfile(*competitor, IMG_profile_others, nullptr);
    TXT_point_others->SetText(competitor->cnt);
}

void PopupInGameEveryoneTubeFail::ShowTrophy(Image& image, int rank) const {
    const bool hasTrophy = rank >= 1 && rank <= int(_trophyImage.size());
    image.gameObject->SetActive(hasTrophy);
    if (hasTrophy) image.sprite = _trophyImage[std::size_t(rank - 1)];
}

void PopupInGameEveryoneTubeFail::SetSpineCharacter() {
    m_spine_quenby->SetSkin("quenby");
    m_spine_quenby->Play("start1");
    m_spine_quenby->Queue("idle1", true);
}

// The player's answer

void PopupInGameEveryoneTubeFail::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (BTN_confirm == &button && !IsClosed()) GiveUp();
}

void PopupInGameEveryoneTubeFail::OnAndroidBackbutton() {
    if (!IsKeepPlayable() && !IsAnimating() && !SimpleLoading::IsShowing()) GiveUp();  // else only the cross does
}

// Whoever has paid all the same plays on. Without an answer to that either, the player may leave.
void PopupInGameEveryoneTubeFail::GiveUp() {
    const auto leave = [this] { Answer(PopupInGameFail::PARAM_KEY_CLICK_NO); };
    if (!_cashBeforeFailure) return leave();
    CheckLastPayment(leave, leave);
}

void PopupInGameEveryoneTubeFail::Answer(const char* answer) {
    SetParam(PopupInGameFail::PARAM_KEY_CLICK_BUTTON, std::string(answer));
    Close();
}

void PopupInGameEveryoneTubeFail::OnBuyContinue() {
    if (GameConfig::INGAME_TESTER) return Continue();
    if (!IsKeepPlayable()) return;  // within this second
    if (_cashBeforeFailure) return CheckLastPayment([this] { OnBuyContinue(); }, [] { ServerFailure::Alert(); });
    const int price = GetPrice();
    if (Cash() < price) {
        AnalyticsManager::GoodsShop(AnalyticsManager::Path::FAIL);
        return PopupCashShopV2::OpenPopup(true, {}, {}, nullptr);
    }
    const bool isLimitReset = EveryoneTubeManager::it().ResetRequiredByUsedCashAmount(price);
    Send(SetPlusTurnItemForEveryoneTube(isLimitReset), [this, price, isLimitReset, cash = Cash()](bool isSent) {
        if (isSent) return Continue(price, isLimitReset);
        _cashBeforeFailure = cash;
        ServerFailure::Alert();
    });
}

// A payment whose answer was lost may have been taken all the same. Nobody pays twice for it.
void PopupInGameEveryoneTubeFail::CheckLastPayment(std::function<void()> onUnpaid, std::function<void()> onUnknown) {
    const Json calls = Json::Array().Add(Server::Instance().userAttr({}, true));
    Send(calls, [this, onUnpaid, onUnknown](bool isSent) {
        if (!isSent) return onUnknown();
        const int price = GetPrice(), cashBefore = *std::exchange(_cashBeforeFailure, std::nullopt);
        const bool isPaid = Cash() == cashBefore - price;
        if (isPaid) Continue(price, EveryoneTubeManager::it().ResetRequiredByUsedCashAmount(price));
        else onUnpaid();
    });
}

void PopupInGameEveryoneTubeFail::Send(const Json& calls, std::function<void(bool isSent)> onAnswered) {
    Server::Instance().batch(SimpleLoading::ShowUntil(WhileThere(*this, std::move(onAnswered))), calls);
}

// Axes go by way of the offline log, which keeps them whatever becomes of the calls; so they are reported once.
Json PopupInGameEveryoneTubeFail::SetPlusTurnItemForEveryoneTube(bool resetsLimit) const {
    Server& server = Server::Instance();
    Json calls = Json::Array().Add(server.tube_continue({}, true));
    if (resetsLimit) EveryoneTubeManager::RequestResetItemLimit(calls);
    if (const int axes = InGameDataManager::it().GetUsedAxItemCount(); axes > 0) {
        const Json used = Json::Object().Set(Text::From(PTEnums::INGAME_AX), Text::From(axes));
        const auto onLogged = [](bool isLogged) {
            if (isLogged) InGameDataManager::it().RemoveUsedAxItemData();
        };
        calls.Add(server.item_use(onLogged, GetParam<int>(EParam::I_STAGE_ID), used, true));
    }
    return calls;
}

void PopupInGameEveryoneTubeFail::Continue(int price, bool isLimitReset) {
    EveryoneTubeManager& run = EveryoneTubeManager::it();
    run.UpdateUsedCashAmount(price);
    if (isLimitReset) run.ResetAcquiredItemData();
    SoundManager::Instance().PlaySFX("UI_Immediately_Complete");
    InGameItemManager::it().UseItem(PTEnums::INGAME_PLUS_TURN);
    Answer(PopupInGameFail::PARAM_KEY_CLICK_YES);
}
