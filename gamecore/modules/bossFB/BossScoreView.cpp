/*
 * Shows the stars that boss scores light: a sky with pages of twelve on the left, the sums and the
 * price of the next star on the right. The constructor builds the nodes without data. onEnter()
 * subscribes, asks the server for the level and calls refresh(), which fills the texts and has the
 * pages drawn again by fillPage() and addStar(). Taps on a star and on the button end in ask();
 * the stars change only when the server's answer changes the level in BossScoreModel.
 */
#include "gamecore/modules/bossFB/BossScoreView.h"

#include <algorithm>
#include <cmath>

#include "engine/node/Action.h"
#include "gameconfig/bossScore.h"
#include "gameconfig/shop2.h"
#include "gamecore/common/MoneyLabel.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/exchangeShop/ExchangeShopModel.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/shop/ShopEvents.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/PageTableview.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/ui.h"
#include "proto/bossfb.h"

namespace {

constexpr float kSky = 424;
constexpr int kScrollOffer = 2001053, kRules = 45;
constexpr const char* kBeasts[] = {"青龙", "白虎", "朱雀", "玄武"};
constexpr const char* kAttacks[] = {"攻击:", "魔法:", "道术:"};

BossScoreModel& model() { return BossScoreModel::getInstance(); }
// A category outside 1 to 3 is pulled to the nearest one, so the index stays within the three
// captions.
const char* attackName() { return kAttacks[std::clamp(myRole().attr.category, 1, 3) - 1]; }
Color met(bool yes) { return yes ? ui::color::green : ui::color::red; }

/// What one star gives and asks; goes with the next touch.
class StarTip : public BaseLayer {
public:
    // The tip is written once, for the level, score and rebirths of this moment. It doesn't follow
    // later changes, so the view removes it when the level moves.
    explicit StarTip(const bossScoreRow& row) : BaseLayer({.swallow = false}) {
        constexpr Size kSize{250, 216};
        setContentSize(kSize);
        addChild(ui::new9Spr("#common/infoBj.png", kSize), getBox().center(), -1);
        const int lit = model().level.value_or(0);
        float y = kSize.height - 26;
        // Each call writes one line and moves y down by 28, so an attribute that is left out
        // leaves no gap. Six lines start at 190 and end at 50, within the height of 216.
        const auto line = [&](const std::string& caption, const std::string& value, Color color) {
            Node* text = addChild(make<MultiLabel>(MultiLabel::Parts{{caption, ui::color::def}, {value, color}},
                                                   MultiLabel::Options{.fontSize = 18}),
                                  {18, y});
            text->setAnchorPoint({0, 0.5f});
            y -= 28;
        };
        const std::string place = "[" + std::to_string(row.level) + "]";
        line(kBeasts[std::clamp(row.type, 1, 4) - 1] + place, row.level <= lit ? "  【已激活】" : "  【未激活】",
             met(row.level <= lit));
        if (row.attack) line(attackName(), "+" + std::to_string(row.attack), ui::color::green);
        if (row.defence) line("防御:", "+" + std::to_string(row.defence), ui::color::green);
        if (row.mofang) line("魔防:", "+" + std::to_string(row.mofang), ui::color::green);
        line("需要转生:", std::to_string(row.needGrade) + "转", met(myRole().attr.grade >= row.needGrade));
        line("消耗积分:", std::to_string(row.needScore), met(BossScoreModel::getBossScore() >= row.needScore));
    }
    // Returning false leaves the touch to what lies below, so one tap can close this tip and press
    // another star. As the tip removes itself here, the view must not count on it still being
    // there.
    bool onTouchBegan(const Touch& touch) override {
        if (!isHit(touch.at)) removeSelf();
        return false;
    }
};

}  // namespace

