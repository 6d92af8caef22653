#include "stage/popups/PrefabIngameObject.h"

#include "assets/WorldMapAssetBundleManager.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "events/LevelUp.h"

static const bool knowsPrefabIngameObject = ComponentClasses::Add<PrefabIngameObject>("PrefabIngameObject");

void PrefabIngameObject::Describe(Fields& field) { field("spine", m_spine); }

void PrefabIngameObject::Init(int skin) {
    m_spine->SetData(WorldMapAssetBundleManager::GetObject<SkeletonData>(EventHelper::LevelUp::It().AssetBundlePath(),
                                                                         "UI_TUTORIAL_OBJECT_SkeletonData"));
    m_spine->SetSkin(Text::From(skin));
    m_spine->OnComplete(*this, [this](const std::string&) { m_spine->Play("idle", true); });
    m_spine->Play("create");
}

void PrefabIngameObject::Hide() { m_spine->Play("remove"); }
