#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>

#include "engine/files/Asset.h"
#include "engine/objects/GameObject.h"

class Blueprint;
void BindControls(Component& component);

// A tree of named objects with their components, from which copies are made. Templates are text files of the
// content or of a bundle, and scenes are templates too; some are built by the game's code.
//
// A file "NAME.template" holds one object after the other, each with its components and then its children two blanks
// deeper; content/scenes/Controls.template shows all there is:
//
//   PopupNotice:
//     Canvas
//     CanvasScaler
//     PopupNotice                                    # the class with the field BTN_close
//
//     Background:  size=640,420
//       Image  sprite=panel_popup  mode=sliced
//
//       BTN_close:  anchor=top-right  pos=-40,-40  size=64,64
//         Image  sprite=button_close
//         Button
class Template : public Asset {
public:
    Template();
    ~Template() override;

    // Without regard to letter case, without ending. Null when missing.
    static Ref<Template> Load(std::string_view path);
    // The same for a screen of a known class: when no file exists, a stand-in is laid out from the class's
    // fields, with every control present and named.
    template <class T> static Ref<Template> LoadFor(std::string_view path) { return LoadFor(path, typeid(T)); }
    static Ref<Template> LoadFor(std::string_view path, const std::type_info& type);
    // One that code builds; it fills the root given to it.
    static void Register(std::string_view path, std::function<void(GameObject& root)> build);
    // Whether there is one to load.
    static bool Has(std::string_view path);

    // A copy; its Awake has run when the call returns, with all controls bound to the fields of their names.
    Ref<GameObject> Instantiate(Transform* parent = nullptr) const;
    template <class T> Ref<T> Instantiate(Transform* parent = nullptr) const;

    void (*prepareCopy)(GameObject& root) = nullptr;  // gets every copy before it wakes
    // For developers' tools: hears of each copy, and of the file that it was made from.
    static inline void (*onCopied)(GameObject& root, const std::string& path) = nullptr;

    // Puts all objects of a scene's file into the active scene.
    static void OpenScene(const std::string& name);

    static Ref<Template> FromText(std::string name, std::string_view text);  // null when unreadable

private:
    friend class TemplateReader;
    using Build = std::function<void(GameObject& root)>;

    static Owned<Template> Read(const std::string& name, std::string_view text);
    static Owned<Asset> ReadFile(std::string_view path, std::string bytes);
    static const bool isLoadable;

    void Fill(GameObject& root) const;  // adds the template's contents to an object that is being assembled
    Ref<GameObject> Instantiate(Transform* parent, const Build& complete) const;

    std::string _path;  // of its file
    Build _build;       // a template has either this or a text
    std::unique_ptr<Blueprint> _plan;
};

template <class T> Ref<T> Template::Instantiate(Transform* parent) const {
    const Ref<GameObject> object = Instantiate(parent, [](GameObject& root) {
        if (!root.GetComponent<T>()) BindControls(*root.AddComponent<T>());
    });
    return object ? object->GetComponent<T>() : nullptr;
}
