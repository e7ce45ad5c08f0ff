/*
 * Makes four pages for a young server's events, each built from the Place that it is given. The
 * weapon page sells one pack and follows the shop's state. The castle and contest pages are fixed,
 * and their buttons dispatch events that open other windows. The login page is the seven-day
 * window, scaled to fit its place.
 */
#include "gamecore/modules/openServerGift/PassionPages.h"

#include <algorithm>

#include "engine/node/Action.h"
#include "engine/node/Shapes.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/openServerGiftVO.h"
#include "gameconfig/shop2.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/HeroStage.h"
#include "gamecore/common/goods/GoodsRules.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/figures/AnimationManager.h"
#include "gamecore/figures/AnimationView.h"
#include "gamecore/figures/Doll.h"
#include "gamecore/figures/PlayerFigure.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/openServerGift/PassionEvents.h"
#include "gamecore/modules/openServerGift/SevenDayLoginView.h"
#include "gamecore/modules/ranking/RankingEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/shop/HookShops.h"
#include "gamecore/modules/shop/PriceTag.h"
#include "gamecore/ui/ui.h"

namespace {

/// The pack of the first three days: its price and what it holds.
class WeaponPage : public EventPage {
public:
    explicit WeaponPage(const Place& place) : EventPage(place) {
        constexpr float kFoot = 112, kAround = 16;
        const Size size = place.size;
        addChild(ui::new9Spr("#rewardSquare/arms.png", size), Vec2{size.width / 2, size.height / 2}, -2);
        addChild(ui::new9Spr("#common/smallBj.png", {size.width, kFoot}), Vec2{size.width / 2, kFoot / 2}, -1);
        constexpr Size kHammer{270, 290};
        // Half way up the space that the foot leaves free, 12 higher to make room for the caption
        // below.
        const Vec2 middle{0.4f * size.width, (size.height + kFoot) / 2 + 12};
        Node* light = addChild(ui::newNode({}), middle, -1);
        AnimationManager::showEffect(light, {.id = "leishenzhichui2", .at = {0, -20}, .blend = true});
        Node* hammer = addChild(ui::newSpr("#shenqi/hammer3.png"), middle, -1);
        hammer->setScale(0.88f);
        // Both moves are relative, so they must cancel out: 8 up and 8 down, or the hammer would
        // drift a little with each round.
        hammer->runAction(action::forever(action::sequence(action::moveBy(1.6f, {0, 8}, Ease::SineOut),
                                                           action::moveBy(1.6f, {0, -8}, Ease::SineOut))));
        // A node of its own over the picture, so the place to tap neither floats nor shrinks with
        // the hammer.
        auto* blade = addChild(ui::newHotArea(kHammer), middle);
        addChild(ui::newLabel("神器预览", {.size = 20, .color = ui::color::gold, .stroke = 2}),
                 Vec2{middle.x, kFoot + 20});
        blade->setName("blade");
        blade->onClick([] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SHENG_QI_TIPS_VIEW, kOpen); });
        const auto& packs = gameconfig::openServerGiftVO2[kGroup];
        // Without a pack only the picture remains. buy_ stays null then, and show relies on that
        // to leave before it touches pack_.
        if (packs.empty()) return;
        // Only the first pack of the group is offered here.
        pack_ = packs.front();
        const int own[] = {pack_->goodsId1, pack_->goodsId2, pack_->goodsId3};
        // The player's class picks the goods, so class 3 gets goodsId3; the clamp keeps the index
        // within the three.
        offer_ = gameconfig::shop3[own[std::clamp(DataGlobal().myCategory, 1, 3) - 1]];
        constexpr float kWide = 480;
        // If the shop has no such goods, the contents, wearer and name are left out; price and
        // button still come, and buy checks offer_ again.
        if (offer_) {
            const auto inside = GameUtil::getGiftByCategory({offer_->typeId});
            addChild(make<RewardRow>(GoodsList(inside), RewardRow::Options{.width = kWide}),
                     Vec2{kAround + kWide / 2, kFoot / 2});
            addWearer(inside, {size.width * 0.2f, kFoot + 16});
            const Vec2 name{size.width * 0.79f, (size.height + kFoot) / 2 + 18};
            addChild(ui::new9Spr("#common/nameband.png", {300, 52}), name);
            addChild(ui::newCaption(std::string(offer_->goodName), 32), name)->setAnchorPoint({0.5f, 0.5f});
            addChild(ui::newLabel("神器远古之锤的进阶材料", {.size = 22, .color = ui::color::white, .stroke = 2}),
                     name - Vec2{0, 44});
        }
        auto* price =
            addChild(make<PriceTag>(PriceTag::Options{.fontSize = 24, .centered = true}), Vec2{size.width - 142, 70});
        // Taken from the pack's row and not from the offer, so it can be shown without one.
        price->show(Money::Gold, pack_->nowPrice);
        buy_ = addChild(ui::newRedButton("购 买"), Vec2{size.width - 100, 38});
        buy_->setName("buy");
        buy_->setCoolingTime(1);
        buy_->onClick([this] { buy(); });
    }
    void onEnter() override {
        EventPage::onEnter();
        // Any change in the shop redraws the page, whichever group it was for; so the answer to
        // the question below reaches the button too.
        HookShops::getInstance().changed.connect(scope, [this](int, int) { refresh(); });
        HookShops::ask(HookShops::kNewServer, kGroup);
    }

