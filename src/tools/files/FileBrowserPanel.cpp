/*
 * Draws a FileBrowser2 with controls that live on between frames. Update hands the panel to the
 * browser, which describes its picture through the calls from Begin to End: Begin empties both
 * columns, Row gathers their lines, and End passes them to the lists. Presses come in as events,
 * are kept, and are answered when the browser asks about the same row or button. What is still
 * unanswered at End is dropped.
 */
#include "tools/files/FileBrowserPanel.h"

#include <utility>

#include "engine/files/Resources.h"
#include "engine/interface/Button.h"
#include "engine/interface/InputField.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/templates/Template.h"
#include "engine/values/Fields.h"
#include "tools/files/WorkFolder.h"

COMPONENT(FileBrowserPanel);

void FileBrowserPanel::Describe(Fields& field) {
    FIELDS(field, _folderList, _fileList, _title, _path, _note, _searchField, BTN_search, BTN_select, BTN_cancel);
}

void FileBrowserPanel::SetTexts(const std::string& title, const std::string& confirm) {
    _title->SetText(title);
    BTN_select->gameObject->GetComponentInChildren<Label>()->SetText(confirm);
}

void FileBrowserPanel::OpenFile(Dialog dialog) {
    // While _dialog is set, a further call ends here, and neither callback of its dialog is
    // called.
    if (_dialog) return;
    const auto panel = _dialog = Template::Load(DIALOG)->Instantiate()->GetComponentInChildren<FileBrowserPanel>();
    panel->SetTexts(dialog.title, dialog.confirm);
    panel->browser = std::make_unique<FileBrowser2>(
        dialog.startFolder.empty() ? WorkFolder::Path() : dialog.startFolder, FileBrowser2::TWO_COLUMNS);
    panel->browser->searchPattern = dialog.pattern;
    panel->browser->fileTexture = Resources::Load<Sprite>("browser_file");
    panel->browser->directoryTexture = Resources::Load<Sprite>("browser_folder");
    panel->browser->backTexture = Resources::Load<Sprite>("browser_back");
    panel->browser->driveTexture = Resources::Load<Sprite>("browser_drive");
    panel->browser->showSearch = panel->browser->searchRecursively = true;
    // The title, folder and pattern have to be read above, because the dialog is moved into the
    // closure here.
    panel->onClosed = [panel, dialog = std::move(dialog)] {
        // The result is copied first, since the browser that holds it belongs to the panel
        // destroyed next.
        const auto file = panel->browser->outputFile;
        GameObject::Destroy(panel->transform->Parent()->gameObject);
        if (file && dialog.onPicked) dialog.onPicked(*file);
        if (!file && dialog.onCancelled) dialog.onCancelled();
    };
}

void FileBrowserPanel::Update() {
    if (!browser || !browser->draw(*this) || !onClosed) return;
    // The copy keeps the closure and the dialog it captured alive until the call returns.
    const auto tell = onClosed;  // which may end this panel
    tell();
}

void FileBrowserPanel::OnButtonEvent(::Button& button) { _pressed = &button; }

void FileBrowserPanel::Begin(const Rect& area, bool hasTwoColumns, const std::string& title) {
    _folders = {_folderList, {}};
    _files = {_fileList, {}};
    _hasNote = _hasSearchField = false;
    _path->SetText(title);
    if (area.width > 0 && area.height > 0) {
        RectTransform& place = *GetComponent<RectTransform>();
        place.SetAnchors({0, 0});
        place.SetSize(area.Size());
        // The position is that of the pivot, so the pivot's share of the size is added to the
        // corner: x 100, width 400 and pivot 0.5 give 300.
        place.SetAnchoredPosition(Vector2(area.x, area.y) +
                                  Vector2(area.width * place.Pivot().x, area.height * place.Pivot().y));
    }
    // Only a change of layout may go on, as the offset below is relative and would move the files
    // by another FOLDER_WIDTH at each pass.
    if (_folderList->gameObject->IsActiveSelf() == hasTwoColumns) return;
    _folderList->gameObject->SetActive(hasTwoColumns);
    RectTransform& files = *_fileList->GetComponent<RectTransform>();
    files.SetOffsets(files.OffsetMin() + Vector2(hasTwoColumns ? FOLDER_WIDTH : -FOLDER_WIDTH, 0), files.OffsetMax());
    _fileList->Refresh();
}

bool FileBrowserPanel::Row(EColumn column, const BrowserContent& content, Color tint) {
    Column& shown = Of(column);
    shown.rows.push_back({content, tint});
    return shown.list->TakePress(content.text, int(shown.rows.size()) - 1);
}

void FileBrowserPanel::Note(const std::string& text) {
    _hasNote = true;
    _note->SetText(text);
}

std::string FileBrowserPanel::SearchField(const std::string&) {
    _hasSearchField = true;
    return _searchField->GetText();
}

bool FileBrowserPanel::Button(EButton button) {
    const Ref<::Button>& control = button == EButton::SEARCH   ? BTN_search
                                   : button == EButton::SELECT ? BTN_select
                                                               : BTN_cancel;
    // A press on another button stays for a later question of the same pass. One that fits is
    // cleared, so it counts once.
    if (!_pressed || _pressed != control) return false;
    _pressed = nullptr;
    return true;
}

void FileBrowserPanel::End() {
    for (Column* column : {&_folders, &_files}) {
        column->list->ForgetPress();
        column->list->Show(std::move(column->rows));
    }
    _pressed = nullptr;
    _note->gameObject->SetActive(_hasNote);
    _searchField->gameObject->SetActive(_hasSearchField);
    BTN_search->gameObject->SetActive(_hasSearchField);
}
