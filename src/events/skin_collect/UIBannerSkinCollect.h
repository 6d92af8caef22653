/*
 * Lets each skin-collecting feast have a banner of its own. The base class overrides what
 * RoundBanner asks for, and the concrete banners differ only in the event they return from
 * Feast().
 */
#pragma once

#include "events/shared/RoundBanner.h"

namespace EventHelper {
class SkinCollect;
}

// The banner of a feast. Its balloon says when there is something to collect.
class UIBannerSkinCollect : public RoundBanner {
protected:
    // Pure virtual, so a banner for a new feast must name its event. The answer is a reference and
    // can't be "none".
    virtual EventHelper::SkinCollect& Feast() const = 0;

    EventHelper::EventBase& Event() const override;
    std::string Comment() const override;
    bool NeedsNetwork() const override { return false; }
    Routine Co_Visit(int raceId) override;
};

class UIBannerSpring : public UIBannerSkinCollect {
    EventHelper::SkinCollect& Feast() const override;
};

class UIBannerChristmas : public UIBannerSkinCollect {
    EventHelper::SkinCollect& Feast() const override;
};

class UIBannerHalloween : public UIBannerSkinCollect {
    EventHelper::SkinCollect& Feast() const override;
};

class UIBannerValentine : public UIBannerSkinCollect {
    EventHelper::SkinCollect& Feast() const override;
};

class UIBannerWedding : public UIBannerSkinCollect {
    EventHelper::SkinCollect& Feast() const override;
};
