/*
 * Writes the text of an equipment tooltip as a row of sections, plain functions that read the item
 * and append titles and lines to the same GoodsTipText. The list of them is kept sorted by place
 * number: writeSections walks through it in that order, and addSection lets other features insert
 * their parts. A section decides for itself whether the item concerns it. The ones written here
 * share no state beyond the text they append to.
 */
#include <algorithm>

#include "engine/base/Singleton.h"
#include "gameconfig/baoshi.h"
#include "gameconfig/children_equip_lv.h"
#include "gameconfig/fengling.h"
#include "gameconfig/propertyName.h"
#include "gamecore/common/goods/GoodsModel.h"
#include "gamecore/common/goods/GoodsRules.h"
#include "gamecore/common/goods/GoodsTipSections.h"
#include "gamecore/common/goods/GoodsTipText.h"
#include "gamecore/common/goods/SmeltGains.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/Theme.h"

// The sections that need no other feature; those of forging and deification come with their features.
std::string GoodsTip::nameOfAttribute(std::string_view key) {
    // A key without a row is shown as it is, so a gap in the table appears as a raw key in the
    // tooltip.
    const auto* row = gameconfig::propertyName[key];
    return std::string(row ? row->short_name : key);
}
static constexpr auto nameOf = GoodsTip::nameOfAttribute;

/// What its level adds to an attribute: infused spirit, or the level of a child's piece.
static MultiLabel::Part infused(const GoodsModel& goods, std::string_view key) {
    using Levels = std::initializer_list<std::pair<std::string_view, const std::vector<int32_t>*>>;
    // The level is used directly as the index, so entry 0 of a column belongs to level 0: with
    // attack {0, 5, 12} level 2 gives 12. A key that is not listed, or a level past the end of its
    // column, gives 0.
    const auto at = [key](Levels all, int level) {
        for (const auto& [name, levels] : all)
            if (name == key && size_t(level) < levels->size()) return (*levels)[size_t(level)];
        return 0;
    };
    const auto levelOf = [](const auto& growth) { return growth ? growth->level : 0; };
    // An empty text means nothing to add; baseAttributes tests for it before it appends the part.
    const auto note = [](const char* before, int more) -> MultiLabel::Part {
        return {more > 0 ? before + std::to_string(more) + ")" : "", GoodsTip::kGrowth};
    };
    const int type = goods.p_goods.typeid_;
    // Infused spirit goes first: with its level above 0 the child's level is not looked at, even
    // where the table has no row. growthOf chooses in the same order, so the title and the lines
    // speak of the same growth.
    if (const int level = levelOf(goods.p_goods.fengling); level > 0) {
        const auto* row = gameconfig::fengling[type];
        return note(" (灵+", row ? at({{"attack", &row->attack},
                                       {"magic", &row->magic},
                                       {"daoshu", &row->daoshu},
                                       {"defense", &row->defense},
                                       {"mofang", &row->mofang}},
                                      level)
                                 : 0);
    }
    const int level = levelOf(goods.p_goods.children_fengling);
    const auto* row = level > 0 ? gameconfig::children_equip_lv[type] : nullptr;
    return note(" (+", row ? at({{"children_hp", &row->children_hp},
                                 {"children_attack", &row->children_attack},
                                 {"children_defence", &row->children_defence}},
                                level)
                           : 0);
}
/// What was done to all of its base attributes.
static MultiLabel::Parts growthOf(const p_goods& goods) {
    MultiLabel::Parts parts;
    // This grade is independent of the other two and may stand in front of either, while those
    // exclude each other.
    if (goods.tipin_level > 0) parts.push_back({"(提品等级 +" + std::to_string(goods.tipin_level) + ")"});
    if (goods.fengling && goods.fengling->level > 0)
        parts.push_back({"(注灵等级+" + std::to_string(goods.fengling->level) + ")"});
    else if (goods.children_fengling && goods.children_fengling->level > 0)
        parts.push_back({"(等级" + std::to_string(goods.children_fengling->level) + ")"});
    return parts;
}