private:
    /// Who may buy it sees himself in it.
    void addWearer(const std::vector<GameUtil::GiftGoods>& pack, Vec2 feet) {
        constexpr int kWeapon = 101, kClothes = 102;
        p_skin skin;
        // If the pack holds two pieces of a kind, the later one is worn.
        for (const auto& piece : pack) {
            const auto* item = gameconfig::itemVO[piece.typeid_];
            if (item && item->kind == kWeapon) skin.weapon = piece.typeid_;
            if (item && item->kind == kClothes) skin.clothes = piece.typeid_;
        }
        if (!skin.clothes) skin = myRole().attr.skin;
        // If the player's own look has no clothes either, nobody is drawn.
        if (skin.clothes) addChild(make<Doll>(myRole().base.sex, skin, 0.9f), feet);
    }
    static constexpr int kGroup = PassionPages::kWeaponPacks, kDays = 3;
    // The third day still counts: 3 > 3 is false, and from day 4 on the sale is over.
    static bool isOver() { return GameUtil::getFewDaysAfterOpenSever() > kDays; }
    // Reads pack_ without a check, so it may be called only once the button exists, which is made
    // after pack_ is set.
    bool isSoldOut() const { return HookShops::getInstance().isSoldOut(HookShops::kNewServer, kGroup, pack_->id); }
    void show(const EventRecord&) override {
        if (!buy_) return;
        buy_->setString(isSoldOut() ? "已购买" : "购 买");
        // Grey stands for both reasons, while the text changes only for a pack already bought.
        buy_->setGrey(isSoldOut() || isOver());
    }
    void buy() const {
        // Both are asked again at the tap, because the days may have run out since the last show.
        // The end comes first, so after it even a buyer is told that the event is over.
        if (isOver()) return NotifyOnScreen::add("活动已结束");
        if (isSoldOut()) return NotifyOnScreen::add("您已经购买过了");
        if (offer_) HookShops::buy(HookShops::kNewServer, kGroup, offer_->goodsId);
    }

    // Rows of the config tables, only pointed to. offer_ can be null while pack_ is set, never the
    // other way round.
    const openServerGiftVORow* pack_ = nullptr;
    const shop2Row* offer_ = nullptr;
    UIButton* buy_ = nullptr;
};

/// The castle's lord takes one piece a day: a suit for each class.
class CastlePage : public EventPage {
public:
    explicit CastlePage(const Place& place) : EventPage(place) {
        constexpr const char* kSuits[] = {"战士战神套装", "法师圣魔套装", "道士真魂套装"};
        constexpr float kGap = 10, kFoot = 136;
        // Three columns and two gaps fill the width: 920 gives (920 - 20) / 3 = 300 for each, with
        // centres at 150, 460 and 770.
        const Size room{(place.size.width - 2 * kGap) / 3, place.size.height};
        const Size hall{room.width - 12, room.height - kFoot - 6};
        // Counts from 1 because i is also the class, for the look and for the event; only kSuits
        // needs i - 1.
        for (int i = 1; i <= 3; ++i) {
            const float x = room.width / 2 + float(i - 1) * (room.width + kGap);
            addChild(ui::new9Spr("#common/smallBj.png", room), Vec2{x, room.height / 2}, -1);
            auto* stage = addChild(make<HeroStage>(hall, 0.72f), Vec2{x, kFoot + hall.height / 2}, -1);
            const HeroLook hero = getClassLook(i, 9);
            stage->show(hero.sex, hero.skin);
            stage->setTurning(false);
            addChild(ui::newCaption(kSuits[i - 1], 24), Vec2{x, 108})->setAnchorPoint({0.5f, 0.5f});
            auto* look = addChild(ui::newBlueButton("查 看"), Vec2{x, 50});
            look->setName("suit" + std::to_string(i));
            // The title is copied into a string of its own, since the handler runs long after this
            // constructor. The index tells TaoZhuangView whose pieces to list and who may claim
            // them.
            look->onClick([i, title = std::string(kSuits[i - 1])] {
                Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_TAO_ZHUANG_VIEW, OpenTaoZhuang{{.index = i}, title});
            });
        }
    }

