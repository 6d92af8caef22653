// Drawing a card: shuffle, pick, the server's answer, the reward, and the card's flight to its place beside the table.

#include <algorithm>

#include "core/ExtensionMethod.h"
#include "core/lists/RandomUtil.h"
#include "core/routines/CoroutineRunner.h"
#include "data/ItemIdsData.h"
#include "data/model/ServerModel.h"
#include "data/model/records/events/TaroInfo.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/events/TaroItem.h"
#include "device/adverts/ADsWrapper.h"
#include "device/adverts/AdvertGoods.h"
#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Skeleton.h"
#include "engine/motion/Tween.h"
#include "engine/values/Text.h"
#include "events/rewards/PopupAngelReward.h"
#include "events/taro/PopupTaro.h"
#include "events/taro/Taro.h"
#include "events/taro/TaroCardObject.h"
#include "locale/ProjectExtensions.h"
#include "server/Server.h"
#include "server/UnseenRewards.h"
#include "sound/SoundManager.h"
#include "ui/Fading.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/OnOpened.h"
#include "world/hud/TopCoinUI.h"

using EventHelper::Taro;

static constexpr auto LEFT = TaroCardObject::CardStatus::Enable;
static constexpr auto OF_EARLIER_DAY = TaroCardObject::CardStatus::Disable;

PopupTaro::Cards PopupTaro::CardsWith(TaroCardObject::CardStatus wanted) const {
    Cards found = cards;
    std::erase_if(found, [=](const auto& card) { return card->Status() != wanted; });
    return found;
}

// Shuffling

void PopupTaro::ReadyTaro() {
    cannotZoom = true;
    SetUI(UIStatus::HideWithoutBalloon);
    const auto calmDown = [this](const std::string&) {
        character->Play("dimd_in");
        character->Queue("idle2", true);
        magicball->Play("dimd_in");
        magicball->Queue("dimd", true);
    };
    character->Play("open1", false, [this, calmDown](const std::string&) {
        SoundManager::Instance().PlaySFX("Tarot_Shuffle", 500);
        for (const auto& card : CardsWith(LEFT))
            Tween::MoveLocalY(*card->transform, card->transform->LocalPosition().y + 100, 1).Delay(0.5);
        character->Play("start1", false, calmDown, [this](const std::string&) { GatherCards(); });
    });
}

// In rows, each in the middle of the table.
std::vector<Vector3> PopupTaro::LayoutOf(int count) {
    constexpr float COLUMN = 250, ROW = 320;
    const bool isOneRow = count <= 4;
    const int inFirstRow = isOneRow ? count : 3;
    std::vector<Vector3> places;
    for (int i = 0; i < count; ++i) {
        const int inRow = i < inFirstRow ? inFirstRow : count - inFirstRow;
        places.emplace_back((0.5f - 0.5f * float(inRow) + float(i % inFirstRow)) * COLUMN,
                            (isOneRow ? 0 : ROW / 2) - ROW * float(i / inFirstRow));
    }
    return places;
}

void PopupTaro::GatherCards() {
    PlayMagic(*magicParticle);
    SetUI(UIStatus::HideAll);
    for (const auto& card : cards) card->SetDirection(TaroCardObject::CardDirection::Back);
    for (const auto& card : CardsWith(OF_EARLIER_DAY)) {
        card->SetTouchable(false);
        CoroutineRunner(*this).Add([card] { card->FadeOut(); }, 1).Run();
    }
    const Cards left = CardsWith(LEFT);
    const auto places = LayoutOf(int(left.size()));
    for (size_t i = 0; i < left.size(); ++i) {
        Transform& card = *left[i]->transform;
        const auto spread = [this, &card, place = places[i], isLast = i + 1 == left.size()] {
            Tween move = Tween::MoveLocal(card, place, 0.5).Delay(0.2).Snap();
            if (isLast) move.OnComplete([this] { ShuffleCards(); });
        };
        Tween::Kill(card);
        Tween::MoveLocal(card, {0, 0, -10 * float(i)}, 1).Snap().OnComplete(spread);
    }
}

