#include "events/coffee_cave/PopupCoffeeCaveMiniGame.h"

#include <algorithm>
#include <utility>

#include "core/ExtensionMethod.h"
#include "core/routines/WaitForSignal.h"
#include "data/model/UserFlagExtension.h"
#include "data/statics/Setting.h"
#include "engine/Time.h"
#include "engine/drawing/ParticleSystem.h"
#include "engine/interface/Button.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Numbers.h"
#include "engine/values/Random.h"
#include "engine/values/Text.h"
#include "events/coffee_cave/CoffeeCave.h"
#include "events/coffee_cave/CoffeeCaveBottomCollision.h"
#include "events/coffee_cave/QuenbyTalk.h"
#include "locale/ProjectExtensions.h"
#include "server/Server.h"
#include "sound/SoundManager.h"
#include "ui/Fading.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupAttribute.h"

POPUP(PopupCoffeeCaveMiniGame, "Event/CoffeeCave", PopupAttribute::NO_BARS);

namespace {

constexpr float PLAY_SECONDS = 10, FIRST_MILK_SECONDS = 1, LAST_MILK_SECONDS = 1, READY_SECONDS = 1.5f;
constexpr int LEAST_SCORE = 1, BEST_SCORE = 10;

// The jug
constexpr float MOVE_ACCEL = 1.01f;  // a frame
constexpr float MOVE_DELTA = 60;
constexpr float LEFT_END = -260, RIGHT_END = 300;
constexpr float CUP_INSIDE_LEFT = -145, CUP_INSIDE_RIGHT = 204;
constexpr float WARNING_MARGIN = 20;  // beyond the cup
constexpr float TUTORIAL_RIGHT = 170, TUTORIAL_LEFT = -125, TUTORIAL_BACK_SPEED = -2;

// The cup: the foam rises to its rim, and the coffee sinks a little
constexpr float BUBBLE_LOW = -370, BUBBLE_MIDDLE = -340, BUBBLE_HIGH = -110;
constexpr float ADD_POINT = 45;  // units a second
constexpr float MASK_X = -5, MASK_START_POS = 70, MASK_END_POS = 33;
constexpr float MASK_SHARE = 0.4f, SHARE_ABOVE_COFFEE = 0.6f;
constexpr float FOAM_HEIGHT = 40;  // above the place of the bubble

constexpr float STREAM_RATE = 80;  // drops a second

}  // namespace

void PopupCoffeeCaveMiniGame::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, RT_jug, RT_mask, BTN_changeDir, m_particle, m_bottom, m_animator, m_spine_bubble, m_spine_hand,
           m_spine_tuto_arrow, m_spine_tuto_finger, OBJ_tutorial, IMG_tutorial, OBJ_coffee_cup, m_mask, m_cup_out,
           TXT_ready, TXT_remainTime);
}

static bool IsKnown() { return UserFlagExtension::COFFEE_TUTO_MINIGAME.Get(); }

// Opening

void PopupCoffeeCaveMiniGame::PrevOpen() {
    QorPopup::PrevOpen();
    ReadSpeeds();
    ArrangeLayers();
    OBJ_tutorial->SetActive(false);
    if (IsKnown() && !GetParam<bool>("tuto")) moveSpeed = float(NewSpeed());
    else SetStep(E_STEP::tuto_1_start);

    m_animator->Play("milk_ready");
    m_spine_bubble->Play("idle1", true);
    m_spine_bubble->GetComponent<RectTransform>()->SetAnchoredPosition({0, BUBBLE_LOW});
    RT_mask->SetAnchoredPosition({MASK_X, MASK_START_POS});
    TXT_ready->SetText(ProjectExtensions::Locale("ready"));
    TXT_remainTime->SetText("");
}

// How slow and how fast the jug of milk slides
static constexpr Setting COFFEE_CAVE_GAME_SPEED{"coffee_cave_game_speed", "1~7"};

