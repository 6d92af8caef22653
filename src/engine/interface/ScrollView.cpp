/*
 * Moves a content rectangle behind a viewport by finger, by wheel and by its own speed. While a
 * finger drags, OnDrag writes the content's position and Step derives velocity from it; after the
 * release Step carries that velocity on and draws the content back to the window. Gap measures how
 * far the content has left the window, and drags, wheel and steps correct by it. StepAll, meant
 * for once a frame, serves the views that are enabled.
 */
#include "engine/interface/ScrollView.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "engine/Guard.h"
#include "engine/Input.h"
#include "engine/SingleValue.h"
#include "engine/Time.h"
#include "engine/drawing/Mask.h"
#include "engine/interface/TouchArea.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(ScrollView);

static std::vector<ScrollView*>& ActiveScrollViews() {
    static auto* views = new std::vector<ScrollView*>;
    return *views;
}

// The window cuts its content off, and takes the touches that fall between the controls in it.
void ScrollView::Awake() {
    const auto find = [&](const char* path) {
        const Transform* place = transform->Find(path);
        return place ? place->gameObject->GetComponent<RectTransform>() : nullptr;
    };
    if (!viewport) viewport = find("Viewport");
    if (!content) content = find("Viewport/Content");
    if (viewport) viewport->gameObject->GetOrAddComponent<Mask>();
    if (!GetComponent<Graphic>()) AddComponent<TouchArea>();
}

void ScrollView::OnEnable() {
    ActiveScrollViews().push_back(this);
    // Without this the first Step could take the content's resting place for a move and call
    // onMove.
    if (content) _last = content->AnchoredPosition();
}

void ScrollView::OnDisable() {
    std::erase(ActiveScrollViews(), this);
    _dragged = false;
    velocity = {};
}

Vector2 ScrollView::AlongAxes(Vector2 way) const { return {horizontal ? way.x : 0, vertical ? way.y : 0}; }

// Callers check content and viewport first. The pivot is laid on a size of at least the window's:
// content 300 high in a window 500 high, with its pivot at the top and placed at 250, spans -250
// to 250.
Rect ScrollView::ContentArea() const {
    const Vector2 pivot = content->Pivot(), place = content->transform->LocalPosition(), window = viewport->Size();
    const Vector3 scale = content->transform->LocalScale();
    const Vector2 own = content->Size();
    const Vector2 size(std::max(own.x * scale.x, window.x), std::max(own.y * scale.y, window.y));
    return {place.x - pivot.x * size.x, place.y - pivot.y * size.y, size.x, size.y};
}

Vector2 ScrollView::Gap() const {
    const Rect area = ContentArea(), window = viewport->GetRect();
    const auto gap = [](float start, float end, float windowStart, float windowEnd) {
        // The result is signed: in a window from 0 to 100, content from 20 to 220 gives -20 and
        // content from -150 to 50 gives 50. Less than 0.01 counts as none, so rounding doesn't
        // keep Step busy.
        const float way = start > windowStart ? windowStart - start : std::max(0.0f, windowEnd - end);
        return std::abs(way) < 0.01f ? 0 : way;
    };
    return AlongAxes(
        {gap(area.x, area.Right(), window.x, window.Right()), gap(area.y, area.Top(), window.y, window.Top())});
}

Vector2 ScrollView::Place() const {
    if (!content || !viewport) return {0, 1};
    const Rect area = ContentArea(), window = viewport->GetRect();
    const Vector2 hidden = area.Size() - window.Size();
    return {hidden.x > 0 ? (window.x - area.x) / hidden.x : 0, hidden.y > 0 ? (window.y - area.y) / hidden.y : 1};
}

void ScrollView::SetPlace(Vector2 place) {
    if (!content || !viewport) return;
    const Rect area = ContentArea(), window = viewport->GetRect();
    const Vector2 hidden = area.Size() - window.Size();
    // Place turned around: 0.5 of 200 hidden units puts the corner at -100 for a window that
    // starts at 0.
    const Vector2 corner(window.x - place.x * hidden.x, window.y - place.y * hidden.y);
    content->SetAnchoredPosition(content->AnchoredPosition() + AlongAxes(corner - Vector2(area.x, area.y)));
}

void ScrollView::OnBeforeDrag(const PointerEvent&) { Stop(); }

void ScrollView::OnBeginDrag(const PointerEvent& event) {
    if (!content || !viewport) return;
    _dragged = true;
    // Measured in the viewport, which stays put while the content moves under the finger.
    _dragStart = viewport->transform->LocalPoint(event.world);
    _contentStart = content->AnchoredPosition();
}

