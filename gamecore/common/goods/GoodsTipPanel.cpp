/*
 * Builds the card of one item in a single pass, in the constructor. The text is filled first,
 * because its clamped height decides how tall the card becomes; the background, the scrolling
 * list, the head and the foot are then placed against that size. Equipment takes its text from the
 * registered sections, while other items are described from their config row and record. Head and
 * foot read the item through the two references the panel keeps, and their parts find their
 * positions by name through layout_.
 */
#include "gamecore/common/goods/GoodsTipPanel.h"

#include "gameconfig/equipRecycle.h"
#include "gameconfig/hunqi_up.h"
#include "gameconfig/item_kind_name.h"
#include "gameconfig/roleCategoryName.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/MoneyLabel.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/GoodsTipText.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/modules/alchemist/AlchemistModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/wardrobe/WardrobeModel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

static constexpr float kHeader = 160, kAboveRule = 12;
static constexpr Vec2 kLeft{0, 0.5f};

static TextStyle plain(bool met = true, float size = 18) {
    return {.size = size, .color = met ? ui::color::def : ui::color::warn};
}
// A kind without a row gives an empty string, so the label next to it stays blank.
static std::string kindName(const GoodsModel& goods) {
    const auto* row = gameconfig::item_kind_name[goods.getKind()];
    return row ? std::string(row->name) : std::string();
}

// The item needs a config row: row_ is bound to *goods.itemConfig before the body runs, and the
// foot's height is already worked out from it.
GoodsTipPanel::GoodsTipPanel(const GoodsModel& goods, How how)
    : goods_(goods), row_(*goods.itemConfig), layout_("GoodsTip") {
    const bool equip = goods.isEquipGoods(), horcrux = goods.isHorcrux();
    // 95 holds two lines, which equipment needs when it tells a guild contribution or a recycling
    // gain; 67 holds one. A horcrux keeps a strip of 8 and gets no foot. addFoot tells the two
    // heights apart by its limit of 80, so a change here has to respect that.
    const float foot = horcrux ? 8 : equip && (how.guildDepot || gameconfig::equipRecycle[row_.typeid_]) ? 95 : 67;
    auto text = std::make_unique<GoodsTipText>(kWidth - 25);  // a bar has its place beside it
    if (equip) GoodsTip::writeSections(goods, *text);
    else describe(*text);
    // Longer texts scroll: equipment shows at most 315 - 12 = 303 of them, other items 203, and
    // short ones still get 110. A piece with 500 of text and a foot of 67 makes a card of 67 + 12
    // + 303 + 160 + 18 = 560.
    const float area = std::clamp(text->getContentSize().height, 110.f, (equip ? 315.f : 215.f) - kAboveRule);
    setContentSize({kWidth, foot + kAboveRule + area + kHeader + 18});
    const Size size = getContentSize();
    addChild(ui::new9Spr("#background/bg.png", size), {size.width / 2, size.height / 2}, -1);
    // The text is moved into the list here, so its height has to be read before this line.
    auto list = ui::newScrollview(std::move(text), {kWidth - 25, area}, ScrollArea::Direction::Vertical, true);
    addChild(std::move(list), {7, foot + kAboveRule});
    Node* head = addChild(ui::newNode({kWidth, kHeader}), {0, size.height - kHeader - 10});
    addHead(*head, how);
    Node* bottom = addChild(ui::newNode({kWidth, foot}));
    if (!horcrux) addFoot(*bottom, equip, how);
}

void GoodsTipPanel::addHead(Node& head, How how) {
    const auto spr = [&](const char* picture, const char* at) { layout_.add(&head, ui::newSpr(picture), at, kLeft); };
    layout_.add(&head, ui::new9Spr("#background/line.png", {kWidth - 20, 25}), "breifline1");
    if (how.worn) layout_.add(&head, ui::newSpr("#background/equipspr.png"), "equipbg");
    MultiLabel::Parts title{{goods_.getNamePrefixed(), ui::goodsColor(row_.color)}};
    // One of the two levels is enough to show both, so a piece may read +5 +0.
    if (const auto slot = goods_.getSlotLevels(); slot.reinforce > 0 || slot.shenghua > 0) {
        title.push_back({" +" + std::to_string(slot.reinforce), ui::color::green});
        title.push_back({" +" + std::to_string(slot.shenghua), GoodsTip::kGrowth});
    }
    Node* name =
        layout_.add(&head, make<MultiLabel>(title, MultiLabel::Options{.fontSize = 24, .stroke = 1}), "name", kLeft);
    // Long titles shrink to a width of 296: one of 370 is scaled to 0.8, a shorter one keeps its
    // size.
    name->setScale(std::min(1.f, 296 / name->getContentSize().width));
    layout_.add(&head, make<GoodsItem>(goods_.p_goods, GoodsItem::Options{.hidesGrowth = true, .scale = 1.2f}), "img");
    if (!goods_.isEquipGoods()) {
        spr("#background/title_type.png", "title_type");
        layout_.add(&head, ui::newLabel(kindName(goods_), plain()), "kind_name", kLeft);
        spr("#background/title_level.png", "title_level");
        layout_.add(&head,
                    ui::newLabel(row_.levelNeed ? std::to_string(row_.levelNeed) + "级" : "不限",
                                 plain(myRole().attr.level >= row_.levelNeed)),
                    "level_num11", kLeft);
        // keep_days goes first when it is above 0, otherwise current_endurance counts. If neither
        // holds anything the result is 0 and the line is left out.
        const int left = goods_.p_goods.keep_days.value_or(0) > 0 ? *goods_.p_goods.keep_days
                                                                  : goods_.p_goods.current_endurance.value_or(0);
        if (left > 0 && !goods_.isHorcrux())
            layout_.add(&head, ui::newLabel("剩余次数：" + std::to_string(left), plain()), "useEndurance", kLeft);
        return;
    }
    const auto power = [&](int value, const char* at) {
        Node* number =
            layout_.add(&head, ui::newLabelAtlas(std::to_string(value), "number/mainui_power.png", 11, 15), at, kLeft);
        number->setScale(std::min(1.4f, 96 / number->getContentSize().width));  // up to the seal
    };
    const int base =
        goods_.isFashionClothes() ? WardrobeModel::getInstance().getOneClothesPower(row_.typeid_) : row_.combatPower;
    // The base is skipped when it is 0 but the record has a power of its own. With neither of
    // them, a base of 0 is still shown.
    if (base > 0 || goods_.p_goods.power <= 0) {  // some are worth what is set into them
        spr("#background/title_basepower.png", "title_basepower");
        power(base, "basepower");
    }
    spr("#background/title_zonghepower.png", "title_zonghepower");
    // Without a power in the record the total repeats the base.
    power(goods_.p_goods.power > 0 ? goods_.p_goods.power : base, "zonghepower");
    if (how.better) {
        spr("#common/dpsup.png", "jiantou1");
        spr("#common/dpsup.png", "jiantou2");
    }
    // What the record leaves out comes from the config, so a piece with naijiudu 30 and no values
    // of its own reads 30 / 30.
    const int now = goods_.p_goods.current_endurance.value_or(row_.naijiudu);
    const int full = goods_.p_goods.endurance.value_or(row_.naijiudu);
    if (full == 0 || goods_.isFashionClothes()) return;  // it never wears out
    layout_.add(&head, ui::newLabel("装备耐久:" + std::to_string(now) + " / " + std::to_string(full), plain(now > 0)),
                "naijiu", kLeft);
}

