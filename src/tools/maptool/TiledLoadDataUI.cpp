/*
 * Lets a developer pick a map file and keeps its path in a file in the save folder, from which
 * savedFilePath reads it back. A press on the load button opens the browser, and the picked path
 * goes to Remember, which saves it, shows it and loads the title scene.
 */
#include "tools/maptool/TiledLoadDataUI.h"

#include "app/AppManager.h"
#include "core/ResourceName.h"
#include "core/files/FileIOExtension.h"
#include "engine/files/Crypto.h"
#include "engine/files/Files.h"
#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/Scene.h"
#include "engine/values/Fields.h"
#include "tools/files/FileBrowserPanel.h"
#include "ui/popup/SimplePopup.h"

COMPONENT(TiledLoadDataUI);

// Saving and loading must derive this from the same path, or the saved text can't be read back.
static std::string PassPhraseOfPath(const std::string& path) { return Crypto::Md5Hex(path); }

void TiledLoadDataUI::Describe(Fields& field) { FIELDS(field, pathField, load); }

std::string TiledLoadDataUI::filePath() { return Files::SaveFolder() + "/TiledLoadData.dat"; }

std::optional<std::string> TiledLoadDataUI::savedFilePath() {
    return FileIOExtension::LoadFromFile<std::string>(filePath(), PassPhraseOfPath(filePath()));
}

// Without a remembered path the field starts out empty.
void TiledLoadDataUI::Awake() { pathField->SetText(savedFilePath().value_or("")); }

void TiledLoadDataUI::OnButtonEvent(Button& button) {
    if (load == &button) OnLoad();
}

void TiledLoadDataUI::OnLoad() {
    // Nothing is saved yet; that waits until the panel hands over a picked path.
    FileBrowserPanel::OpenFile(
        {.pattern = "*.json", .onPicked = WhileThere(*this, [this](const std::string& path) { Remember(path); })});
}

void TiledLoadDataUI::Remember(const std::string& path) {
    const auto result = FileIOExtension::SaveAsFile(path, filePath(), PassPhraseOfPath(filePath()));
    if (result == FileIOExtension::EReturn::WRITING_ERROR)
        SimplePopup::Alert("INSUFFICIENT_STORAGE_SPACE", [] { AppManager::GoToTitle(false); });
    pathField->SetText(path);
    Scene::Load(ResourceName::SCENE_TITLE);
}
