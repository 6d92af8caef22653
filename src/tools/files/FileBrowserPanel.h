#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "core/QORBehaviour.h"
#include "tools/files/FileBrowser2.h"
#include "tools/files/FileBrowserList.h"

// Shows a file browser with ordinary controls, which change only when the browser draws something else.
class FileBrowserPanel : public QORBehaviour, public IBrowserGui {
public:
    // Opens a dialog over everything, in which one file is picked. It closes itself and calls one of the two, which may
    // be empty. Without a start folder it opens in the project's. There is one dialog at a time.
    struct Dialog {
        std::string title = "Load", confirm = "Select", startFolder, pattern = "*";
        std::function<void(const std::string& path)> onPicked;
        std::function<void()> onCancelled;
    };
    static void OpenFile(Dialog dialog);

    std::unique_ptr<FileBrowser2> browser;  // nothing is shown without one
    std::function<void()> onClosed;         // "Select" or "Cancel" was pressed
    void SetTexts(const std::string& title, const std::string& confirm);

    void Begin(const Rect& area, bool hasTwoColumns, const std::string& title) override;
    bool Row(EColumn column, const BrowserContent& content, Color tint) override;
    void Note(const std::string& text) override;
    std::string SearchField(const std::string& text) override;
    bool Button(EButton button) override;
    void End() override;

    void OnButtonEvent(::Button& button) override;
    void Describe(Fields& field) override;

protected:
    void Update() override;

private:
    static constexpr const char* DIALOG = "Prefabs/Tester/FileDialog";
    static constexpr float FOLDER_WIDTH = 260;  // of the left column

    struct Column {
        Ref<FileBrowserList> list;
        std::vector<FileBrowserList::Row> rows;
    };
    Column& Of(EColumn column) { return column == EColumn::FOLDERS ? _folders : _files; }

    static inline Ref<FileBrowserPanel> _dialog;  // the one that is open

    Ref<FileBrowserList> _folderList, _fileList;
    Ref<Label> _title, _path, _note;
    Ref<InputField> _searchField;
    Ref<::Button> BTN_search, BTN_select, BTN_cancel;
    Column _folders, _files;
    Ref<::Button> _pressed;
    bool _hasNote = false, _hasSearchField = false;
};
