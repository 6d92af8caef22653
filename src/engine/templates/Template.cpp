/*
 * Loads templates and makes copies of them from two sources: text, which is read into objects once
 * and kept as a Blueprint, and functions registered by code, which fill a new root for each copy.
 * Load asks the registered functions first and then the files, so a registration hides a file of
 * the same path. Instantiate goes through Fill, which picks the source by whether there is a plan.
 */
#include "engine/templates/Template.h"

#include <unordered_map>

#include "engine/Single.h"
#include "engine/files/Files.h"
#include "engine/files/MissingContent.h"
#include "engine/files/Resources.h"
#include "engine/templates/Blueprint.h"
#include "engine/templates/FieldsBinding.h"
#include "engine/templates/StandInTemplate.h"
#include "engine/templates/TemplateReader.h"
#include "engine/templates/TemplateReading.h"
#include "engine/values/Text.h"

namespace {

// What code builds, by path in small letters; a stand-in's path ends with its class.
struct BuiltTemplate {
    std::function<void(GameObject& root)> build;
    // Null until the first Load, and again after Register has replaced the function.
    Ref<Template> made;
};

std::unordered_map<std::string, BuiltTemplate>& BuiltTemplates() {
    return Single<std::unordered_map<std::string, BuiltTemplate>>();
}

}  // namespace

// Constructor and destructor stand here because the header only declares Blueprint, and a
// unique_ptr needs the complete type to destroy it.
Template::Template() = default;
Template::~Template() = default;

const bool Template::isLoadable = Resources::AddLoader<Template>("template", {".template"}, ReadFile);

Owned<Asset> Template::ReadFile(std::string_view path, std::string bytes) {
    return Read(std::string(path) + ".template", bytes);
}

Owned<Template> Template::Read(const std::string& name, std::string_view text) {
    // Declared before the roots and so destroyed after them: reading counts as going on until the
    // patterns are gone again.
    const TemplateReading reading;
    const auto roots = TemplateReader().Read(name, text);
    if (roots.empty()) return nullptr;
    std::vector<const GameObject*> originals;
    for (const auto& root : roots) originals.push_back(root.get());
    auto read = MakeOwned<Template>();
    read->_path = name;
    read->_plan = std::make_unique<Blueprint>(originals);
    return read;
}

Ref<Template> Template::FromText(std::string name, std::string_view text) { return Resources::Keep(Read(name, text)); }

void Template::Register(std::string_view path, std::function<void(GameObject& root)> build) {
    BuiltTemplate& built = BuiltTemplates()[Text::ToLower(path)];
    // The asset made from the old function goes, and with "made" null the next Load wraps the new
    // one.
    if (built.made) Resources::Unload(built.made);
    built = {std::move(build), nullptr};
}

bool Template::Has(std::string_view path) {
    return BuiltTemplates().contains(Text::ToLower(path)) || Files::FindContent(path, {".template"});
}

Ref<Template> Template::Load(std::string_view path) {
    const auto built = BuiltTemplates().find(Text::ToLower(path));
    if (built == BuiltTemplates().end()) return Resources::Load<Template>(path);
    if (!built->second.made) {
        auto made = MakeOwned<Template>();
        // "scenes/Menu" gives "Menu". Without a slash rfind returns npos, npos + 1 is 0, and the
        // whole path is the name.
        made->name = path.substr(path.rfind('/') + 1);
        made->_build = built->second.build;
        built->second.made = Resources::Keep(std::move(made));
    }
    return built->second.made;
}

Ref<Template> Template::LoadFor(std::string_view path, const std::type_info& type) {
    if (Has(path)) return Load(path);
    MissingContent::Report("a stand-in for the template \"" + std::string(path) + "\"");
    const std::string standIn = std::string(path) + ":" + type.name();
    if (!Has(standIn))
        Register(standIn, [path = std::string(path), &type](GameObject& root) {
            // The asset's own name ends with the class; the object gets the plain one.
            root.name = path.substr(path.rfind('/') + 1);
            StandInTemplate::Build(root, path, type);
        });
    return Load(standIn);
}

void Template::Fill(GameObject& root) const {
    // Objects read from text had their controls bound by the reader; those that code builds are
    // bound here, once all of them exist.
    if (_plan) return _plan->Fill(root);
    _build(root);
    for (Component* component : root.ComponentsBelow(true)) BindControls(*component);
}

Ref<GameObject> Template::Instantiate(Transform* parent, const Build& complete) const {
    return GameObject::Assemble(_plan ? _plan->Name() : name, parent, [&](GameObject& root) {
        Fill(root);
        if (onCopied) onCopied(root, _path);
        if (prepareCopy) prepareCopy(root);
        complete(root);
    });
}

Ref<GameObject> Template::Instantiate(Transform* parent) const {
    return Instantiate(parent, [](GameObject&) {});
}

void Template::OpenScene(const std::string& name) {
    const auto scene = Load("scenes/" + name);
    if (!scene) return;
    if (!scene->_plan) {
        scene->Instantiate();
        return;
    }
    // A scene's file can hold several roots, whereas Instantiate makes one object.
    for (const auto& root : scene->_plan->MakeAll(nullptr))
        if (root && onCopied) onCopied(*root, scene->_path);
}