static void baseAttributes(const GoodsModel& goods, GoodsTipText& text) {
    const auto attributes = goods.getEquipBaseAttr();
    if (attributes.empty()) return;
    text.title("#background/title_baseatt.png", growthOf(goods.p_goods));
    // Both lists run parallel to the attributes: entry i belongs to attribute i. An empty list
    // reads as 0 throughout, but one with entries must cover every attribute, as it is indexed
    // without a further test.
    const auto reinforced = goods.getEquippedReinforceAttr(), sublimed = goods.getEquippedSublimationAttr();
    const auto gain = [](const std::vector<int>& gains, size_t i) {
        return std::to_string(gains.empty() ? 0 : gains[i]);
    };
    for (size_t i = 0; i < attributes.size(); ++i) {
        MultiLabel::Parts line{{nameOf(attributes[i].key) + ": " + std::to_string(attributes[i].value)}};
        // One filled list is enough to show both figures: 12 from reinforcing and an empty
        // sublimation list end the line with 强+12 and 升+0.
        if (!reinforced.empty() || !sublimed.empty())
            line.push_back({" ( 强+" + gain(reinforced, i) + "  升+" + gain(sublimed, i) + " )"});
        if (auto more = infused(goods, attributes[i].key); !more.text.empty()) line.push_back(std::move(more));
        text.line(line);
    }
}

static void seal(const GoodsModel& goods, GoodsTipText& text) {
    // Indexed by the category of a random attribute. The clamp below gives a category under 0 the
    // first colour and one above 3 the last, so a new category needs its colour here and a wider
    // clamp.
    static constexpr Color kCategory[] = {ui::color::white, ui::color::cyan, ui::color::pink, ui::color::purple};
    if (goods.p_goods.moyin_attr_list.empty()) return;
    const auto info = goods.getMoYinInfo();
    if (!info.base.empty()) text.title("#background/title_baseatt.png");
    for (const auto& a : info.base) text.line({{a.name + "：" + a.value, ui::color::white}});
    if (!info.random.empty()) text.title("#background/title_randomattr.png");
    for (auto a = info.random.rbegin(); a != info.random.rend(); ++a)  // the latest first
        text.line({{a->name + "：" + a->value, kCategory[std::clamp(a->category, 0, 3)]}});
}

static void deification(const GoodsModel& goods, GoodsTipText& text) {
    const auto attributes = goods.getEquipDeifyAttr();
    if (attributes.empty()) return;
    text.title("#background/title_deify_attr.png");
    for (const auto& a : attributes) text.line({{nameOf(a.key) + ": " + std::to_string(a.value), ui::color::white}});
}

static void eliteAttributes(const GoodsModel& goods, GoodsTipText& text) {
    const auto attributes = goods.getEquipEliteAttr();
    if (attributes.empty()) return;
    text.title("#background/title_jingyingatt.png");
    for (const auto& a : attributes)
        text.line({{nameOf(a.key) + "：" + std::to_string(a.value), Color{233, 107, 175}}});
}

/// What a gem gives: the first of its attributes.
static std::pair<std::string_view, int> gainOf(const itemVORow& gem) {
    // The order of this list decides. A gem with attack 0 and defense 30 gives defense; one that
    // has both attack and defense tells its attack alone. The keys are literals, so the returned
    // view stays valid.
    for (const auto& [key, value] : {std::pair{"attack", gem.attack},
                                     {"magic", gem.magic},
                                     {"daoshu", gem.daoshu},
                                     {"defense", gem.defense},
                                     {"mofang", gem.mofang},
                                     {"amplify", gem.amplify},
                                     {"immune", gem.immune}})
        if (value > 0) return {key, value};
    return {};
}