// Each card takes the place of another.
void PopupTaro::ShuffleCards() {
    const Cards left = CardsWith(LEFT);
    const int count = int(left.size());
    const auto places = LayoutOf(count);
    const auto order = RandomUtil::GetRandomSelect(0, count, count);
    for (size_t i = 0; i < order.size(); ++i) {
        const auto next = size_t(order[(i + 1) % order.size()]);
        Tween move = Tween::MoveLocal(*left[size_t(order[i])]->transform, places[next], 0.5).Snap();
        if (i + 1 == order.size()) move.OnComplete([this] { SetUI(UIStatus::Draw); });
    }
}

// The pick

void PopupTaro::DrawTaro(size_t cardIndex) {
    const auto picked = cards[cardIndex];
    if (picked->Status() == OF_EARLIER_DAY || std::exchange(currentDraw, true)) return;
    SetUI(UIStatus::HideAll);
    TopCoinUI::skipRewardSfx = true;
    const auto onAnswered = [self = Ref(this), picked](bool isSuccess) {
        TopCoinUI::skipRewardSfx = false;
        if (isSuccess) {
            Taro::It().CheckTodayCardID();
            Taro::FindUnseenGift();
        }
        if (!self) return;
        if (const int card = isSuccess ? self->DrawnCard() : 0) self->DrawCardProcess(picked, card);
        else self->CancelDraw();
    };
    Taro::NoteDraw();
    Server::Instance().taro_drawCard(SimpleLoading::ShowUntil(onAnswered, 1), e->subevent_id, false);
}

// Today's; for a traveller, whose day isn't the server's, the one that is new. 0 when the server gave none.
int PopupTaro::DrawnCard() const {
    if (const int today = int(Taro::It().GetTodayCardID())) return today;
    for (const auto& [key, card] : ServerModel::Instance().taro_card_set)
        if (card->IsReceived() && Statics::Instance().taro_card()->Get(card->id) &&
            std::ranges::none_of(draws_serverModel, [&](const auto& old) { return old->id == card->id; }))
            return card->id;
    return 0;
}

// The cards go back to their places, and the player may try again or leave.
void PopupTaro::CancelDraw() {
    for (size_t i = 0; i < cards.size(); ++i) {
        const auto& card = cards[i];
        card->SetTouchable(true);
        Tween::MoveLocal(*card->transform, aPositions[i], 0.5);
        if (card->Status() == OF_EARLIER_DAY) card->FadeIn();
    }
    TurnCardsUp();
    WakeTable();
    currentDraw = cannotZoom = false;
    SetUI(UIStatus::Ready);
}

// Where it lies on any other day too
Vector3 PopupTaro::PlaceOf(const TaroCardObject& card) const { return aPositions.at(size_t(card.CardID()) - 1); }

void PopupTaro::TurnCardsUp() {
    const auto turn = [this] {
        for (const auto& card : cards) card->SetDirection(TaroCardObject::CardDirection::Front);
    };
    CoroutineRunner(*this).Add(turn, 0.4f).Run();
}

void PopupTaro::WakeTable() {
    character->Play("dimd_out");
    character->Queue("idle1", true);
    magicball->Play("dimd_out");
    magicball->Queue(DoneFinalReward() ? "idle2" : "idle1", true);
}

// The card

