/*
 * Builds a simple figure for a template path that has no template yet. LoadOrMake registers a
 * builder, which reports the gap, names the root and lets BuildFigure add a picture, the animators
 * and the requested component. FigureBinder then fills the reference fields of these parts.
 */
#include "puzzle/blocks/StandInFigure.h"

#include <string>

#include "engine/Log.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/files/MissingContent.h"
#include "engine/files/Resources.h"
#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/templates/FieldsBinding.h"
#include "engine/values/Fields.h"
#include "puzzle/blocks/BlockAnimator.h"

namespace {

// Each field gets the first part of its kind.
class FigureBinder final : public Fields {
public:
    explicit FigureBinder(GameObject& root) : _root(root) {}

private:
    void Field(const char*, void* value, const FieldType& type, EUse) override {
        // Fields that are not references, refer to assets or are already bound stay untouched.
        if (type.kind != FieldType::EKind::REFERENCE || type.isAsset() || type.bound(value)) return;
        for (Component* part : _root.ComponentsBelow(true))
            if (type.bind(value, part)) return;
        // No component fits, so the field gets the first child, the "Picture" that BuildFigure
        // creates before it binds.
        BindToObject(value, type, *_root.transform->Child(0)->gameObject);
    }

    GameObject& _root;
};

void BuildFigure(GameObject& root, const std::string& className) {
    GameObject::Create("Picture", root.transform)->AddComponent<SpriteRenderer>()->sprite =
        Resources::StandIn(root.name);
    root.AddComponent<Animator>();
    root.AddComponent<BlockAnimator>();
    // An unknown class name is only logged; the figure is still finished without that component.
    if (!root.AddComponent(className)) Log::Error("there is no component " + className);
    FigureBinder binder(root);
    // Binding waits until the components exist, since a field may refer to one that was added
    // after its owner.
    for (Component* part : root.ComponentsBelow(true)) part->Describe(binder);
}

}  // namespace

Ref<Template> StandInFigure::LoadOrMake(std::string_view path, std::string_view className) {
    // The builder owns copies of both strings, because the views may no longer be valid when it
    // runs. The test keeps a path from being registered twice.
    if (!Template::Has(path))
        Template::Register(path, [path = std::string(path), className = std::string(className)](GameObject& root) {
            MissingContent::Report("a stand-in for the template \"" + path + "\"");
            // "Prefabs/Effects/FX1_distorsion" gives "FX1_distorsion". Without a slash, npos + 1
            // wraps to 0 and the whole path is the name.
            root.name = path.substr(path.rfind('/') + 1);
            BuildFigure(root, className);
        });
    return Template::Load(path);
}