BossScoreView::BossScoreView(Size room) {
    setContentSize(room);
    sky_ = addChild(ui::newNode({kSky, room.height}));
    sky_->setName("sky");
    sky_->addChild(ui::newScene("#talent/point_sky.png", {kSky, room.height}, {12, 8, 30, 140}),  // stars need the dark
                   sky_->getBox().center(), -3);
    const Size page{room.width - kSky - 6, room.height};
    info_ = addChild(ui::newNode(page), {kSky + 6, 0});
    info_->setName("info");
    info_->addChild(ui::newPage(page), info_->getBox().center(), -2);

    Layout layout("BossScoreView");
    const TextStyle title{.size = 28, .color = ui::color::gold, .face = Face::Title, .stroke = 1};
    beast_ = layout.add(sky_, ui::newLabel("", title), "beastName", 1);
    const Size sky = sky_->getContentSize();
    // Starts with one page. refresh() hands flushView() the page of the next star, so the pager
    // grows as stars are lit.
    pages_ = sky_->addChild(std::make_unique<PageTableview>(
        TableView::Options{.count = 1, .viewSize = sky, .cellSize = sky, .horizontal = true},
        TableView::Cells{.create = [sky] { return ui::newNode(sky); },
                         .update = [this](Node& page, int index) { fillPage(page, index); }}));
    pages_->setPageChangedHandler([this](int page) { turned(page); });
    leftPageBtn_ = layout.add(sky_, ui::newCustomButton({"#bossScore/prev.png"}), "leftPage", Vec2{0.5f, 0.5f}, 2);
    leftPageBtn_->onClick([this] { turn(-1); });
    rightPageBtn_ = layout.add(sky_, ui::newCustomButton({"#bossScore/next.png"}), "rightPage", Vec2{0.5f, 0.5f}, 2);
    rightPageBtn_->onClick([this] { turn(1); });

    rank_ = layout.add(info_, ui::newLabel("", title), "rank", Vec2{0, 0.5f});
    const auto text = [&](const char* words, const char* place, float size, Color color) {
        layout.add(info_, ui::newLabel(words, {.size = size, .color = color}), place, Vec2{0, 0.5f});
    };
    // A line has three parts: caption, value and picture. refresh() writes the first two by their
    // numbers 1 and 2, so their order here matters.
    const auto fact = [&](const char* place, const std::string& icon = "") {
        return layout.add(info_, make<MultiLabel>(MultiLabel::Parts{{"", ui::color::def}, {""}, {.picture = icon}}),
                          place, Vec2{0, 0.5f});
    };
    // The bands are 28 high and placed 14 below the middle of the line they lie behind. They go to
    // every second row, for stripes.
    for (const char* band : {"attr1", "cost1", "cost3"})
        info_->addChild(ui::newLayer({page.width - 32, 28}, {0, 0, 0, 60}), Vec2{16, layout.at(band).y - 14}, -1);
    layout.add(info_, ui::newCaption("累计加成", 24), "attrTitle", Vec2{0, 0.5f});
    constexpr const char* kAttributes[] = {"attr1", "attr2", "attr3", "attr4"};
    constexpr const char* kCosts[] = {"cost1", "cost2", "cost3", "cost4"};
    // The first two costs are scores and get no picture; the last two are coins and carry the
    // silver icon.
    for (size_t i = 0; i < 4; ++i)
        attributes_[i] = fact(kAttributes[i]),
        costs_[i] = fact(kCosts[i], i < 2 ? "" : MoneyLabel::iconOf(Money::Silver));
    layout.add(info_, ui::newCaption("激活下一颗星", 24), "costTitle", Vec2{0, 0.5f});
    layout.add(info_, ui::newCaption("积分来源", 24), "sourcesTitle", Vec2{0, 0.5f});
    text("1、击杀BOSS可获得积分卷轴\n2、每日在线礼包\n3、商城购买积分卷轴", "sources", 17, ui::color::plain);
    buyBtn_ = layout.add(info_, ui::newRedButton("激  活"), "buyBtn");
    buyBtn_->onClick([this] { levelUp(); });
    layout.add(info_, ui::newHelpButton(kRules), "helpBtn");
}

// Listens for whatever can change a colour or the button: the level, this one kind of score, and
// both kinds of coins, since getCoins() adds them up. It draws at once with what is known and
// again when the level arrives.
void BossScoreView::onEnter() {
    model().registerModelChanged(scope, &BossScoreModel::level, [this] { refreshSoon(); });
    ExchangeShopModel::getInstance().update_score.connect(scope, [this](int type) {
        if (type == BossScoreModel::kScore) refreshSoon();
    });
    Dispatcher::addEventListener(scope, EventType::ROLE_SILVER_CHANGED, [this] { refreshSoon(); });
    Dispatcher::addEventListener(scope, EventType::ROLE_BSILVER_CHANGED, [this] { refreshSoon(); });
    ProtoManager::send(m_boss_score_info_tos{});
    refresh();
}

