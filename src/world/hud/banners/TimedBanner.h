#pragma once

#include <string>

#include "world/hud/banners/UIBannerBase.h"

class Label;
class TimeSpan;

// A banner whose figure stands above the time that is left, and may say something in a balloon. It leaves when the time
// is over. Its template begins like Prefabs/WorldMap/Banner/RoundBanner.
class TimedBanner : public UIBannerBase {
public:
    bool IsBannerDisable() override { return remainTime < 0; }

    void Describe(Fields& field) override;

protected:
    void StartIdling();
    virtual std::string NextIdle();  // of the figure: it mostly rests (idle1), and plays about one time in five (idle2)

    void ShowTimeLeft(TimeSpan left);
    void Say(const std::string& text);  // "" hides the balloon

    Ref<Skeleton> spine;
    Ref<Label> TXT_RemainTime;
    int remainTime = -1;  // seconds; below 0 it leaves

private:
    Ref<GameObject> OBJ_balloon;
    Ref<Label> TXT_balloon;
};
