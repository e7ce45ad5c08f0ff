/*
 * Writes the tooltip's sections for what has been added to an item: its inscription, its rinsed
 * attributes, its set and its fur suit stone. Each writer takes the model, looks up the config
 * rows and appends to the given text; it returns before appending anything when its data or main
 * row is missing, so it can be called for any item that has an itemConfig. getRinsed and
 * getOwnAttributes write nothing and only turn records and rows into lists. Colours and values
 * also depend on the player, through his wardrobe and his class.
 */
#include <algorithm>
#include <array>

#include "gameconfig/alchemist_attr.h"
#include "gameconfig/alchemist_div.h"
#include "gameconfig/equip_fursuit_suit.h"
#include "gameconfig/fuling_item.h"
#include "gameconfig/item_kind_name.h"
#include "gameconfig/suitVO.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/goods/GoodsModel.h"
#include "gamecore/common/goods/GoodsTipSections.h"
#include "gamecore/common/goods/GoodsTipText.h"
#include "gamecore/modules/wardrobe/WardrobeModel.h"
#include "gamecore/ui/ui.h"

/// Texts beside each other, each at its own place in the line.
static Owned<Node> columns(const std::vector<std::pair<float, MultiLabel::Part>>& parts) {
    auto line = ui::newNode({330, 24});
    // The anchor makes x the left edge of a text, and 12 is half the line's height, so texts are
    // centred vertically. A part without a colour gets the default one.
    for (const auto& [x, part] : parts)
        line->addChild(ui::newLabel(part.text, {.size = 18, .color = part.color.value_or(ui::color::def)}), Vec2{x, 12})
            ->setAnchorPoint({0, 0.5f});
    return line;
}

void GoodsTip::writeInscription(const GoodsModel& goods, GoodsTipText& text) {
    const int level = goods.p_goods.fuling_level;
    // Level 0 means no inscription, and the table is not asked then. Otherwise kind and level
    // together must have a row.
    const auto* row = level > 0 ? gameconfig::fuling_item2(goods.getKind(), level) : nullptr;
    if (!row) return;
    text.title("#background/title_mingke.png");
    // All five are written, also those that are 0, unlike the stone's attributes in writeFurSuit.
    for (const auto& [name, value] : {std::pair{"攻击：", row->attack},
                                      {"魔法：", row->magic},
                                      {"道术：", row->daoshu},
                                      {"防御：", row->defense},
                                      {"魔防：", row->mofang}})
        text.line({{name}, {std::to_string(value), ui::color::white}});
}

constexpr int kStage = 100;  // no attribute: how far its maker had come

std::vector<GoodsTip::Rinsed> GoodsTip::getRinsed(const std::vector<p_prop>& all) {
    // The stage may stand anywhere in the list, so it is found before the loop; every line needs
    // it. Without such an entry it counts as 0.
    const auto stage = std::ranges::find(all, kStage, &p_prop::key);
    // The bracket opened here is closed in the loop: stage 3 and 5 stars become "（3段5星）".
    const std::string skill = "（" + std::to_string(stage == all.end() ? 0 : stage->value) + "段";
    std::vector<Rinsed> lines;
    for (const p_prop& prop : all) {
        const auto* attribute = gameconfig::alchemist_attr[prop.key];
        const auto* quality = gameconfig::alchemist_div[prop.value2];
        // key names the attribute and value2 the quality. An entry unknown to either table is left
        // out, so the result can be shorter than the list.
        if (!attribute || !quality) continue;
        char value[32];
        // Percentages are kept in hundredths, and %g drops trailing zeros: 1250 is shown as
        // "12.5%", 1200 as "12%".
        if (attribute->is_percent) std::snprintf(value, sizeof value, "%g%%", prop.value / 100.);
        else std::snprintf(value, sizeof value, "%d", int(prop.value));
        lines.push_back({std::string(attribute->attr_name) + "：" + value,
                         skill + std::to_string(quality->star) + "星）", ui::goodsColor(quality->color)});
    }
    return lines;
}

void GoodsTip::writeAlchemy(const GoodsModel& goods, GoodsTipText& text) {
    if (goods.p_goods.alchemist_prop_list.empty()) return;
    const std::string& maker = goods.p_goods.alchemist_signature;
    // The title comes before the lines are worked out, so it stands even if getRinsed leaves out
    // every entry.
    text.title("#background/title_xilian.png",
               maker.empty() ? MultiLabel::Parts{} : MultiLabel::Parts{{"制作者：" + maker, ui::color::def}});
    const auto lines = getRinsed(goods.p_goods.alchemist_prop_list);
    for (auto line = lines.rbegin(); line != lines.rend(); ++line)  // the latest first
        text.node(columns({{0, {line->attribute, line->color}}, {200, {line->skill, line->color}}}));
}

