// 属性: what such a system adds up to.
#include "gamecore/modules/role/AdvancedAttrView.h"

#include <cmath>

#include "gameconfig/alchemist_attr.h"
#include "gameconfig/loadPosition.h"
#include "gamecore/common/goods/GoodsModel.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/role/AttrText.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

namespace {

using Totals = std::map<std::string, int64_t>;

/// Magic seals name an effect by this text, alchemy by its row.
std::string keyOf(const alchemist_attrRow& row) {
    // The type times 100 is written first and the skill id is appended as text, not added: type 1
    // with skill 7 gives "1007", and with skill 12 gives "10012". A seal's skill_id printed as a
    // number must read the same to land in the same total.
    return std::to_string(row.type * 100) + std::to_string(row.skill_id);
}

// Takes the worn equipment of the other role when one is given, and otherwise goes through the
// load positions of the own hero.
Totals sumUp(const OtherRole& other) {
    Totals totals;
    // Both sources on a piece add into one map, so an effect from alchemy and from a seal ends up
    // as a single sum. An alchemy property without a row in the table is passed over.
    const auto add = [&](const p_goods& worn) {
        for (const p_prop& prop : worn.alchemist_prop_list)
            if (const auto* row = gameconfig::alchemist_attr[prop.key]) totals[keyOf(*row)] += prop.value;
        for (const p_skill_value& seal : worn.moyin_attr_list) totals[std::to_string(seal.skill_id)] += seal.value;
    };
    if (other) std::for_each(other->equips.begin(), other->equips.end(), add);
    else
        for (const auto& slot : gameconfig::loadPosition.rows())
            add(myRole().getEquipsByLoadPosition(slot.position)->p_goods);
    return totals;
}

/// The name at the left, its value at the right: so they stand below each other in every column.
class AttrCell : public Node {
public:
    // Builds the parts empty; show fills them for a row.
    explicit AttrCell(Size size) : Node(size) {
        addChild(ui::new9Spr("#common/normalBj.png", {size.width - 8, size.height - 8}), getBox().center(), -1);
        icon_ = addChild(std::make_unique<Sprite>(), {28, size.height / 2});
        icon_->setScale(0.5f);
        name_ = addChild(ui::newLabel("", {.size = 18}), {54, size.height / 2});
        value_ = addChild(ui::newLabel("", {.size = 18}), {size.width - 14, size.height / 2});
        // The name grows to the right from its left end and the value to the left from its right
        // end, whatever their lengths.
        name_->setAnchorPoint({0, 0.5f});
        value_->setAnchorPoint({1, 0.5f});
    }
    // Sets every changing property in both cases, so a cell that showed another row before keeps
    // nothing of it.
    void show(const alchemist_attrRow& row, const Totals& totals) {
        const auto found = totals.find(keyOf(row));
        const int64_t total = found == totals.end() ? 0 : found->second;
        ui::changeSpr(icon_, "icon/skill/2110" + std::to_string(row.skill_id) + ".png");
        icon_->setGrey(!total);
        name_->setString(std::string(row.attr_name));
        name_->setColor(total ? ui::color::def : ui::color::tabOff);
        // A zero stays a plain "0" even for a percentage; a total of 1250 in a percent row reads
        // "12.5%".
        value_->setString(total && row.is_percent ? percentText(total) : std::to_string(total));
        value_->setColor(total ? ui::color::green : ui::color::grey);
    }

private:
    Sprite* icon_;
    Label *name_, *value_;
};

// The closure carries its own copy of the totals, because the page is built when the panel calls
// it with a room, after makeTab has returned.
UITabBasePanel::Tab makeTab(const char* label, int type, const Totals& totals) {
    return {
        label, [type, totals](Size room) -> Owned<Node> {
            const auto& rows = gameconfig::alchemistattr[type];
            auto page = ui::newNode(room);
            page->addChild(ui::newPage(room), page->getBox().center(), -1);
            const float lines = std::ceil(float(rows.size()) / 3);
            // With a room 400 high, 5 lines would get 76 each and are held to 64, while 10 lines
            // would get 38 and are raised to 52, which makes the table taller than its view. The
            // lower bound of one line keeps an empty type from dividing by zero.
            const Size cell{(room.width - 24) / 3, std::clamp((room.height - 20) / std::max(1.f, lines), 52.f, 64.f)};
            // The table counts its cells from 1, hence the i - 1 when a row is fetched.
            page->addChild(ui::newSimpleTableview(
                               {.count = int(rows.size()),
                                .viewSize = {room.width - 24, room.height - 20},
                                .cellSize = cell,
                                .columns = 3,
                                .selected = 0},
                               [cell] { return make<AttrCell>(cell); },
                               [&rows, totals](AttrCell& shown, int i) { shown.show(*rows[size_t(i) - 1], totals); }),
                           {12, 10});
            return page;
        }};
}

std::vector<UITabBasePanel::Tab> makeTabs(const Totals& totals) {
    return {makeTab("技能增强", 1, totals), makeTab("技能抵抗", 2, totals)};
}

}  // namespace

// The sums are taken once, while the panel is constructed; equipment changed later shows in a
// newly opened view.
AdvancedAttrView::AdvancedAttrView(const AdvancedAttrWindow& whose)
    : UITabBasePanel({.style = 2, .size = {720, 480}, .title = "高级属性"}, makeTabs(sumUp(whose.other))) {}

MODULE(advancedAttr) { PanelManager::opens<AdvancedAttrView>(EventType::REQUEST_ADVANCEDATTR_VIEW); }