// The setting reads "1~7"; the upper end is never drawn.
void PopupCoffeeCaveMiniGame::ReadSpeeds() {
    const auto range = Text::Split(COFFEE_CAVE_GAME_SPEED(), '~');
    const int slowest = ExtensionMethod::IntValue(range.front()), fastest = ExtensionMethod::IntValue(range.back());
    if (range.size() != 2 || slowest > fastest) return;
    MIN_SPEED = slowest;
    MAX_SPEED = fastest;
}

void PopupCoffeeCaveMiniGame::ArrangeLayers() {
    const auto place = [this](auto& part, int above) {
        part.SetSortingLayer(sortingLayerName());
        part.sortingOrder = sortingOrder() + above;
    };
    place(*OBJ_coffee_cup, 10);
    m_bottom->Init(sortingOrder() + 11, sortingLayerName());
    place(*m_particle, 12);
    place(*m_mask, 13);
    place(*m_cup_out, 14);
    place(*m_spine_hand->gameObject->GetComponentInParent<Canvas>(), 15);
    place(*TXT_ready->GetComponent<Canvas>(), 16);
    place(*OBJ_tutorial->GetComponent<Canvas>(), 30);  // still below Quenby, who talks in a popup of her own
}

void PopupCoffeeCaveMiniGame::PostOpen() {
    QorPopup::PostOpen();
    if (_step == E_STEP::tuto_1_start) CheckTutorial(_step);
    StartRoutine(Co_GameStart());
}

void PopupCoffeeCaveMiniGame::PrevClose() {
    isGamePlaying = false;
    PlaySound(E_SOUND::none);
    QorPopup::PrevClose();
}

// The game

Routine PopupCoffeeCaveMiniGame::Co_GameStart() {
    co_await Until([this] { return _step != E_STEP::tuto_1_start; });
    co_await Seconds(READY_SECONDS);
    TXT_ready->SetText("GO!");
    co_await Seconds(READY_SECONDS);
    if (_step != E_STEP::tuto_1_end) SetStep(E_STEP::playing);
    m_animator->Play("milk_start");
    m_particle->gameObject->SetActive(true);
    TXT_ready->gameObject->SetActive(false);

    float playTime = PLAY_SECONDS;
    bool isLastMilk = false;
    isGamePlaying = true;
    while (playTime > 0) {
        if (!PauseGame()) {
            TXT_remainTime->SetText(Text::Format("{0:F1}", playTime));
            playTime -= float(Time::delta);
            if (!_isSpilling) scoreTime += float(Time::delta);
        }
        co_await NextFrame();
        if (playTime <= PLAY_SECONDS - FIRST_MILK_SECONDS) isBubbleUpReady = true;
        if (playTime >= LAST_MILK_SECONDS || std::exchange(isLastMilk, true)) continue;
        StartRoutine(Co_End());
        m_animator->Play("milk_end");
    }
    TXT_remainTime->SetText("0.0");
    isGamePlaying = false;
    CheckOut(E_OUTLINE::none);
    co_await Seconds(2);

    PlaySound(E_SOUND::none);
    SoundManager::Instance().PlaySFX("Coffecave_Finish");
    m_spine_bubble->Play("end1");
    m_spine_hand->transform->SetPosition(m_spine_bubble->transform->Position());
    m_spine_hand->gameObject->SetActive(true);
    WaitForSignal stirred;
    m_spine_hand->Play("end1", false, stirred);
    co_await stirred.Wait();
    co_await Co_SendScore();
    Close();
}

// The milk runs dry.
Routine PopupCoffeeCaveMiniGame::Co_End() {
    for (float part = 0; part < 1;) {
        part = std::min(1.0f, part + float(Time::delta));
        m_particle->rate = Lerp(STREAM_RATE, 0, part);
        co_await NextFrame();
    }
}

