#include "events/shared/RoundBookmark.h"

#include "data/TimeLeft.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/interface/Label.h"
#include "engine/values/Fields.h"
#include "events/EventBase.h"

void RoundBookmark::Describe(Fields& field) {
    UIBookmarkBase::Describe(field);
    FIELDS(field, TXT_RemainTime);
}

void RoundBookmark::StartBookmark(Ref<PopupInGameStart> popup, Ref<UIBookmark> column) {
    UIBookmarkBase::StartBookmark(popup, column);
    e = Event().RoundToShow();
    remainTime = e && Draw() ? 0 : -1;
    UpdateBookmarkInfo();
}

void RoundBookmark::UpdateBookmarkInfo() {
    if (remainTime < 0 || !gameObject->IsActive()) return;
    const TimeSpan left = LeftTime();
    remainTime = TimeLeft::WholeSeconds(left);
    if (remainTime >= 0) TXT_RemainTime->SetText(TimeLeft::OnBanner(left));
}

TimeSpan RoundBookmark::LeftTime() const { return e->GetLeftTime(); }
