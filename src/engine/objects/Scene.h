#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/objects/Object.h"

class GameObject;

// A loaded scene and the objects at its root, in drawing order.
class Scene : public Object {
public:
    explicit Scene(std::string name);
    ~Scene() override;

    const std::string& Name() const { return _name; }
    std::vector<Ref<GameObject>> Roots() const;

    // The scene in which new objects are made.
    static Scene& Active();
    // Ends all scenes and opens another, within the next frame; objects kept across scenes stay. The old
    // objects are gone, their OnDestroy included, before the first Awake of the new ones.
    static void Load(std::string_view name);
    static void LoadAdditive(std::string_view name);
    static void Unload(std::string_view name);
    static bool IsLoaded(std::string_view name);
    static bool IsLoading();
    // Only roots have a scene.
    static void Move(Ref<GameObject> root, std::string_view sceneName);

    // Fills a scene that was just opened, by its name; set once by whoever reads the scene files.
    static std::function<void(const std::string& name)> build;

    // For the frame loop.
    static void StepLoading();
    static void Reset();

    template <class Visit> static void ForEachRoot(const Visit& visit) {
        for (auto& scene : All())
            for (auto& root : scene->_roots) visit(*root);
    }

private:
    friend class GameObject;
    friend class Transform;
    static std::vector<std::unique_ptr<Scene>>& All();  // the first keeps what survives scene changes
    static Scene& Kept();
    void Clear();

    std::string _name;
    std::vector<std::unique_ptr<GameObject>> _roots;
};
