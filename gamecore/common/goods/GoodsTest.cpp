/*
 * Checks the item rules and the tooltip against the game's own config tables, with a stage on
 * which cells can be tapped and frames run. Most cases build a p_goods record, wrap it in a
 * GoodsModel and compare the button captions, the section captions or the tip node that come of
 * it. Buttons depend on who listens at that moment, so a test registers its listeners before it
 * asks for them. The role, the wardrobe and the layers are reached through global accessors, so
 * what a test changes there counts for the steps after it.
 */
#include <gtest/gtest.h>

#include "engine/drive/Drive.h"
#include "engine/node/Sprite.h"
#include "gameconfig/gift.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/goods/GoodsEvents.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/GoodsRules.h"
#include "gamecore/common/goods/GoodsTip.h"
#include "gamecore/common/goods/GoodsTipButtons.h"
#include "gamecore/common/goods/GoodsTipText.h"
#include "gamecore/common/goods/SmeltGains.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/specialRing/SpecialRingEvents.h"
#include "gamecore/modules/wardrobe/WardrobeModel.h"
#include "gamecore/ui/TestStage.h"
#include "proto/p_clothes.h"

namespace {

// These are keys into the item table, and the expected captions rest on the fields of those rows:
// a changed sell price or kind there can fail a test here.
constexpr int kSword = 1011003, kWeakSword = 1011001, kGodSword = 1011014, kStaff = 1012003, kPotion = 601011,
              kBox = 29900101, kToken = 8011005, kRing = 1210001, kRobe = 5020001;

class Goods : public TestStage {
protected:
    // The class is set to 1 because the tests treat swords as wearable and the staff as another
    // class's weapon.
    Goods() {
        DataGlobal().myCategory = 1;
        Modules::init("bag");
        Modules::init("role");
    }
    // With bagid 1 and no loadposition the record counts as lying in the bag. The id must not be
    // 0, or buttonsOf would return nothing for it.
    static p_goods goods(int type, int num = 1) {
        return {.id = 5, .typeid_ = type, .num = num, .bagid = 1, .position = 1, .name = "x"};
    }
    // Each caption is followed by a bar, so one comparison covers both the choice and the order of
    // buttons, and an empty string means that there are none.
    static std::string buttons(const p_goods& record) {
        std::string out;
        for (const auto& button : GoodsTip::buttonsOf(GoodsModel(record))) out += button.text + "|";
        return out;
    }
};

TEST_F(Goods, WhatTheServerHasAndNoTableKnowsIsSeen) {
    EXPECT_EQ(GoodsModel(987654321).getImgPath(), "#common/1.png");
    EXPECT_EQ(GoodsModel().getImgPath(), "") << "an empty cell";
}

TEST_F(Goods, TheTooltipOffersWhatCanBeDoneWhereTheItemLies) {
    Scope chat, stalls;
    // One below the 60 that mayTrade demands, so the stall button stays away at first even though
    // its event has a listener.
    myRole().attr.level = 59;
    EXPECT_EQ(buttons(goods(kSword)), "使 用|卖出|丢 弃|") << "nobody listens to the others yet";
    Dispatcher::addEventListener(chat, EventType::REQUEST_SHOW_EQUIP, [] {});
    Dispatcher::addEventListener(stalls, EventType::REQUEST_PUT_STALL_EQUIP, [] {});
    EXPECT_EQ(buttons(goods(kSword)), "使 用|展 示|卖出|丢 弃|");
    myRole().attr.level = 60;
    EXPECT_EQ(buttons(goods(kSword)), "使 用|上 架|展 示|卖出|丢 弃|");
    // At level 60 binding is the one thing left that forbids the stall.
    p_goods bound = goods(kSword);
    bound.bind = true;
    EXPECT_EQ(buttons(bound), "使 用|展 示|卖出|丢 弃|");
    p_goods worn = goods(kSword);
    // Any loadposition other than 0 means worn, which moves the item from the bag's list of
    // buttons to the role's.
    worn.bagid = 0, worn.loadposition = 101;
    EXPECT_EQ(buttons(worn), "卸 下|展 示|");
    EXPECT_EQ(buttons(goods(kPotion, 1)), "使 用|丢 弃|展 示|出 售|");
    // Splitting needs more than 5 in the pile: 1 does not offer it, 6 does.
    EXPECT_EQ(buttons(goods(kPotion, 6)), "使 用|拆 分|丢 弃|展 示|出 售|");
    // Neither worn, nor in bag 1, nor in bag 6: no list applies.
    p_goods inMail = goods(kPotion);
    inMail.bagid = 0;
    EXPECT_EQ(buttons(inMail), "");
}

TEST_F(Goods, WhatIsWornIsPutOnAndARingLeadsToItsWindow) {
    std::string done;
    Scope scope;
    Dispatcher::addEventListener(scope, EventType::REQUEST_LOAD_EQUIP, [&](int64_t) { done += "worn "; });
    Dispatcher::addEventListener(scope, EventType::OPEN_CLOSE_SPECIAL_RING_VIEW,
                                 [&](const ItemWindow& ring) { done += "ring" + std::to_string(ring.index) + " "; });
    Dispatcher::addEventListener(scope, EventType::WARDROBE_LOAD,
                                 [&](int64_t type) { done += "garment" + std::to_string(type) + " "; });
    // The sword and the token ask to be worn by id, the ring opens its window, and the robe is
    // sent by type. The 5 after "ring" is the index derived from its kind, not the record's id,
    // which happens to be 5 too.
    for (const int type : {kSword, kToken, kRing, kRobe}) {
        GoodsModel item(goods(type));
        // front() needs at least one button, which the listeners above provide. The temporary
        // vector lives until the whole statement ends, so the call is still valid.
        GoodsTip::buttonsOf(item).front().click(item);
    }
    EXPECT_EQ(done, "worn worn ring5 garment5020001 ");
}

/// The captions of a card, from the top down.
std::vector<std::string> captionsOf(const GoodsModel& goods) {
    std::vector<std::pair<std::string, PicturePtr>> known;
    for (const char* name :
         {"mingke", "baseatt", "deify_attr", "jingyingatt", "suit_attr", "des", "xilian", "tipin_suit", "ronglianatt",
          "randomattr", "yuanjing", "yuanjing_suit", "current", "next", "full"})
        known.push_back({name, Pictures::find("#background/title_" + std::string(name) + ".png")});
    // This file name does not follow the pattern of the others, so the loop cannot build it.
    known.push_back({"baoshi", Pictures::find("#background/titile_baoshi.png")});
    GoodsTipText text(370);
    GoodsTip::writeSections(goods, text);
    std::vector<std::string> out;
    // A std::function, because the lambda has to call itself. A node is read before its children
    // and these in their stored order, which gives the order of the captions.
    const std::function<void(const Node&)> read = [&](const Node& node) {
        if (auto* picture = dynamic_cast<const Sprite*>(&node))
            for (const auto& [name, caption] : known)
                if (caption && caption == picture->getPicture()) out.push_back(name);
        // The item set has no caption picture. writeItemSet starts it with the set's name in these
        // brackets, so the text is looked for instead.
        if (node.getText().starts_with("【锦绣山河")) out.push_back("set");
        for (const auto& child : node.getChildren()) read(*child);
    };
    read(text);
    return out;
}

TEST_F(Goods, ACardTellsEverythingInItsOrder) {
    Modules::init("suit");
    Modules::init("gradeSetTip");
    const p_goods plain = goods(kGodSword);
    EXPECT_EQ(captionsOf(GoodsModel(plain)), (std::vector<std::string>{"baseatt", "baoshi"}));
    p_goods all = plain;
    // Each of these fields, and each list below, stands for something added to the piece that the
    // plain sword lacks.
    all.loadposition = 101, all.shenhua_level = 2, all.tipin_level = 2, all.ronglian = 2, all.fuling_level = 3;
    all.alchemist_prop_list = {{1, 50, 3}};
    all.moyin_attr_list = {{100102, 200}};
    // No list of suits comes with the stone, so writeFurSuit makes one up with 0 of 10 pieces, and
    // the suit's caption still appears.
    all.fursuit_stone_list = {{.type_id = 20041301, .grade = 1, .kind = 413}};
    GoodsModel piece(all);
    // The table's row is shared, so a copy is altered and the model pointed at it. The copy has to
    // live as long as the model is read.
    itemVORow row = *piece.itemConfig;  // other pieces than swords have these
    row.kind = 188, row.suitId = 1, row.crit = 5;
    piece.itemConfig = &row;
    EXPECT_EQ(captionsOf(piece), (std::vector<std::string>{"mingke", "baseatt", "deify_attr", "jingyingatt", "baoshi",
                                                           "suit_attr", "xilian", "tipin_suit", "ronglianatt", "set",
                                                           "randomattr", "yuanjing", "yuanjing_suit"}));
}

TEST_F(Goods, AGarmentTellsWhatTheNextOneOfItsKindBrings) {
    Modules::init("wardrobe");
    auto& wardrobe = WardrobeModel::getInstance();
    const auto power = [&] { return wardrobe.getOneClothesPower(kRobe); };
    const int first = power();
    const std::vector<std::string> expected[] = {{"current"}, {"current", "next"}, {"current", "next"}, {"full"}};
    // The counter is both the garment's level and the index into expected. At 0 nothing is owned
    // and change is not called.
    for (int has = 0; has <= 3; ++has) {
        if (has > 0) wardrobe.change({{.type_id = kRobe, .kind = 502, .fashion_level = has}}, {});
        auto captions = captionsOf(GoodsModel(kRobe));
        // Were there too few captions, resize would fill up with empty strings and the comparison
        // would still fail.
        captions.resize(expected[has].size());  // its description and its set follow
        EXPECT_EQ(captions, expected[has]) << has;
    }
    EXPECT_GT(power(), first);
    wardrobe.change({}, {{.type_id = kRobe}});
    EXPECT_EQ(power(), first) << "taken away";
}

TEST_F(Goods, AnArtifactIsOnlySharedWhileSharingIsOpen) {
    Scope windows;
    Dispatcher::addEventListener(windows, EventType::M_HORCRUX_PUTON_PUTOUT, [] {});
    p_goods artifact{.id = 5, .typeid_ = 1420001, .num = 1, .bagid = 1};
    EXPECT_EQ(buttons(artifact), "穿 戴|");
    // A listener for sharing replaces the whole list, so the button for wearing disappears.
    Dispatcher::addEventListener(windows, EventType::M_HORCRUX_SHARE, [] {});
    EXPECT_EQ(buttons(artifact), "分 享|");
    // An id of 0 usually means no buttons; a shared artifact is the exception.
    artifact.id = 0;
    EXPECT_EQ(buttons(artifact), "分 享|") << "one of the list, not a thing of its own";
}

TEST_F(Goods, ATapTellsWhatItIsAndADragDoesNot) {
    auto* cell = put(make<GoodsItem>(goods(kSword), GoodsItem::Options{.clickEnable = true}), {300, 300});
    frames();
    // Tells whether a tip opened, and removes it so that the next press starts without one.
    const auto pressAndMove = [&](float way) {
        Touches::down(0, {340, 340});
        Touches::move(0, {340 + way, 340});
        Touches::up(0, {340 + way, 340});
        frames();
        Node* tip = Drive::find("GoodsTip");
        if (tip) tip->removeSelf();
        return tip != nullptr;
    };
    // A move of 20 still counts as a tap and one of 26 does not, so the limit lies between them.
    EXPECT_TRUE(pressAndMove(20));
    EXPECT_FALSE(pressAndMove(26));
    int asked = 0;
    // A callback of the cell's own takes the place of the tooltip, hence the false although the
    // finger stays put.
    cell->setClickCallback([&](GoodsModel& what) { asked = what.p_goods.typeid_; });
    EXPECT_FALSE(pressAndMove(0));
    EXPECT_EQ(asked, kSword);
}

TEST_F(Goods, ATooltipOutlivesTheCellItCameFrom) {
    int64_t used = 0;
    Scope scope;
    Dispatcher::addEventListener(scope, EventType::REQUEST_DELETE, [&](int64_t id) { used = id; });
    {
        // The model dies with this block, while the view keeps its own copy for the click that
        // follows.
        GoodsModel shortLived(goods(kSword));
        GoodsTip::showGoodsTip(&shortLived);
    }
    frames(0.5f);
    EXPECT_EQ(Drive::perform("tap \"GoodsTip/丢 弃\"", [] { frames(0.02f); }), "");
    EXPECT_EQ(used, 5);
    EXPECT_EQ(Drive::find("GoodsTip"), nullptr);
}

TEST_F(Goods, ATooltipLiesAboveWhatItsCellIsPartOf) {
    for (Node* layer : {LayerManager().windowLayer, LayerManager().topLayer}) {
        Node* cell = layer->addChild(ui::newGoodsItem(kSword), {200, 200});
        cell->setName("reward");
        frames(0.1f);
        EXPECT_EQ(Drive::perform("tap reward", [] { frames(0.02f); }), "");
        Node* tip = Drive::find("GoodsTip");
        ASSERT_TRUE(tip);
        EXPECT_EQ(tip->getParent(), layer);
        tip->removeSelf();
        // Both rounds use the name "reward", so the first cell must go before the second is
        // searched for.
        cell->removeSelf();
    }
}

TEST_F(Goods, BetterIsWhatTheRoleMayWearAndIsStronger) {
    const auto better = [](int type, int level = 0) {
        p_goods record = goods(type);
        record.level = level;
        return GameUtil::isHaveBestEquip(GoodsModel(record));
    };
    EXPECT_TRUE(better(kWeakSword)) << "the slot is free";
    EXPECT_FALSE(better(kStaff)) << "of another class";
    p_goods worn = goods(kSword);
    worn.loadposition = 101, worn.level = 3;
    myRole().loadEquip(worn);
    EXPECT_FALSE(better(kWeakSword));
    // The same sword at the same level is no gain; the level decides only between equals, as 4
    // against 3 below.
    EXPECT_FALSE(better(kSword, 3));
    EXPECT_TRUE(better(kSword, 4)) << "as strong, but of a higher level";
}

TEST_F(Goods, NamesAndShares) {
    EXPECT_EQ(GameUtil::getNameWithRonglian("剑", 1), "稀有·剑");
    EXPECT_EQ(GameUtil::getNameWithRonglian("剑", 99), "剑");
    EXPECT_EQ(GameUtil::getNameWithSuit("剑", true, 5), "【神5级】剑");
    EXPECT_EQ(GameUtil::getNameWithSuit("剑", true, 0), "【神】剑");
    EXPECT_EQ(GameUtil::getNameWithSuit("剑", false, 5), "剑");
    const GoodsModel staff(kStaff), sword(kSword);
    using Attr = std::pair<std::string_view, int>;
    // The share is in ten-thousandths and rounded up: an attack of 100 would give (30100 + 9999) /
    // 10000 = 4, not 3.
    EXPECT_EQ(GameUtil::getSmeltAttr(*sword.itemConfig, {"attack", "magic", "daoshu"}, 301),
              Attr("attack", (sword.itemConfig->attack * 301 + 9999) / 10000));
    EXPECT_EQ(GameUtil::getSmeltAttr(*staff.itemConfig, {"attack", "magic", "daoshu"}, 300).first, "magic");
    EXPECT_EQ(GameUtil::getSmeltAttr(*sword.itemConfig, {"crit"}, 20), Attr("crit", 20));
    const auto all = GameUtil::getGiftGoodsIdByGiftId({1, kBox});
    // An assertion that stops the test, since back() on an empty vector is undefined.
    ASSERT_EQ(all.size(), 5u) << "gifts that do not exist are left out";
    EXPECT_EQ(all.back(), (GameUtil::GiftGoods{24000101, 20, false, 24000101}));
}

}  // namespace
