#pragma once

#include <vector>

#include "engine/objects/GameObject.h"

class CashShopPanelBase;
class PrefabCashShopBonusItem;
class PrefabCashShopLargePanel;
class PrefabCashShopSmallPanel;

// Makes the panels of the cash shop and the items in them, and keeps those that have scrolled out of view for the
// next column. One serves one opening of the shop.
class CashShopFactory {
public:
    explicit CashShopFactory(Transform& store) : _store(&store) {}  // what is kept waits there, switched off

    Ref<PrefabCashShopLargePanel> GetLargePanel(Transform& parent);
    Ref<PrefabCashShopSmallPanel> GetSmallPanel(Transform& parent);
    Ref<PrefabCashShopBonusItem> GetItem(Transform& parent);

    void PushPanel(CashShopPanelBase& panel);
    void PushBonusItem(PrefabCashShopBonusItem& item);

private:
    using Pool = std::vector<Ref<GameObject>>;

    static Ref<GameObject> Take(Pool& pool, const char* templateName, Transform& parent);
    void Keep(Pool& pool, GameObject& object);

    Ref<Transform> _store;
    Pool _largePanels, _smallPanels, _bonusItems;
};