void GoodsTipPanel::addFoot(Node& foot, bool equip, How how) {
    const float high = foot.getContentSize().height;
    foot.addChild(ui::new9Spr("#background/line.png", {kWidth - 20, 25}), {kWidth / 2, high});
    // two lines at most, the first one under the rule
    const auto line = [&](float y) { return foot.addChild(ui::newNode({kWidth, 0}), {0, y}); };
    const auto add = [&](Node* row, Owned<Node> node, const char* at) { layout_.add(row, std::move(node), at, kLeft); };
    // In the foot of 95 the first line lies at 63, which leaves the place at 28 for a second; in
    // the lower foot the single line lies at 32.
    Node* first = line(high > 80 ? high - 32 : 32);
    if (!equip) {
        add(first, ui::newSpr("#background/title_seal.png"), "selP");
        add(first,
            make<MoneyLabel>(Money::BoundSilver, std::to_string(row_.sellPrice),
                             MoneyLabel::Options{.fontSize = 18, .color = ui::color::def}),
            "selv2");
        return;
    }
    const auto* category = gameconfig::roleCategoryName[row_.category_limit];
    add(first, ui::newSpr("#background/title_zhiye.png"), "title_zhiye");
    add(first,
        ui::newLabel(category ? std::string(category->name) : "通用",
                     plain(!row_.category_limit || row_.category_limit == DataGlobal().myCategory)),
        "job");
    add(first, ui::newSpr("#background/title_buwei.png"), "title_buwei");
    // A grade that is asked for replaces the level: with gradeNeed 2 and levelNeed 80 the line
    // names grade 2 and compares the player's grade alone.
    const bool reborn = row_.gradeNeed > 0;
    const int need = reborn ? row_.gradeNeed : row_.levelNeed,
              have = reborn ? myRole().attr.grade : myRole().attr.level;
    const std::string from = need ? std::to_string(need) + (reborn ? "转" : "级") : "";
    add(first, ui::newLabel(from + kindName(goods_), plain(have >= need)), "kind1");
    // There is room for one second line, so the guild contribution wins over the recycling gain.
    if (how.guildDepot) {
        Node* second = line(28);
        add(second, ui::newSpr("#background/title_family.png"), "title_family");
        add(second, ui::newLabel(std::to_string(row_.family_cont), plain()), "family_cont");
    } else if (const auto* recycle = gameconfig::equipRecycle[row_.typeid_]) {
        Node* second = line(28);
        add(second, ui::newSpr("#background/title_huishou.png"), "title_huishou");
        add(second,
            ui::newLabel(std::to_string(recycle->exp) + "经验 " + std::to_string(recycle->hun_exp) + "魂值", plain()),
            "hun_cont");
    }
}

void GoodsTipPanel::describe(GoodsTipText& text) const {
    text.title(goods_.isHorcrux() ? "#background/title_shengqi.png" : "#background/title_des.png");
    if (const p_goods& contract = goods_.p_goods; goods_.isNeedShowName() && contract.engrave) {
        text.line({{std::to_string(contract.reinforce_result) + "段" + AlchemistModel::getTypeName(contract.engrave),
                    ui::color::green}});
        text.line({{"制作者：" + contract.alchemist_signature}});
    }
    std::string words(row_.desc);
    // Type and level share one key: type 5012 at reinforce_result 3 looks for row 501203. The
    // level has two digits to itself. Without a row the item's own description stands alone.
    if (const auto* up =
            goods_.isHorcrux() ? gameconfig::hunqi_up[row_.typeid_ * 100 + goods_.p_goods.reinforce_result] : nullptr)
        words = std::string(up->desc) + "\n\n" + words;
    // The line break added here becomes a <br/> in GoodsTipText::text.
    if (const auto& at = goods_.p_goods.trearure_pos; at && goods_.getKind() == 294)
        words += "\n宝藏地点：" + GameUtil::getMapName(at->map_id) + "（" + std::to_string(at->tx) + "," +
                 std::to_string(at->ty) + "）";
    text.text(words);
}