Routine PopupCoffeeCaveMiniGame::Co_SendScore() {
    const int seconds = std::clamp(Numbers::RoundToInt(scoreTime), LEAST_SCORE, BEST_SCORE);
    if (!IsKnown()) UserFlagExtension::COFFEE_TUTO_MINIGAME.Set(true);
    const auto waiting = SimpleLoading::Show();
    const WaitForSignal answered;
    EventHelper::CoffeeCave::It().AddPoured(GetParam<int>("race_id"), seconds * GetParam<int>("add_score"), answered);
    co_await answered.Wait();
}

bool PopupCoffeeCaveMiniGame::PauseGame() const {
    return _step == E_STEP::tuto_2_start || _step == E_STEP::tuto_2_end || _step == E_STEP::tuto_3_start;
}

// The jug

void PopupCoffeeCaveMiniGame::Update() {
    if (isGamePlaying && !PauseGame()) MoveJug();
    AimStream();
}

void PopupCoffeeCaveMiniGame::MoveJug() {
    const float before = RT_jug->AnchoredPosition().x;
    const bool isLesson = (_step == E_STEP::tuto_1_end && before > TUTORIAL_RIGHT) ||
                          (_step == E_STEP::tuto_3_waiting && before < TUTORIAL_LEFT);
    if (isLesson) {
        SetSpilling(false);
        SetStep(_step == E_STEP::tuto_1_end ? E_STEP::tuto_2_start : E_STEP::tuto_3_start);
        return CheckTutorial(_step);
    }

    const float x = std::clamp(before + moveSpeed * float(Time::delta) * MOVE_DELTA, LEFT_END, RIGHT_END);
    moveSpeed *= MOVE_ACCEL;
    RT_jug->SetAnchoredPosition({x, RT_jug->AnchoredPosition().y});
    SetSpilling(x <= CUP_INSIDE_LEFT || x >= CUP_INSIDE_RIGHT);
    const bool isNear = x > CUP_INSIDE_LEFT - WARNING_MARGIN && x < CUP_INSIDE_RIGHT + WARNING_MARGIN;
    CheckOut(isNear ? E_OUTLINE::inside : E_OUTLINE::outside);
}

void PopupCoffeeCaveMiniGame::SetSpilling(bool isSpilling) {
    _isSpilling = isSpilling;
    PlaySound(isSpilling ? E_SOUND::outside : E_SOUND::inside);
    if (isSpilling) m_bottom->Spill(m_particle->transform->Position().x);
}

void PopupCoffeeCaveMiniGame::AimStream() {
    const float foam = m_spine_bubble->transform->Position().y + FOAM_HEIGHT * m_spine_bubble->transform->Scale().y;
    const float coffee = RT_mask->WorldRect().Top();
    const float floor = _isSpilling ? m_bottom->transform->Position().y : std::max(foam, coffee);
    const float height = (m_particle->transform->Position().y - floor) / m_particle->transform->Scale().y;
    const float seconds = std::max(0.05f, height / m_particle->speed.from);
    m_particle->lifetime = {seconds, seconds};
}

int PopupCoffeeCaveMiniGame::NewSpeed() const { return Random::Int(MIN_SPEED, MAX_SPEED); }

void PopupCoffeeCaveMiniGame::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (BTN_changeDir == &button) ChangeDir();
}

void PopupCoffeeCaveMiniGame::ChangeDir() {
    if (!isGamePlaying) return;
    if (_step == E_STEP::tuto_2_end) {
        SetStep(E_STEP::tuto_3_waiting);
        Fading::Hide(*OBJ_tutorial);
        moveSpeed = TUTORIAL_BACK_SPEED;
        return;
    }
    if (_step == E_STEP::tuto_3_start) {
        SetStep(E_STEP::playing);
        Fading::Hide(*OBJ_tutorial);
    }
    if (_step == E_STEP::playing) moveSpeed = float(moveSpeed > 0 ? -NewSpeed() : NewSpeed());
}

