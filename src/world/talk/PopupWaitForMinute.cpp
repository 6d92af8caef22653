#include "world/talk/PopupWaitForMinute.h"

#include <algorithm>

#include "assets/loaders/BundleAsset.h"
#include "core/GameConfig.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Skeleton.h"
#include "engine/motion/SkeletonData.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"

COMPONENT(PopupWaitForMinute);

static constexpr const char* INTERSTITIALS = "waitaminute";

void PopupWaitForMinute::Describe(Fields& field) {
    QorPopup::Describe(field);
    field("Picture", _picture);
    FIELDS(field, IMG_bg, TXT_content, spine_s1_nooklings, spine_s1_wendel, spine_s2);
}

// Event worlds show the picture of the world to come back to, and no scene.
void PopupWaitForMinute::PrevOpen() {
    QorPopup::PrevOpen();
    const auto world = GameConfig::IsEventWorld() ? GameConfig::PrevWorldMapInfo() : GameConfig::GetWorldInfo();
    IMG_bg->sprite = BundleAsset<Sprite>(INTERSTITIALS, "wm_bg_" + std::to_string(world));
    StartRoutine(Co_TextChange());
    StartRoutine(Co_ShowAndHide(PlayScene()));
}

double PopupWaitForMinute::PlayScene() {
    const auto play = [](Skeleton& figure, const char* dataName, const char* animation, bool loops) {
        const auto data = BundleAsset<SkeletonData>(INTERSTITIALS, dataName);
        figure.gameObject->SetActive(true);
        figure.SetData(data);
        figure.Play(animation, loops);
        return data ? data->LengthOf(animation) : 0;
    };
    if (GameConfig::GetWorldInfo() == GameConfig::world_2)
        return play(*spine_s2, "UI_AFTER_CUT_SkeletonData", "idle", false);
    if (GameConfig::IsEventWorld()) return 0;
    play(*spine_s1_wendel, "UI_WENDEL_SkeletonData", "start2", true);
    return play(*spine_s1_nooklings, "HV_Title_3nookling2_SkeletonData", "animation", false);
}

Routine PopupWaitForMinute::Co_ShowAndHide(double sceneSeconds) {
    _picture->alpha = 0;
    Tween::Fade(*_picture, 1, FADE_SECONDS).Ease(EEase::LINEAR);
    co_await Seconds(std::max(sceneSeconds, FADE_SECONDS));
    Tween::Fade(*_picture, 0, FADE_SECONDS).Ease(EEase::LINEAR);
    co_await Seconds(FADE_SECONDS);
    Close();
}

// One to three dots, and from then on one to four.
Routine PopupWaitForMinute::Co_TextChange() {
    const std::string text = Text::Replace(ProjectExtensions::Locale("WAIT_A_MINUTE"), ".", "");
    for (size_t step = 0;; ++step) {
        TXT_content->SetText(text + std::string(step < 3 ? step + 1 : (step - 3) % 4 + 1, '.'));
        co_await Seconds(SECONDS_A_DOT);
    }
}
