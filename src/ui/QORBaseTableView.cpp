#include "ui/QORBaseTableView.h"

#include <algorithm>
#include <utility>

#include "engine/Log.h"
#include "engine/drawing/Screen.h"
#include "engine/interface/Image.h"
#include "engine/interface/RectTransform.h"
#include "engine/interface/ScrollView.h"
#include "engine/motion/Tween.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/Fields.h"
#include "ui/QORBaseTableViewCell.h"
#include "ui/QORScrollBarExtention.h"

void QORBaseTableView::Awake() {
    _MyScrollRect = gameObject->GetOrAddComponent<ScrollView>();
    if (!_rectTransform) _rectTransform = GetComponent<RectTransform>();
    if (const Transform* content = transform->Find("Viewport/Content"))
        _contentRect = content->gameObject->GetComponent<RectTransform>();
    for (const auto& gradation : {_frontGradation, _backGradation})
        if (gradation) gradation->takesTouches = false;

    MessageBroker::Subscribe<Screen::Resized>(*this, [this](const auto&) { _isWindowResized = true; });
    SetCellCountInBlock(_cellCountPerLine);
    SetTotalCellCount(std::max(0, _totalCellCount));
    LocateCell(0, ERangeAnchor::CENTER);
}

bool QORBaseTableView::IsComplete() const { return _templateCell && _contentRect; }

void QORBaseTableView::SetTotalCellCount(int count) {
    _totalCellCount = count;
    _lineCount = count > 0 ? (count - 1) / _cellCountPerLine + 1 : 0;
    if (IsComplete()) ResetContentSize();
}

void QORBaseTableView::SetCellCountInBlock(int cellsPerLine) {
    _cellCountPerLine = std::max(1, cellsPerLine);
    if (IsComplete()) ResetContentSize();
}

void QORBaseTableView::Refresh() {
    if (!IsComplete() && _MyScrollRect && !std::exchange(_hasComplained, true))
        Log::Error("The list " + gameObject->name + " lacks its template cell or its Viewport/Content");
    for (const auto& [line, cells] : _enabledCellDic)
        for (const auto& cell : cells) PushToPool(cell);
    _enabledCellDic.Clear();
    if (IsComplete()) ResetContentSize();
    UpdateCellStatus();
    for (const auto& [line, cells] : _enabledCellDic)
        for (const auto& cell : cells)
            if (cell) cell->OnReload();
    LateUpdate();
}

void QORBaseTableView::LateUpdate() {
    if (!IsComplete()) return;
    if (std::exchange(_isWindowResized, false)) FitToWindow();  // by now the canvases have
    UpdateCellStatus();
    const Vector2 position = _contentRect->AnchoredPosition();
    if (std::exchange(_contentPosition, position) != position && _scrollBar) _scrollBar->Show();
    DoDisablePool();
    UpdateGradations();
}

void QORBaseTableView::FitToWindow() {
    ResetContentSize();
    for (const auto& [line, cells] : _enabledCellDic)
        for (size_t place = 0; place < cells.size(); ++place)
            cells[place]->rectTransfrom().SetAnchoredPosition(GetPosition(line, int(place)));
}

float QORBaseTableView::GetCellSizeAt(int) const { return currentCellsize(); }

float QORBaseTableView::ContentLength() const {
    const float lines = float(_lineCount) * currentCellsize() + float(_lineCount - 1) * spaceBetweenLines();
    return std::max(viewSize(), _frontBorder + lines + _backBorder);
}

// A last line that isn't full starts where the others do.
float QORBaseTableView::PlaceInLine(int place, float cellSize) const {
    const float step = cellSize + spaceBetweenCells();
    return (float(place) - float(_cellCountPerLine - 1) / 2) * step;
}

void QORBaseTableView::UpdateCellStatus() {
    if (!IsComplete()) return;
    const float location = currentContentLocation(), window = viewSize(), space = spaceBetweenLines();
    float end = _frontBorder - space;
    for (int line = 0; line < _lineCount; ++line) {
        const float start = end + space;
        end = start + GetCellSizeAt(line);
        const bool isInView = location < end && start < location + window;
        if (isInView == _enabledCellDic.Has(line)) continue;
        if (isInView) {
            auto cells = CreateCellList(line);
            for (size_t place = 0; place < cells.size(); ++place)
                cells[place]->rectTransfrom().SetAnchoredPosition(GetPosition(line, int(place)));
            _enabledCellDic[line] = std::move(cells);
        } else {
            for (const auto& cell : _enabledCellDic[line]) PushToPool(cell);
            _enabledCellDic.Remove(line);
        }
    }
}