void ScrollView::OnDrag(const PointerEvent& event) {
    if (!_dragged || !content || !viewport) return;
    const Vector2 way = Vector2(viewport->transform->LocalPoint(event.world)) - _dragStart;
    // Counted from the start of the drag, so the resistance below isn't applied to a place that it
    // has already changed.
    content->SetAnchoredPosition(_contentStart + AlongAxes(way));
    if (movement == EMovement::FREE) return;

    // Beyond its end the content gives way less and less, and never as far as the window is long.
    const auto stretch = [](float gap, float window) {
        // A gap of 100 in a window of 500 gives 1 - 1 / 1.11 of 500, about 50, so half of that
        // overshoot stays.
        return (1 - 1 / (std::abs(gap) * 0.55f / window + 1)) * std::copysign(window, gap);
    };
    const Vector2 gap = Gap(), window = viewport->Size();
    Vector2 back = gap;
    if (movement == EMovement::ELASTIC) back -= Vector2(stretch(gap.x, window.x), stretch(gap.y, window.y));
    content->SetAnchoredPosition(content->AnchoredPosition() + back);
}

void ScrollView::OnEndDrag(const PointerEvent&) { _dragged = false; }

void ScrollView::Turn(float wheel) {
    if (!content || !viewport) return;
    Stop();
    const Vector2 way = vertical ? Vector2(0, -wheel * WHEEL_STEP) : Vector2(wheel * WHEEL_STEP, 0);
    content->SetAnchoredPosition(content->AnchoredPosition() + AlongAxes(way));
    // The wheel doesn't stretch: a gap is closed at once, whatever the movement.
    content->SetAnchoredPosition(content->AnchoredPosition() + Gap());
}

// One direction of a content that is on its way by itself.
static void MoveContentOn(float& place, float& speed, float gap, float seconds, const ScrollView& view) {
    if (gap != 0 && view.movement == ScrollView::EMovement::ELASTIC) {
        // A critically damped spring, solved for the whole step, so the frame length doesn't
        // change its path. With elasticity 0.1, gap 100 and no speed, 0.05 seconds give pull 20,
        // rush -2000 and left about -74: 26 units are done.
        const float pull = 2 / view.elasticity, fading = std::exp(-pull * seconds), rush = speed - pull * gap;
        const float rest = place + gap, left = (rush * seconds - gap) * fading;
        speed = (speed - pull * rush * seconds) * fading;
        const bool isThere = std::abs(left) < 0.1f && std::abs(speed) < 5;
        place = isThere ? rest : rest + left;
        if (isThere) speed = 0;
    } else {
        speed *= view.hasInertia ? std::pow(view.deceleration, seconds) : 0;
        if (std::abs(speed) < 1) speed = 0;
        place += speed * seconds;
    }
}

void ScrollView::Step(float seconds) {
    if (!content || !viewport || seconds <= 0) return;
    Vector2 place = content->AnchoredPosition();
    if (_dragged) {
        const Vector2 now = (place - _last) / seconds;
        // A running average: at 60 frames a second the newest speed weighs about 0.17, so a finger
        // that rests before it lifts lets the speed fade.
        velocity += (now - velocity) * std::min(1.0f, seconds * 10);
    } else if (const Vector2 gap = Gap(); velocity != Vector2() || gap != Vector2()) {
        velocity = AlongAxes(velocity);
        MoveContentOn(place.x, velocity.x, gap.x, seconds, *this);
        MoveContentOn(place.y, velocity.y, gap.y, seconds, *this);
        content->SetAnchoredPosition(place);
        if (movement == EMovement::CLAMPED) content->SetAnchoredPosition(place += Gap());
    }
    // _last is renewed before the call, so a move made inside onMove is reported by the next step.
    if (std::exchange(_last, place) != place && onMove) Guarded(*this, "scrolling", [&] { onMove(Place()); });
}

void ScrollView::StepAll() {
    static SingleValue<double> last{0};
    const double seconds = std::min(Time::real - last, Time::LONGEST_FRAME);
    last = Time::real;
    if (ActiveScrollViews().empty()) return;
    if (Input::Wheel() != 0)
        if (const auto control = Pointers::ControlAt(Input::PointerPosition()))
            if (const auto view = control->GetComponentInParent<ScrollView>()) view->Turn(Input::Wheel());
    // By index, since onMove may enable or disable views and so change the list.
    for (size_t i = 0; i < ActiveScrollViews().size(); ++i) ActiveScrollViews()[i]->Step(float(seconds));
}

void ScrollView::Describe(Fields& field) {
    FIELDS(field, content, viewport, horizontal, vertical, movement, hasInertia, elasticity, deceleration);
}
