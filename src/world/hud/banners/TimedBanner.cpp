/*
 * Gives banners with a deadline their shared parts: a figure that picks a new idle animation
 * whenever one completes, a countdown and a balloon.
 */
#include "world/hud/banners/TimedBanner.h"

#include "data/TimeLeft.h"
#include "engine/interface/Label.h"
#include "engine/motion/Skeleton.h"
#include "engine/values/Fields.h"
#include "engine/values/Random.h"

void TimedBanner::Describe(Fields& field) {
    UIBannerBase::Describe(field);
    FIELDS(field, spine, TXT_RemainTime, OBJ_balloon, TXT_balloon);
}

void TimedBanner::StartIdling() {
    spine->OnComplete(*this, [this](const std::string&) { spine->Play(NextIdle()); });
    spine->Play("idle1");
}

std::string TimedBanner::NextIdle() { return Random::Int(0, 100) > 20 ? "idle1" : "idle2"; }

void TimedBanner::ShowTimeLeft(TimeSpan left) {
    remainTime = TimeLeft::WholeSeconds(left);
    // Once the time is negative the old text stays, and IsBannerDisable reports the end from
    // remainTime.
    if (remainTime >= 0) TXT_RemainTime->SetText(TimeLeft::OnBanner(left));
}

void TimedBanner::Say(const std::string& text) {
    OBJ_balloon->SetActive(!text.empty());
    TXT_balloon->SetText(text);
}