std::vector<Ref<QORBaseTableViewCell>> QORBaseTableView::CreateCellList(int line) {
    std::vector<Ref<QORBaseTableViewCell>> cells;
    const int first = line * _cellCountPerLine;
    for (int index = first; index < std::min(first + _cellCountPerLine, _totalCellCount); ++index) {
        auto cell = PopFromPool(index);
        if (!cell) {
            const auto copy = GameObject::Clone(*_templateCell->gameObject, _contentRect->transform);
            copy->SetActive(true);
            cell = copy->GetComponent<QORBaseTableViewCell>();
        }
        cell->cellIndex = index;
        cell->cellParent = this;
        cells.push_back(cell);
        ResetCell(line, index - first, cell);
        if (cell) cell->cellParent = this;  // it may be another one now
    }
    return cells;
}

void QORBaseTableView::PushToPool(Ref<QORBaseTableViewCell> cell) {
    if (!cell) return;
    cell->OnRecycle();
    const auto gap = std::find(_cellPool.begin(), _cellPool.end(), nullptr);
    if (gap == _cellPool.end()) _cellPool.push_back(cell);
    else *gap = cell;
}

// The cell that showed the entry before still looks like it.
Ref<QORBaseTableViewCell> QORBaseTableView::PopFromPool(int cellIndex) {
    auto found = std::find_if(_cellPool.begin(), _cellPool.end(),
                              [&](const auto& cell) { return cell && cell->cellIndex == cellIndex; });
    if (found == _cellPool.end())
        found = std::find_if(_cellPool.begin(), _cellPool.end(), [](const auto& cell) { return bool(cell); });
    if (found == _cellPool.end()) return nullptr;
    const auto cell = std::exchange(*found, nullptr);
    cell->gameObject->SetActive(true);
    return cell;
}

void QORBaseTableView::DoDisablePool() {
    for (const auto& cell : _cellPool)
        if (cell) cell->gameObject->SetActive(false);
}

void QORBaseTableView::LocateCell(int line, ERangeAnchor anchor, float seconds, std::function<void()> onLocated) {
    if (!IsComplete()) return;
    Tween::Complete(*_contentRect);
    _MyScrollRect->hasInertia = true;

    const float middle = LocationOf(GetPosition(line, 0)), half = currentCellsize() / 2, window = viewSize();
    float location = 0;
    if (anchor == ERangeAnchor::FRONT) location = middle - half - _frontBorder;
    if (anchor == ERangeAnchor::CENTER) location = middle - window / 2;
    if (anchor == ERangeAnchor::BACK) location = middle + half - window + _backBorder;
    const Vector2 target = ContentPlaceAt(std::clamp(location, 0.0f, std::max(0.0f, contentSize() - window)));

    if (seconds > 0) {
        _MyScrollRect->hasInertia = false;
        Tween::MoveAnchored(*_contentRect, target, seconds).OnComplete([this, onLocated = std::move(onLocated)] {
            _MyScrollRect->hasInertia = true;
            if (onLocated) onLocated();
        });
        return;
    }
    _MyScrollRect->SetEnabled(false);  // lets go of a finger that drags it
    _contentRect->SetAnchoredPosition(target);
    if (onLocated) onLocated();
    if (_MyScrollRect) _MyScrollRect->SetEnabled(true);
}

void QORBaseTableView::FixScroll() { _MyScrollRect->movement = ScrollView::EMovement::CLAMPED; }
void QORBaseTableView::UnfixScroll() { _MyScrollRect->movement = ScrollView::EMovement::ELASTIC; }

void QORBaseTableView::UpdateGradations() {
    const float location = currentContentLocation(), hidden = contentSize() - viewSize();
    if (_frontGradation) _frontGradation->SetAlpha(Clamp01(location / GradationLength()));
    if (_backGradation) _backGradation->SetAlpha(Clamp01((hidden - location) / GradationLength()));
}

void QORBaseTableView::Describe(Fields& field) {
    FIELDS(field, _templateCell, _totalCellCount, _cellCountPerLine, _cellSpace, _frontBorder, _backBorder,
           _frontGradation, _backGradation, _rectTransform, _scrollBar);
}
