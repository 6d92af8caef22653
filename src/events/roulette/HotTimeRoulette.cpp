/*
 * Lays out an event's prizes on a wheel and turns it until it rests on the prize it was told. Spin
 * starts the character's animation, whose push event starts Co_Spin; that routine turns the pivot
 * frame by frame. Stop runs Co_Stop beside it, which waits, ends Co_Spin and eases the pivot to
 * the slot. The two meet in _spin, which Spin sets and Co_Spin clears. Init has to come before
 * Spin, since it supplies the speed and the callback.
 */
#include "events/roulette/HotTimeRoulette.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "data/ItemIdsData.h"
#include "data/statics/Statics.h"
#include "data/statics/rewards/RouletteReward.h"
#include "engine/Time.h"
#include "engine/files/Resources.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Skeleton.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Random.h"
#include "engine/values/Text.h"
#include "sound/SoundManager.h"

COMPONENT(HotTimeRoulette);

static constexpr const char *PUSH = "Roulette_start", *ROLL = "UI_Roulette_Roll";

void HotTimeRoulette::Describe(Fields& field) {
    FIELDS(field, _animator, _spinBtn, _slots, _icons, _counts, _slotSprite, _jackpotSlot, _jackpotIcon, _pivot, _spine,
           _spinSpeed);
}

void HotTimeRoulette::Start() {
    _spine->RequireEvent(PUSH, "start1");
    _spine->OnEvent(*this, [this](const std::string& event) {
        // The wheel starts to move at this event and not in Spin itself, so it turns when the
        // character pushes it.
        if (event != PUSH) return;
        _co_spin = StartRoutine(Co_Spin());
        SoundManager::Instance().PlaySFX("UI_Roulette_Slap");
    });
}

// The rolling sound is otherwise stopped at the end of Co_Stop, which a wheel destroyed in
// mid-turn doesn't reach.
void HotTimeRoulette::OnDestroy() { SoundManager::Instance().StopSFX(ROLL); }

// The prizes

void HotTimeRoulette::Init(std::function<void()> inCallbackSpin, int inEventId) {
    _callbackSpin = std::move(inCallbackSpin);
    _curSpinSpeed = _spinSpeed;
    Reset(inEventId);
}

void HotTimeRoulette::Reset(int inEventId) {
    _rouletteRewardArr.clear();
    for (const auto& [id, prize] : Statics::Instance().roulette_reward)
        if (prize->event_id == inEventId) _rouletteRewardArr.push_back(prize);
    for (size_t slot = 0; slot < _slots.size(); ++slot) {
        // With 6 prizes for 8 slots, slots 6 and 7 are hidden.
        const bool isFilled = slot < _rouletteRewardArr.size();
        _slots[slot]->gameObject->SetActive(isFilled);
        if (isFilled) ShowPrize(slot, *_rouletteRewardArr[slot]);
    }
}

void HotTimeRoulette::ShowPrize(size_t slot, const ServerStatics::RouletteReward& prize) {
    const auto items = ItemIdsData::ParseItemIDs(prize.item_ids);
    const bool isJackpot = items.size() > 1;
    // Single prizes take the backgrounds in rotation: with two sprites, slots 0, 2 and 4 get the
    // first and 1, 3 and 5 the second.
    _slots[slot]->sprite = isJackpot ? _jackpotSlot : _slotSprite[slot % _slotSprite.size()];
    _icons[slot]->sprite = isJackpot ? _jackpotIcon : Resources::Load<Sprite>("Textures/CommonReward/" + prize.icon);
    _counts[slot]->SetText(isJackpot ? "" : items.front().GetCountName());
}

bool HotTimeRoulette::Equals(const std::string& inItemIds1, const std::string& inItemIds2) {
    const auto items = Text::Split(inItemIds1, ',');
    return items.size() == Text::Split(inItemIds2, ',').size() &&
           std::ranges::all_of(items, [&](const auto& item) { return inItemIds2.find(item) != std::string::npos; });
}