// An unknown level is drawn as 0 stars. It can be called at any time after the constructor, since
// it only rewrites nodes that exist.
void BossScoreView::refresh() {
    const int level = model().level.value_or(0);
    rank_->setString("星位 " + std::to_string(level) + " / " +
                     std::to_string(BossScoreModel::kPages * BossScoreModel::kStarsOnPage));
    const auto sum = BossScoreModel::getAttrValues(level);
    const auto show = [](MultiLabel* line, const char* caption, const std::string& value, Color color) {
        line->setString(caption, 1);
        line->setString(value, 2);
        line->setColor(color, 2);
    };
    const auto gain = [](int64_t value) { return "+" + std::to_string(value); };
    if (level) show(attributes_[0], attackName(), gain(sum.attack), ui::color::green);
    else show(attributes_[0], "", "暂无加成", ui::color::plain);
    show(attributes_[1], "防御:", gain(sum.defence), ui::color::green);
    show(attributes_[2], "魔防:", gain(sum.magicDefence), ui::color::green);
    show(attributes_[3], "战斗力：", gain(sum.power), ui::color::green);
    // With no star lit the first line says that there is no bonus yet, and the other three would
    // only show +0.
    for (size_t i = 1; i < std::size(attributes_); ++i) attributes_[i]->setVisible(level > 0);

    const auto* next = model().getNextLevelData();
    const auto check = model().checkNext();
    // Both halves are needed: before the server has told the level there is no next star either,
    // and the panel would claim that everything is lit.
    const bool isHighest = model().level && !next;
    show(costs_[0], isHighest ? "" : "下级消耗积分:",
         isHighest ? "BOSS积分已是最高等级" : std::to_string(next ? next->needScore : 0),
         isHighest ? ui::color::red : ui::color::plain);
    show(costs_[1], "当前拥有积分:", std::to_string(BossScoreModel::getBossScore()), met(check.hasScore));
    show(costs_[2], isHighest ? "" : "消耗金币:", isHighest ? "" : std::to_string(next ? next->cost_silver : 0),
         ui::color::plain);
    costs_[2]->setVisible(!isHighest);
    show(costs_[3], "拥有金币:", std::to_string(BossScoreModel::getCoins()), met(check.hasCoins));
    // checkNext() passes when no star is left, so the highest level has to grey the button by
    // itself.
    buyBtn_->setGrey(isHighest || !check.passes());

    if (shownLevel_ != level && tip_) tip_->removeSelf();  // it says "not lit"
    // a new star turns to its page; anything else leaves the page that one looks at
    pages_->flushView(BossScoreModel::pageOf(level));
    // The jump comes after flushView() because the page may be new: from level 11 to 12 the page
    // goes from 1 to 2. The exchange remembers the level, so a change of coins alone doesn't turn
    // the page.
    if (std::exchange(shownLevel_, level) != level) pages_->jumpToPage(BossScoreModel::pageOf(level));
}

// Clears the page first, since it is filled again at each refresh and the stars would pile up.
// Pages count from 1: page 2 holds stars 13 to 24.
void BossScoreView::fillPage(Node& page, int index) {
    page.removeAllChildren();
    const std::string beast = "#bossScore/beast" + std::to_string(index) + ".png";
    page.addChild(ui::newSpr(beast), page.getBox().center(), -2)->setOpacity(50);
    const int first = (index - 1) * BossScoreModel::kStarsOnPage + 1;
    for (int star = first; star < first + BossScoreModel::kStarsOnPage; ++star) addStar(page, star);
}

// The tip belongs to a star of the page that was left, so it goes. The arrows vanish at both ends,
// which keeps turn() from asking for page 0 or 5.
void BossScoreView::turned(int page) {
    if (tip_) tip_->removeSelf();
    beast_->setString(kBeasts[page - 1]);
    leftPageBtn_->setVisibleEnable(page > 1);
    rightPageBtn_->setVisibleEnable(page < BossScoreModel::kPages);
}

