/*
 * Shows the rows of the file browser in a table view and remembers which one was pressed. Show
 * takes the rows of a pass, ResetCell fills cells from them, and a pressed cell reports to the
 * list, where the press waits until TakePress asks for that row.
 */
#include "tools/files/FileBrowserList.h"

#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"

COMPONENT(FileBrowserList);
COMPONENT(FileBrowserCell);

void FileBrowserList::Show(std::vector<Row> rows) {
    // Equal rows end here, so passes without a change don't rebuild the cells.
    if (rows == _rows) return;
    _rows = std::move(rows);
    SetTotalCellCount(int(_rows.size()));
    Refresh();
}

void FileBrowserList::ResetCell(int line, int, Ref<QORBaseTableViewCell>& cell) {
    Cast<FileBrowserCell>(cell)->Show(_rows.at(size_t(line)));
}

void FileBrowserList::Press(const std::string& text, int index) {
    _pressed = text;
    _pressedIndex = index;
}

bool FileBrowserList::TakePress(const std::string& text, int index) {
    // Text and index must both match, so a press is not credited to another row that has moved
    // into its place. An empty text means that no press is waiting.
    if (_pressed.empty() || _pressed != text || _pressedIndex != index) return false;
    _pressed.clear();
    return true;
}

void FileBrowserCell::Describe(Fields& field) {
    QORVerticalTableViewCell::Describe(field);
    FIELDS(field, _text, _icon, _background);
}

void FileBrowserCell::Show(const FileBrowserList::Row& row) {
    _text->SetText(row.content.text);
    _icon->sprite = row.content.icon;
    _icon->gameObject->SetActive(bool(row.content.icon));
    _background->color = row.tint;
}

void FileBrowserCell::OnButtonEvent(Button&) { Cast<FileBrowserList>(cellParent)->Press(_text->GetText(), cellIndex); }
