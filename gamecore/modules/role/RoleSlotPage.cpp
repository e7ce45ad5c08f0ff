#include "gamecore/modules/role/RoleSlotPage.h"

#include "gamecore/modules/role/RoleEquipItem.h"
#include "gamecore/ui/Layout.h"

RoleSlotPage::RoleSlotPage(std::span<const int> positions, const ShownRole& role) {
    constexpr size_t kLarge = 10;  // as many cells are shown at their full size
    constexpr float kSmall = 0.88f;
    Layout layout("RoleSlotPage");
    for (const int position : positions) {
        GoodsModel* slot = myRole().getEquipsByLoadPosition(position);
        if (!role.isOwn()) {
            slot = others_.emplace_back(std::make_unique<GoodsModel>()).get();
            slot->is_other_equip = true;
            slot->allEquips = role.getOther()->equips;
            slot->setGoods({.loadposition = position});
            for (p_goods worn : role.getOther()->equips) {
                if (worn.loadposition != position) continue;
                for (const p_slot_foster& forged : role.getOther()->slot_foster)
                    if (forged.slot == position)
                        worn.reinforce = forged.reinforce_lv, worn.shenghua = forged.shenghua_lv;
                slot->setGoods(worn);
            }
        }
        if (slot)
            layout.add(this, make<RoleEquipItem>(*slot, role.isOwn()), "item" + std::to_string(position))
                ->setScale(positions.size() > kLarge ? kSmall : 1);
    }
}
