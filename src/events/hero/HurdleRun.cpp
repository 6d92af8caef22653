#include "events/hero/HurdleRun.h"

#include <algorithm>
#include <iterator>

#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "sound/SoundManager.h"
#include "storage/ELOCAL_DATA_KEY.h"

COMPONENT(HurdleRun);

namespace {

struct Hurdle {
    const char *animation, *sound, *voice;  // the sound may be null
};
constexpr Hurdle HURDLES[] = {
    {"1_ball", "Champion_Popup_Object5", "Char_Tobble_Ahaa2"},
    {"2_shark", nullptr, "Champion_Popup_Jump_Voice"},
    {"3_pipwick", nullptr, "Char_Tobble_Haha_A"},
    {"4_firering", nullptr, "Char_Tobble_Aha"},
    {"5_Wendel", "Champion_Popup_Object3", "Char_Tobble_Surprised"},
};

}  // namespace

void HurdleRun::Describe(Fields& field) { FIELDS(field, OBJ_spineTrack, OBJ_spineTobble, OBJ_spineHurdle); }

void HurdleRun::Prepare() {
    for (const auto& figure : {OBJ_spineTrack, OBJ_spineTobble, OBJ_spineHurdle}) figure->timeScale = 0;
    OBJ_spineHurdle->gameObject->SetActive(false);
}

void HurdleRun::Run(bool isRace) {
    for (const auto& figure : {OBJ_spineTrack, OBJ_spineTobble, OBJ_spineHurdle}) figure->timeScale = 1;
    if (isRace) AnimateIdleRun();
}

void HurdleRun::AnimateIdleRun() {
    const int index = std::max(0, ELOCAL_DATA_KEY::HERO_HURDLE_INDEX.Get());
    const int hurdle = index % int(std::size(HURDLES));
    OBJ_spineHurdle->gameObject->SetActive(true);
    if (OBJ_spineTobble->AnimationName() != "run1") OBJ_spineTobble->Play("run1", true);
    if (HURDLES[hurdle].sound) SoundManager::Instance().PlaySFX(HURDLES[hurdle].sound, 500);
    OBJ_spineHurdle->Play(HURDLES[hurdle].animation, true);
    const auto next = [this, index](const std::string&) {
        ELOCAL_DATA_KEY::HERO_HURDLE_INDEX.Set(index + 1);
        AnimateIdleRun();
    };
    OBJ_spineTrack->Play("idle", false, next, [this, hurdle](const std::string&) { Leap(hurdle); });
}

void HurdleRun::Leap(int hurdle) {
    SoundManager::Instance().PlaySFX("Champion_Popup_Jump");
    SoundManager::Instance().PlaySFX(HURDLES[hurdle].voice, 200);
    SoundManager::Instance().PlaySFX("Champion_Popup_Land", 1000);
    OBJ_spineTobble->Play("jump1", false, [this](const std::string&) {
        OBJ_spineHurdle->gameObject->SetActive(false);
        OBJ_spineTobble->Play("run1", true);
    });
}