/// A set names its pieces by what they are, or by the slot that each fills.
static MultiLabel::Part pieceOf(int kindOrType) {
    // Kinds are tried first, so a number found in both tables is named as a slot. A slot stays
    // grey; ownership is looked up for items alone.
    if (const auto* kind = gameconfig::item_kind_name[kindOrType])
        return {std::string(kind->name), ui::color::greywhite2};
    const auto* item = gameconfig::itemVO[kindOrType];
    // An unknown number gives an empty part, which leaves its place in the row blank.
    if (!item) return {};
    const bool isOwned = WardrobeModel::getInstance().getOneClothesState(kindOrType) > 0;
    return {std::string(item->name), isOwned ? ui::color::green : ui::color::greywhite2};
}

void GoodsTip::writeItemSet(const GoodsModel& goods, GoodsTipText& text) {
    const auto* set = gameconfig::suitVO[goods.itemConfig->suitId];
    if (!set) return;
    text.node(ui::newNode({0, 6}));
    text.node(columns({{0, {"【" + std::string(set->suitName) + "】", ui::color::yellow}}}));
    const std::array pieces{set->kind1, set->kind2, set->kind3, set->kind4, set->kind5,
                            set->kind6, set->kind7, set->kind8, set->kind9, set->kind10};
    // suitNum tells how many of the ten columns count. The clamp keeps the index within the array
    // whatever the table says.
    const int count = std::clamp<int>(set->suitNum, 0, int(pieces.size()));
    // With 5 pieces the rows are 2 and 1, 4 and 3, then 5 alone at the left.
    for (int i = 0; i < count; i += 2) {  // the later one of two at the left
        const bool isPair = i + 1 < count;
        std::vector<std::pair<float, MultiLabel::Part>> row{{50, pieceOf(pieces[size_t(isPair ? i + 1 : i)])}};
        if (isPair) row.push_back({180, pieceOf(pieces[size_t(i)])});
        text.node(columns(row));
    }
    // std::exchange hands this heading to the first bonus above 0 and an empty text to the later
    // ones. With no such bonus the heading is not shown at all.
    std::string effect = "【" + std::to_string(set->suitNum) + "件效果】";
    for (const auto& [key, value] : {std::pair{"immune", set->immune},
                                     {"amplify", set->amplify},
                                     {"crit_damage", set->crit_damage},
                                     {"tough", set->tough},
                                     {"crit", set->crit}})
        if (value > 0)
            text.node(columns({{0, {std::exchange(effect, ""), ui::color::yellow}},
                               {160, {nameOfAttribute(key) + "：" + std::to_string(value), ui::color::plain}}}));
}

std::vector<std::pair<std::string_view, int>> GoodsTip::getOwnAttributes(const itemVORow& item) {
    const int category = DataGlobal().myCategory;
    // Any class other than 2 or 3 takes the first choice. The parameters are auto because it picks
    // among pairs as well as among plain numbers: class 2 gets magic and hp2.
    const auto own = [category](auto first, auto second, auto third) {
        return category == 3 ? third : category == 2 ? second : first;
    };
    return {own(std::pair{"attack", item.attack}, std::pair{"magic", item.magic}, std::pair{"daoshu", item.daoshu}),
            {"defense", item.defense},
            {"mofang", item.mofang},
            {"hp", own(item.hp, item.hp2, item.hp3)}};
}

void GoodsTip::writeFurSuit(const GoodsModel& goods, GoodsTipText& text) {
    if (goods.p_goods.fursuit_stone_list.empty()) return;
    // The first stone is the one shown; others in the list are not read.
    const p_fursuit_stone& stone = goods.p_goods.fursuit_stone_list.front();
    const auto* item = gameconfig::itemVO[stone.type_id];
    if (!item) return;
    text.title("#background/title_yuanjing.png");
    text.line({{.picture = "icon/goods/" + std::string(item->groundPicId) + ".png"},
               {std::string(item->name), ui::goodsColor(item->color)}});
    for (const auto& [key, value] : getOwnAttributes(*item))
        if (value)
            text.line({{nameOfAttribute(key) + "：", ui::color::white}, {std::to_string(value), ui::color::yellow}});

    // A copy, since an empty list is filled in below and the model is const.
    auto suits = goods.p_goods.fursuit_suit_attr_list;
    if (suits.empty()) suits = {{.kind = stone.kind, .grade = stone.grade, .cur_num = 0, .max_num = 10}};
    bool titled = false;
    for (const p_fursuit_suit& suit : suits) {
        const auto* row = gameconfig::equip_fursuit_suit2(suit.kind, suit.grade);
        // Suits of another kind or grade than the stone's are passed over. The title waits for the
        // first match, so it never stands alone.
        if (!row || suit.kind != stone.kind || suit.grade != stone.grade) continue;
        if (!std::exchange(titled, true)) text.title("#background/title_yuanjing_suit.png");
        // 10 of 10 is active, and so is anything above; the made-up 0 of 10 is not.
        const bool active = suit.cur_num >= suit.max_num;
        const Color color = active ? ui::color::green : GoodsTip::kAsleep;
        text.line(
            {{std::string(row->name) + "（" + std::to_string(suit.cur_num) + "/" + std::to_string(suit.max_num) + "）",
              color}});
        text.line({{std::string(row->attribute_desc) + (active ? "（已激活）" : "（未激活）"), color}});
    }
}