// The other cards show what else there was.
void PopupTaro::DrawCardProcess(Ref<TaroCardObject> cardObject, int cardID) {
    std::vector<int> ids = RandomUtil::GetIntList(1, int(cards.size()) + 1);
    std::erase(ids, cardID);
    for (const auto& drawn : CardsWith(OF_EARLIER_DAY)) std::erase(ids, drawn->CardID());
    for (const auto& card : cards) {
        if (card == cardObject || card->Status() == OF_EARLIER_DAY) continue;
        card->SetID(ids.back(), LEFT);
        ids.pop_back();
        card->SetTouchable(false);
        card->FadeOut();
        Tween::MoveLocal(*card->transform, PlaceOf(*card), 1);
    }
    TXT_confirm->SetText(ProjectExtensions::Locale(GetFortuneMessage(cardID)));
    cardObject->SetID(cardID, LEFT);
    cardObject->SetLivingCard();
    Tween::MoveLocal(*cardObject->transform, {0, 20, -300}, 1).OnComplete([this, cardObject] {
        AskToConfirm(cardObject);
    });
}

std::string PopupTaro::GetFortuneMessage(int cardID) {
    const auto card = Statics::Instance().taro_card()->Get(cardID);
    if (!card || ExtensionMethod::IsNullOrEmpty(card->fortune_message))
        return Text::Format("POPUP_TARO_FORTUNE{0}", cardID);
    auto messages = Text::Split(card->fortune_message, ',');
    return RandomUtil::RemoveOneItemByRandom(messages);
}

void PopupTaro::AskToConfirm(Ref<TaroCardObject> cardObject) {
    cardObject->SetForceAnimation("Select");
    SetUI(UIStatus::Confirm);
    if (BTN_cash->gameObject->IsActive())
        onAdvertiseCallback = [this, cardObject](const std::string& bonus) { ShowReward(cardObject, bonus); };
    else StartRoutine(WaitAnyKey([this, cardObject] { ShowReward(cardObject, {}); }));
}

static void OfferAdvert() {
    using enum ADsWrapper::AdsType;
    ADsWrapper& adverts = ADsWrapper::Instance();
    adverts.EnqueueLog_Quorbix(Taro_CardDraw, ADsWrapper::QuorbixLogType::Exposure);
    if (!adverts.IsAvailable(Taro_CardDraw, false)) return;
    adverts.EnqueueLog_Quorbix(Taro_CardDraw, ADsWrapper::QuorbixLogType::Show);
    adverts.TryViewAdvertiseWithAgePolicy(Taro_CardDraw, {});
}

// The player has it already. An advert may have brought as much again.
void PopupTaro::ShowReward(Ref<TaroCardObject> cardObject, const std::string& bonus) {
    const std::string gift = Statics::Instance().taro_card()->Get(cardObject->CardID())->item_ids;
    ItemIdsData reward(gift);
    const ItemIdsData more(bonus);
    if (more.item_type == reward.item_type && more.item_subId == reward.item_subId)
        reward.item_count += more.item_count;
    cardObject->SetForceAnimation("Remove");
    Fading::Hide(*RT_confirmUI->gameObject);
    for (const auto& card : cards) card->SetTouchable(true);

    const std::function<void()> onSeen = [gift, hasBonus = !more.IsNull()] {
        UnseenRewards::Part(Taro::CARDS_GIFT, gift).receipt();
        if (hasBonus) AdvertGoods(ADsWrapper::AdsType::TaroDoubleCash).receipt();
    };
    using enum PopupAngelReward::EParam;
    const std::function<void()> onArrived = WhileThere(*this, [this, cardObject] { ConfirmTaro(cardObject); });
    PopupAngelReward::Show(WhileThere(*this, OfferAdvert), false,
                           {Parameters{{B_UPDATE_FROM_SERVER_DATA, true},
                                       {S_REWARD_ITEM_IDS, reward.ToString()},
                                       {ON_OPENED, onSeen},
                                       {C_DST_CALLBACK, onArrived}}});
    onAdvertiseCallback = nullptr;
}

void PopupTaro::ConfirmTaro(Ref<TaroCardObject> cardObject) {
    cardObject->transform->SetLocalPosition(PlaceOf(*cardObject));
    for (const auto& card : cards) card->FadeIn();
    TurnCardsUp();
    WakeTable();
    CountDays();
    SetTodayCard(cardObject->CardID(), 1, [this] { cannotZoom = false; });
    SetUI(UIStatus::End);
}
