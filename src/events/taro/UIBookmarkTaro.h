#pragma once

#include "data/model/records/events/TaroInfo.h"
#include "events/shared/RoundBookmark.h"

class Image;

// Today's card before a stage, and how long its luck lasts.
class UIBookmarkTaro : public RoundBookmark {
public:
    void OnClickButton() override;

    void Describe(Fields& field) override;

private:
    EventHelper::EventBase& Event() const override;
    bool Draw() override;
    TimeSpan LeftTime() const override;

    Ref<Image> cardIcon;
    ServerDatas::CardTime endTimeUI;  // the coming midnight
};