static void gems(const GoodsModel& goods, GoodsTipText& text) {
    static constexpr int kNoSlot = 999;
    static constexpr Color kGem{84, 144, 199};
    const auto* row = gameconfig::baoshi[goods.p_goods.typeid_];
    if (!row) return;
    text.title("#background/titile_baoshi.png");
    // Entry slot - 1 holds the VIP level that opens a slot, 0 where none is asked for. With num 2
    // and the VIP values 3, 999 and 6 the list becomes {0, 0, 3, 6}: the slot marked 999 is left
    // out and the one behind it moves up to position 4.
    std::vector<int> slots(size_t(row->num), 0);  // the membership that each asks for
    for (const int vip : {row->vip1, row->vip2, row->vip3})
        if (vip != kNoSlot) slots.push_back(vip);
    for (int slot = 1; slot <= int(slots.size()); ++slot) {
        const auto& in = goods.p_goods.baoshi_list;
        // Positions in the record count from 1, like the loop. A gem whose type has no config row
        // is shown as an empty slot.
        const auto held = std::find_if(in.begin(), in.end(), [&](auto& gem) { return gem.pos == slot; });
        const itemVORow* gem = held == in.end() ? nullptr : gameconfig::itemVO[held->typeid_];
        MultiLabel::Parts line;
        if (gem) {
            const auto [key, value] = gainOf(*gem);
            line = {{.picture = "icon/goods/" + std::string(gem->groundPicId) + ".png"},
                    {std::string(gem->name) + " " + nameOf(key) + "+" + std::to_string(value), kGem}};
        } else {
            line = {{"暂未镶嵌" + std::to_string(slot), ui::color::red}};
        }
        // The condition is told for filled and empty slots alike: yellow once the player's VIP
        // level reaches it, white before.
        if (const int vip = slots[size_t(slot) - 1]) {
            const bool open = myRole().attr.super_vip_level >= vip;
            line.push_back({"(VIP" + std::to_string(vip) + (open ? "特权)" : "开启)"),
                            open ? ui::color::yellow : ui::color::white});
        }
        text.line(line);
    }
}

static void specialRing(const GoodsModel& goods, GoodsTipText& text) {
    // The description goes in without a title of its own, unlike that of fashion clothes.
    if (RoleModel::isSpecialRing(goods.getKind())) text.text(std::string(goods.itemConfig->desc));
}

static void fashion(const GoodsModel& goods, GoodsTipText& text) {
    if (!goods.isFashionClothes() || goods.itemConfig->desc.empty()) return;
    text.title("#background/title_des.png");
    text.text(std::string(goods.itemConfig->desc));
}

static void smelting(const GoodsModel& goods, GoodsTipText& text) {
    const auto gains = GameUtil::getSmeltGains(*goods.itemConfig, goods.p_goods.ronglian);
    // The title waits for the first gain above 0, so a piece whose gains are all 0 gets no
    // heading. The exchange sets the flag and answers what it was before.
    bool titled = false;
    for (size_t i = 0; i < gains.size(); ++i) {
        const auto [key, value] = gains[i];
        if (value <= 0) continue;
        if (!std::exchange(titled, true)) text.title("#background/title_ronglianatt.png");
        // The colour follows the position in the list, not the line on the card: gains 0 to 2 keep
        // the default and later ones are purple, even when earlier ones were skipped.
        text.line({{nameOf(key) + "：", i >= 3 ? ui::color::purple : ui::color::def}, {std::to_string(value)}});
    }
}

static std::vector<std::pair<int, GoodsTip::Section>>& sections() {
    struct All {
        // These entries have to stay sorted by place, because addSection searches the list with
        // upper_bound. The gaps leave room for sections that are registered from elsewhere.
        std::vector<std::pair<int, GoodsTip::Section>> list{{10, GoodsTip::writeInscription},
                                                            {20, baseAttributes},
                                                            {30, deification},
                                                            {40, eliteAttributes},
                                                            {50, gems},
                                                            {70, fashion},
                                                            {80, GoodsTip::writeAlchemy},
                                                            {100, smelting},
                                                            {110, specialRing},
                                                            {120, GoodsTip::writeItemSet},
                                                            {130, seal},
                                                            {140, GoodsTip::writeFurSuit}};
    };
    return singleton<All>().list;
}

void GoodsTip::addSection(int place, Section section) {
    auto& all = sections();
    // A new section goes behind those with the same place, so equal places keep the order in which
    // they were added. Place 60, for instance, lands between gems at 50 and fashion at 70.
    all.insert(std::upper_bound(all.begin(), all.end(), place, [](int p, auto& s) { return p < s.first; }),
               {place, section});
}
void GoodsTip::writeSections(const GoodsModel& goods, GoodsTipText& text) {
    // The order of the calls is the order on the card. A section must not call addSection from
    // here, since inserting into the vector would invalidate this loop.
    for (const auto& [place, write] : sections()) write(goods, text);
}