void BossScoreView::addStar(Node& page, int star) {
    Layout places("BossScoreItem");
    const std::string name = "ballBtn" + std::to_string(star);
    const int level = model().level.value_or(0);
    const Vec2 at = places.at(name);
    // The first star of a page has no line, as the one before it is on another page: for 13, (13 -
    // 1) % 12 is 0. Star 14 gets a line from 13.
    if ((star - 1) % BossScoreModel::kStarsOnPage) {
        const Vec2 from = places.at("ballBtn" + std::to_string(star - 1));
        // The line lies halfway between the two stars and is as long as their distance. For 30 to
        // the right and 30 up it is about 42.4 long and turned by -45 degrees; the minus is there
        // because rotation runs the other way round than the angle from atan2.
        const float dx = at.x - from.x, dy = at.y - from.y;
        Node* line = page.addChild(ui::new9Spr("#bossScore/line.png", {std::hypot(dx, dy), 4}),
                                   {(at.x + from.x) / 2, (at.y + from.y) / 2}, -1);
        line->setRotation(-std::atan2(dy, dx) * 180 / 3.14159265f);
        line->setOpacity(star <= level ? 255 : 70);
    }
    // The next star has to exist before checkNext() means anything. On a page of lit stars, or
    // while something is lacking, no ring is drawn.
    const bool isNext = star == level + 1 && model().getNextLevelData() && model().checkNext().passes();
    if (isNext) {
        Node* ring = page.addChild(ui::newSpr("#common/guidescale.png"), at, 1);
        // Brings the ring to a width of 74 whatever the size of its picture. The pulse below is
        // relative to this, so it swells to about 85 and back.
        const float fit = 74 / ring->getContentSize().width;
        ring->setScale(fit);
        ring->runAction(
            action::forever(action::sequence(action::scaleTo(0.6f, fit * 1.15f), action::scaleTo(0.6f, fit))));
    }
    // The order 2 puts the ball above the ring at 1 and the lines at -1. Its name carries the
    // star's number over all pages, which is also how press() finds its place.
    UIButton* ball =
        places.add(&page, ui::newCustomButton({star <= level ? "#bossScore/star_on.png" : "#bossScore/star_off.png"}),
                   name, Vec2{0.5f, 0.5f}, 2);
    ball->onClick([this, star] { press(star); });
}

// Shows the tip for whichever star was tapped, lit or not. Only the star right after the level is
// asked for; at level 5, star 6 asks, star 7 brings the notice about the order, and star 3 just
// shows its tip.
void BossScoreView::press(int star) {
    if (const auto* row = gameconfig::bossScore[star]) {
        const Vec2 at = Layout("BossScoreItem").at("ballBtn" + std::to_string(star));
        if (tip_) tip_->removeSelf();
        tip_ = addChild(make<StarTip>(*row), 5);
        tip_->setAnchorPoint({0, 0});
        // 108 is half the tip's height, which centres it on the star. A star at height 100 would
        // put it at -8, so it is raised to 6; to the right it starts no further than the edge of
        // the sky.
        tip_->setPosition(std::min(at.x + 30, kSky), std::clamp(at.y - 108, 6.f, 220.f));
    }
    const int level = model().level.value_or(0);
    // Sent without looking at score, coins or rebirths: the tap leaves the decision to the server,
    // while levelUp() explains some of the lacks first.
    if (star == level + 1) ask();
    else if (star > level) NotifyOnScreen::add("请按顺序激活！");
}

void BossScoreView::turn(int by) {
    const int page = pages_->getCurPageIndex();
    // Going forward needs the page in sight to be full: on page 1 level 11 is refused, as 11 < 12,
    // and level 12 may pass. Going back is free.
    if (by > 0 && model().level.value_or(0) < page * BossScoreModel::kStarsOnPage)
        return NotifyOnScreen::add("当前等级未满，无法查看下一页！");
    pages_->jumpToPage(page + by);
}

// The order of the cases decides what the player hears. Too little score leads to the shop even if
// coins or rebirths lack as well; the notice about rebirths comes only when nothing else is
// missing. Too few coins are sent on like a star that can be paid for, and the server answers.
void BossScoreView::levelUp() {
    if (model().level && !model().getNextLevelData()) return NotifyOnScreen::add("BOSS积分已是最高等级");
    const auto check = model().checkNext();
    const auto* offer = gameconfig::shop3[kScrollOffer];
    // Without a row for the scroll there is nothing to sell, and the request goes out instead.
    if (!check.hasScore && offer)
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOODS_BUY_VIEW, OpenGoodsBuy{.data = *offer, .isBind = true});
    else if (check.hasScore && check.hasCoins && !check.hasGrade)
        NotifyOnScreen::add("转生等级不足，请先提升转生等级~");
    else ask();
}

// The star and the button share this one sender, so a quick second tap doesn't pay for another
// star, whichever of the two it hits.
void BossScoreView::ask() { ask_.send(m_boss_score_level_up_tos{}); }