size_t HotTimeRoulette::SlotOf(const std::string& itemIds) const {
    const auto& prizes = _rouletteRewardArr;
    auto found = std::ranges::find_if(prizes, [&](const auto& prize) { return prize->item_ids == itemIds; });
    // The same items in another order are accepted only when no prize has exactly this text. If
    // nothing matches, the wheel goes to slot 0.
    if (found == prizes.end())
        found = std::ranges::find_if(prizes, [&](const auto& prize) { return Equals(prize->item_ids, itemIds); });
    return found == prizes.end() ? 0 : size_t(found - prizes.begin());
}

// Turning

void HotTimeRoulette::Enter() {
    _animator->Play("Create_1");
    _spine->Play("create1");
    _spine->Queue("idle1", true);
}

void HotTimeRoulette::SetButtonOn(bool b) {
    _spinBtn[0]->SetActive(b);
    _spinBtn[1]->SetActive(!b);
}

void HotTimeRoulette::Spin(int inEventId) {
    Reset(inEventId);
    SetButtonOn(false);
    _co_spin.Stop();
    // Set here and not at the push, so that a Stop called straight after Spin already waits.
    _spin = true;
    _spine->Play("start1");
    _spine->Queue("idle1", true);
}

Routine HotTimeRoulette::Co_Spin() {
    _animator->Play("Idle_2");
    SoundManager::Instance().PlaySFX(ROLL);
    for (double elapsed = 0;; elapsed += Time::delta) {
        // The three seconds count from the push. This only permits the stop; the loop goes on
        // turning until Co_Stop ends the routine from outside.
        if (elapsed > SHORTEST_SPIN) _spin = false;
        co_await NextFrame();
        _pivot->SetLocalRotation(_pivot->LocalRotation() + _curSpinSpeed * float(Time::delta));
    }
}

void HotTimeRoulette::Stop(const std::string& inItemIds) { StartRoutine(Co_Stop(inItemIds)); }

// It slows down over some three turns. At some prizes it may overshoot, slower, and swing back.
Routine HotTimeRoulette::Co_Stop(std::string itemIds) {
    co_await Until([this] { return !_spin; });
    const size_t slot = SlotOf(itemIds);
    // Both routines write the pivot's rotation, so this one has to end before the start angle is
    // read and the tween begins.
    _co_spin.Stop();

    // Slot 3 lies at (3 - 1) * 45 = 90 degrees, give or take 5, so the wheel doesn't always rest
    // on the exact middle.
    const float angle = float(int(slot) - UPPER_SLOT) * SLOT_DEGREES + Random::Float(-INACCURACY, INACCURACY);
    const float chance = _rouletteRewardArr[slot]->outback_percent;
    const bool outBack = chance > 0 && Random::Float(0, 100) < chance;
    const float start = _pivot->LocalRotation(), target = angle - (outBack ? 720 : 1080);
    // The time depends on where the wheel is now. For a target of 90 - 1080 = -990, a start at 0
    // gives 990 / 360 * 1.5 = 4.125 seconds; a start at 180 gives a head start of 360 and so 630 /
    // 360 * 1.5 = 2.625.
    const float headStart = std::sin(start * std::numbers::pi_v<float> / 360) * 360;
    const float seconds = std::abs(target + headStart) / 360 * (outBack ? 5 : 1.5f);

    _animator->Play("Idle_3");
    const Tween turn = Tween::Value(*this, start, target, seconds, [this](float degrees) {
                           _pivot->SetLocalRotation(degrees);
                       }).Ease(outBack ? EEase::OUT_BACK : EEase::OUT_SINE);
    co_await Until([&turn] { return !turn; });

    // The target was this angle less two or three whole turns, so nothing jumps on the screen, and
    // the stored rotation stays small for the next spin.
    _pivot->SetLocalRotation(angle);
    SoundManager::Instance().StopSFX(ROLL);
    _spine->Play("idle2", true);
    if (_callbackSpin) _callbackSpin();
}
