#include "stage/display/InGameTopBar.h"

#include <algorithm>

#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"

void InGameTopBar::Describe(Fields& field) { FIELDS(field, _txtCount, _animator); }

void InGameTopBar::Write(int count) { _txtCount->SetText(Text::Format("{0:N0}", count)); }

void InGameTopBar::FitWidth() {
    GetComponent<RectTransform>()->SetSize({std::max(_minWidth, _txtCount->PreferredSize().x + _margin), HEIGHT});
}

void InGameTopBar::SetCount(int count) {
    _count = count < 0 ? Owned() : count;
    Write(_count);
    FitWidth();
}

void InGameTopBar::UpdateCount() {
    if (_count == Owned()) return;
    if (_animator) _animator->Play("CustomGetHud");
    StartRoutine(Co_CountUp(_count, Owned()));
}

void InGameTopBar::Punch() { Tween::PunchScale(*_txtCount->transform, {0.2f, 0.2f, 0.2f}, 0.25); }
