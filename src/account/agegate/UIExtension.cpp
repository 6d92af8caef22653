/*
 * Finds an object by name from a root that itself counts as a candidate, either along a path or
 * through the whole tree.
 */
#include "account/agegate/UIExtension.h"

#include "engine/objects/Transform.h"
#include "engine/values/Text.h"

Ref<GameObject> UIExtension::FindObject(Root root, std::string_view hierarchyPath) {
    const Transform* found = FindFirstChild(root, hierarchyPath, false);
    return found ? found->gameObject : nullptr;
}

Transform* UIExtension::FindFirstChild(Root root, std::string_view childName, bool ignoreCase) {
    const std::string& ownName = root.transform.gameObject->name;
    if (!ignoreCase) return ownName == childName ? &root.transform : root.transform.Find(childName);
    // The root is tested before its children, so of several equal names the one met first, going
    // down, wins.
    if (Text::EqualsIgnoringCase(ownName, childName)) return &root.transform;
    for (const auto& child : root.transform.Children())
        if (Transform* found = FindFirstChild(*child, childName, true)) return found;
    return nullptr;
}