private:
    // Nothing here depends on the record; who may take a piece is checked by TaoZhuangView at the
    // claim.
    void show(const EventRecord&) override {}
};

/// Whoever leads a ranking when the first days are over: a cup and ingots for three of them.
class ContestPage : public EventPage {
public:
    explicit ContestPage(const Place& place) : EventPage(place) {
        constexpr int kIngots = 404003;
        constexpr float kGap = 10, kHead = 44;
        // Columns as wide as the castle's, but lower by kHead, which keeps the headline above
        // them.
        const Size room{(place.size.width - 2 * kGap) / 3, place.size.height - kHead};
        addChild(ui::newCaption("榜上有名 元宝有份", 26), Vec2{place.size.width / 2, place.size.height - kHead / 2});
        // The rank chooses both the column and the picture: rank 2 stands in the middle with
        // cup2.png.
        for (const auto& [rank, name, count] : {std::tuple(1, "第一名", 5), {2, "第二名", 2}, {3, "第三名", 1}}) {
            const float x = room.width / 2 + float(rank - 1) * (room.width + kGap);
            addChild(ui::new9Spr("#common/smallBj.png", room), Vec2{x, room.height / 2}, -1);
            // Cuts the rays off at the column's edges, so that they do not shine into the next
            // one. Its origin is the column's lower left corner, and the cup's place counts from
            // there.
            Node* light = addChild(make<ClipNode>(room), Vec2{x - room.width / 2, 0});
            const Vec2 cup{room.width / 2, room.height - 92};
            light->addChild(ui::newRays(), cup)->setScale(0.45f);
            light->addChild(ui::newSpr("#rewardSquare/cup" + std::to_string(rank) + ".png"), cup);
            addChild(ui::newCaption(name, 26), Vec2{x, room.height - 184})->setAnchorPoint({0.5f, 0.5f});
            addChild(make<RewardRow>(std::vector<Reward>{{kIngots, count, true}},
                                     RewardRow::Options{.width = room.width - 24, .centered = true}),
                     Vec2{x, 124});
            auto* look = addChild(ui::newBlueButton("前往查看"), Vec2{x, 44});
            look->setName("rank" + std::to_string(rank));
            look->onClick([] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_RANKING_VIEW, kOpen); });
        }
    }

private:
    void show(const EventRecord&) override {}
};

}  // namespace

/// As in its own window, only smaller.
EventPage::Maker PassionPages::login() {
    return [](const EventPage::Place& place) {
        auto room = ui::newNode(place.size);
        const Size own = SevenDayLoginView::kSize;
        // The smaller ratio fits both ways: a place with half the width and the full height gives
        // 0.5. A larger place enlarges the page.
        const float scale = std::min(place.size.width / own.width, place.size.height / own.height);
        Node* page = room->addChild(make<SevenDayLoginView>(scale));
        // Held at the middle of its lower edge, so all the height to spare gathers above it.
        page->setAnchorPoint({0.5f, 0});
        page->setPosition(place.size.width / 2, 0);
        constexpr float kHeadline = 48;
        // Headline and button come only if more than 48 is left: a page 500 high at scale 0.8
        // takes 400, so a place of 460 leaves 60 and has them, while 440 leaves 40 and goes
        // without.
        if (const float high = own.height * scale; place.size.height - high > kHeadline) {
            const float middle = (high + place.size.height) / 2;
            room->addChild(ui::newCaption("七日相伴 天天有礼", 34), Vec2{place.size.width / 2, middle})
                ->setAnchorPoint({0.5f, 0.5f});
            auto* packs = room->addChild(ui::newBlueButton("开服礼包", {150, 52}), Vec2{place.size.width - 78, middle});
            packs->setName("packs");
            packs->onClick([] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SERVER_Gift_VIEW, kOpen); });
        }
        return room;
    };
}
EventPage::Maker PassionPages::weapon() { return EventPage::of<WeaponPage>(); }
EventPage::Maker PassionPages::castle() { return EventPage::of<CastlePage>(); }
EventPage::Maker PassionPages::contest() { return EventPage::of<ContestPage>(); }