// An arrow tells where the next tap sends the jug.
void PopupCoffeeCaveMiniGame::CheckOut(E_OUTLINE line) {
    if (std::exchange(_outline, line) == line) return;
    const bool isOutside = line == E_OUTLINE::outside;
    Fading::Set(*OBJ_tutorial, isOutside);
    if (!isOutside) return;
    IMG_tutorial->color = {0, 0, 0, 0};
    m_spine_tuto_finger->gameObject->SetActive(false);
    m_spine_tuto_arrow->gameObject->SetActive(true);
    m_spine_tuto_arrow->transform->SetLocalScale({moveSpeed > 0 ? -1.0f : 1.0f, 1, 1});
}

void PopupCoffeeCaveMiniGame::PlaySound(E_SOUND state) {
    if (_sound == state) return;
    SoundManager& sounds = SoundManager::Instance();
    if (isGamePlaying) _sound = state;
    if (!isGamePlaying || state != E_SOUND::inside) sounds.StopSFX("Coffecave_Pour");
    if (!isGamePlaying || state != E_SOUND::outside) sounds.StopSFX("Coffecave_Spill");
    if (!isGamePlaying || state == E_SOUND::none) return;
    sounds.PlaySFX(state == E_SOUND::inside ? "Coffecave_Pour" : "Coffecave_Spill");
}

// The cup

void PopupCoffeeCaveMiniGame::LateUpdate() {
    if (isGamePlaying && !PauseGame()) BubbleUp();
}

void PopupCoffeeCaveMiniGame::BubbleUp() {
    const float jug = RT_jug->AnchoredPosition().x;
    RectTransform& bubble = *m_spine_bubble->GetComponent<RectTransform>();
    const Vector2 place = bubble.AnchoredPosition();
    if (!isBubbleUpReady || jug < CUP_INSIDE_LEFT || jug > CUP_INSIDE_RIGHT || place.y >= BUBBLE_HIGH) return;
    float rise = float(Time::delta) * ADD_POINT;
    if (place.y > BUBBLE_MIDDLE) {
        const Vector2 coffee = RT_mask->AnchoredPosition();
        if (coffee.y > MASK_END_POS) {
            RT_mask->SetAnchoredPosition({coffee.x, coffee.y - MASK_SHARE * rise});
        } else {
            RT_mask->SetAnchoredPosition({MASK_X, MASK_END_POS});
            rise *= SHARE_ABOVE_COFFEE;
        }
    }
    bubble.SetAnchoredPosition({place.x, std::min(place.y + rise, BUBBLE_HIGH)});
}

// The first time

void PopupCoffeeCaveMiniGame::ShowTutorial(bool hasPointer) {
    static constexpr Color DARK{0, 0, 0, 0.4f};  // the milk can still be seen
    Fading::Show(*OBJ_tutorial);
    IMG_tutorial->color = DARK;
    m_spine_tuto_arrow->gameObject->SetActive(hasPointer);
    m_spine_tuto_finger->gameObject->SetActive(hasPointer);
}

void PopupCoffeeCaveMiniGame::CheckTutorial(E_STEP step) {
    ShowTutorial(step == E_STEP::tuto_3_start);
    if (step == E_STEP::tuto_1_start)
        QuenbyTalk::Say("POPUP_COFFEE_TUTORIAL_2", WhileThere(*this, [this] { TalkBox_OnEndDialogue_1(); }));
    if (step == E_STEP::tuto_2_start)
        QuenbyTalk::Say("POPUP_COFFEE_TUTORIAL_3", WhileThere(*this, [this] { TalkBox_OnEndDialogue_2(); }));
    if (step == E_STEP::tuto_3_start) m_spine_tuto_arrow->transform->SetLocalScale({1, 1, 1});
}

void PopupCoffeeCaveMiniGame::TalkBox_OnEndDialogue_1() {
    Fading::Hide(*OBJ_tutorial);
    SetStep(E_STEP::tuto_1_end);
}

void PopupCoffeeCaveMiniGame::TalkBox_OnEndDialogue_2() {
    ShowTutorial(true);
    m_spine_tuto_arrow->transform->SetLocalScale({-1, 1, 1});
    SetStep(E_STEP::tuto_2_end);
}
