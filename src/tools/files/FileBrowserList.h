#pragma once

#include <string>
#include <vector>

#include "tools/files/FileBrowser2.h"
#include "ui/QORVerticalTableView.h"
#include "ui/QORVerticalTableViewCell.h"

class Image;
class Label;

// One column of the file browser.
class FileBrowserList : public QORVerticalTableView {
public:
    struct Row {
        BrowserContent content;
        Color tint;
        bool operator==(const Row& other) const {
            return content.text == other.content.text && content.icon == other.content.icon && tint == other.tint;
        }
    };

    void Show(std::vector<Row> rows);                // does nothing when they are there already
    void Press(const std::string& text, int index);  // counts in the next pass
    bool TakePress(const std::string& text, int index);
    void ForgetPress() { _pressed.clear(); }

protected:
    void ResetCell(int line, int place, Ref<QORBaseTableViewCell>& cell) override;

private:
    std::vector<Row> _rows;
    std::string _pressed;  // the row's text, which tells whether its place has another row by now
    int _pressedIndex = 0;
};

class FileBrowserCell : public QORVerticalTableViewCell {
public:
    void Show(const FileBrowserList::Row& row);
    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

private:
    Ref<Label> _text;
    Ref<Image> _icon, _background;
};
