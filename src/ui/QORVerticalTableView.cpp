#include "ui/QORVerticalTableView.h"

#include "engine/interface/RectTransform.h"
#include "engine/interface/ScrollView.h"
#include "engine/objects/ComponentClasses.h"
#include "ui/QORBaseTableViewCell.h"

COMPONENT(QORVerticalTableView);

void QORVerticalTableView::Awake() {
    QORBaseTableView::Awake();
    _MyScrollRect->horizontal = false;
    _MyScrollRect->vertical = true;
}

float QORVerticalTableView::GetPositionX(int, int place) const { return PlaceInLine(place, _templateCell->width()); }

float QORVerticalTableView::GetPositionY(int line, int) const {
    return -_frontBorder - float(line) * (currentCellsize() + spaceBetweenLines()) - currentCellsize() / 2;
}

float QORVerticalTableView::currentContentLocation() const { return _contentRect->AnchoredPosition().y; }
float QORVerticalTableView::contentSize() const { return _contentRect->Size().y; }
float QORVerticalTableView::viewSize() const { return _rectTransform ? _rectTransform->Size().y : 0; }
float QORVerticalTableView::currentCellsize() const { return _templateCell->height(); }

void QORVerticalTableView::ResetContentSize() { _contentRect->SetSize({_contentRect->Size().x, ContentLength()}); }

Vector2 QORVerticalTableView::ContentPlaceAt(float location) const {
    return {_contentRect->AnchoredPosition().x, location};
}
