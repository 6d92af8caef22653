#include "ui/QORHorizontalTableView.h"

#include "engine/interface/RectTransform.h"
#include "engine/interface/ScrollView.h"
#include "engine/objects/ComponentClasses.h"
#include "ui/QORBaseTableViewCell.h"

COMPONENT(QORHorizontalTableView);

void QORHorizontalTableView::Awake() {
    QORBaseTableView::Awake();
    _MyScrollRect->horizontal = true;
    _MyScrollRect->vertical = false;
}

float QORHorizontalTableView::GetPositionX(int line, int) const {
    return _frontBorder + float(line) * (currentCellsize() + spaceBetweenLines()) + currentCellsize() / 2;
}

float QORHorizontalTableView::GetPositionY(int, int place) const { return PlaceInLine(place, _templateCell->height()); }

float QORHorizontalTableView::currentContentLocation() const { return -_contentRect->AnchoredPosition().x; }
float QORHorizontalTableView::contentSize() const { return _contentRect->Size().x; }
float QORHorizontalTableView::viewSize() const { return _rectTransform ? _rectTransform->Size().x : 0; }
float QORHorizontalTableView::currentCellsize() const { return _templateCell->width(); }

void QORHorizontalTableView::ResetContentSize() { _contentRect->SetSize({ContentLength(), _contentRect->Size().y}); }

Vector2 QORHorizontalTableView::ContentPlaceAt(float location) const {
    return {-location, _contentRect->AnchoredPosition().y};
}
