#pragma once

#include <functional>
#include <string>
#include <vector>

#include "core/QORBehaviour.h"
#include "engine/drawing/Sprite.h"

class FileBrowserPanel;

// The developers' scene "PrefabReplacer": finds a text in all templates of a folder, and replaces it.
class PrefabReplacer : public QORBehaviour {
public:
    static constexpr size_t MOST_GROWTH = 1 << 20;  // of a file: a replacement may hold what it replaces, and double it

    void OnSelectButton(int index);  // 1 chooses the folder, 2 replaces, 3 finds
    void SelectFolder();
    void FindReplace();
    void FindOnly();

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void Start() override;

private:
    static constexpr int MOST_PASSES = 101;

    void OnBrowserClosed();
    // Runs over the gathered files. False when it ends early, at one that can't be read.
    bool ForEachText(const std::function<void(const std::string& path, const std::string& text)>& use) const;
    static void ReplaceIn(const std::string& path, std::string text, const std::string& find, const std::string& by);

    Ref<FileBrowserPanel> _browserPanel;
    Ref<InputField> FindStringInput, ReplaceStringInput;
    Ref<Sprite> file, folder, back, drive;
    std::vector<Ref<Button>> _buttons;  // by index, from 1
    std::string selectedFolderName;     // its full path
};
