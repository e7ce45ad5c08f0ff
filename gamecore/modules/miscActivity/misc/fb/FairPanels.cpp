// What stands at the edge of the fair's two dungeons: the great beast's, and that of the little thieves.
#include "gameconfig/monsterVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/BossBaseView.h"
#include "gamecore/common/goods/CountTag.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/dungeon/DungeonEvents.h"
#include "gamecore/modules/dungeon/DungeonModel.h"
#include "gamecore/modules/dungeon/KillLine.h"
#include "gamecore/modules/dungeon/MapTime.h"
#include "gamecore/modules/shop/PriceTag.h"
#include "gamecore/modules/shop/ShopEvents.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/elements/Monster.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/ui/ui.h"
#include "proto/dungeon.h"
#include "proto/fair.h"

namespace {

constexpr int kGiantMap = 400006, kThievesMap = 400007, kFireworksMap = 400008, kBomb = 20503007;
constexpr float kLeft = 14, kLine = 25, kFirst = 207;

/// Lines of a fight that comes in waves.
class WavePanel : public BossBaseView {
public:
    explicit WavePanel(Options options) : BossBaseView(options) {}
    // The model reports only what changes from now on, so the run as it already stands is drawn
    // once by hand.
    void onEnter() override {
        BossBaseView::onEnter();
        DungeonModel::getInstance().registerModelChanged(scope, &DungeonModel::run, [this] { refresh(); });
        refresh();
    }

protected:
    virtual void show(const DungeonModel::Run& run) = 0;
    // Draws first, then looks whether the fight is over. An empty target list never counts as
    // over, whatever isCleared() says of it, so a run that has told no targets yet doesn't ask the
    // player to leave.
    void refresh() override {
        const auto& run = DungeonModel::getInstance().run;
        show(run);
        const bool isOver = !run.targets.empty() && run.isCleared();
        // std::exchange hands back the former value, so the tip is sent only on the step from not
        // over to over. Further news of a cleared run sends nothing, and unfinished targets in a
        // later refresh arm it again.
        if (!std::exchange(wasOver_, isOver) && isOver) Dispatcher::dispatchEvent(EventType::SHOW_GUIDE_TIP_LEAVE);
    }
    // The left end of the label is its anchor, so later texts of another length still begin at
    // kLeft. The layer keeps the label; the pointer is there for setting its text.
    HtmlLabel* addLine(int line, std::string text = {}, Color color = ui::color::white, float size = 18) {
        auto* label = getLayer()->addChild(
            make<HtmlLabel>(std::move(text), HtmlLabel::Options{.fontSize = size, .color = color, .stroke = 1.5f}),
            Vec2{kLeft, kFirst - kLine * float(line)});
        label->setAnchorPoint({0, 0.5f});
        return label;
    }

private:
    bool wasOver_ = false;
};

// One line for the wave and up to four for its targets, on a background that grows and shrinks
// with them. It also counts down on the screen before a later wave comes.
class KillBigBossFBInfoView : public WavePanel {
public:
    KillBigBossFBInfoView() : WavePanel({}) {
        wave_ = addLine(0);
        for (size_t i = 0; i < std::size(targets_); ++i) targets_[i] = addLine(int(i) + 1);
    }
    void onEnter() override {
        WavePanel::onEnter();
        Dispatcher::addEventListener(scope, EventType::NEXT_WAVE_BOSS, [this](const m_copy_next_wave_toc& m) {
            if (!hadTargets_ || m.secs) return;  // the first wave follows no other, and a boss is announced
            constexpr int kWarning = 3;          // seconds
            // Three timers are set at once: after 0 seconds it says 3, after 1 second 2, after 2
            // seconds 1. Each takes its own copy of `left`, as the loop is long done when they
            // fire.
            for (int left = kWarning; left > 0; --left)
                TimerManager::after(scope, float(kWarning - left),
                                    [left] { NotifyOnScreen::add("下一波的怪物来袭:" + std::to_string(left)); });
        });
    }

private:
    // Each call moves the history on by one, also a call that brings only a new kill count.
    // Entering with an empty run gives has = false, had = false; the first targets give has =
    // true, had = false, so a wave message handled then stays silent; the refresh after that gives
    // had = true and lets the countdown through.
    void show(const DungeonModel::Run& run) override {
        const std::string now = std::to_string(run.wave), all = std::to_string(run.waves);
        hadTargets_ = std::exchange(hasTargets_, !run.targets.empty());
        // While the wave is still 0 a fixed text for the first wave is shown, so nobody reads "0".
        wave_->setString(run.wave ? "波数：当前第" + now + "波 (" + now + "/" + all + ")" : "波数：当前第一波 (1/5)");
        size_t line = 0;
        // Targets beyond the fourth get no line. `line` outlives the loop because the height and
        // the clearing below go on from it.
        for (; line < std::min(run.targets.size(), std::size(targets_)); ++line)
            targets_[line]->setString(killLine("击杀", run.targets[line]));
        // Must come before the next loop, which drives `line` up to four. Here it is the number of
        // targets shown, and the 1 is for the wave: two targets take 3 * 25 = 75 below the space
        // above the first line.
        setBackgroundHeight(kSize.height - kHead - kFirst + kLine * float(line + 1));
        // A wave with fewer targets than the last would otherwise leave old ones standing below
        // its own.
        for (; line < std::size(targets_); ++line) targets_[line]->setString("");
    }
    HtmlLabel *wave_, *targets_[4];
    bool hasTargets_ = false, hadTargets_ = false;  // now, and before the last news
};

/// He also has bombs there.
class TuYeBossInfoView : public WavePanel {
public:
    // Builds the whole panel; two sources fill it afterwards. The run changes the wave and the
    // number of monsters left through show(), the bag changes the bomb cell and the button through
    // showBombs().
    TuYeBossInfoView() : WavePanel({.pad = -24}) {
        wave_ = addLine(0);
        left_ = addLine(1);
        // A click on the picture and one on the button both end in toss(), which looks into the
        // bag to decide between throwing and buying.
        bomb_ = getLayer()->addChild(
            make<GoodsItem>(p_goods{.typeid_ = kBomb, .num = 1},
                            GoodsItem::Options{.clickEnable = true, .clickCallback = [this](GoodsModel&) { toss(); }}),
            Vec2{kLeft + GoodsItem::kSize / 2, 112});
        bomb_->setName("bomb");
        // Hint and button share this left edge: the button is 186 wide and is set half of that,
        // 93, farther right.
        constexpr float kBeside = kLeft + GoodsItem::kSize + 12;
        auto* hint = getLayer()->addChild(
            make<HtmlLabel>(
                "使用炸弹可<br/>快速击杀怪物",
                HtmlLabel::Options{.width = 180, .fontSize = 18, .color = ui::color::white, .stroke = 1.5f}),
            Vec2{kBeside, 138});
        hint->setAnchorPoint({0, 0.5f});
        // who has none buys there, too: the picture stays free
        UIButton* buy = getLayer()->addChild(ui::newYellowButton("点击购买", {186, 50}), Vec2{kBeside + 93, 88});
        buy->getLabel()->setFontSize(21);
        // Left of the button's middle, which is at 93, to leave room for the price at 142.
        buy->getLabel()->setPosition(58, 25);
        buy->setName("buy");
        buy->onClick([this] { toss(); });
        // Without an offer the button stands there with no price, and toss() then gives only the
        // message.
        if (const auto* offer = gameconfig::quickbuyshop2[kBomb]) {
            auto* price = buy->addChild(make<PriceTag>(PriceTag::Options{.centered = true}), Vec2{142, 25});
            price->setAnchorPoint({0.5f, 0.5f});
            price->show(Money::Gold, offer->price);
        }
        buy_ = buy;
        auto* loot = getLayer()->addChild(
            ui::newLabel("怪物掉落归造成最后一击的玩家所有", {.size = 17, .color = ui::color::red, .stroke = 1.5f}),
            Vec2{kLeft, 46});
        loot->setAnchorPoint({0, 0.5f});
        setBackgroundHeight(kSize.height - kHead - 24);
    }
    // The base class follows the run; the bombs are followed here, and shown once at once, since
    // no change needs to come while the panel is open.
    void onEnter() override {
        WavePanel::onEnter();
        BagModel::getInstance().getKindOfGoodsModelByTypeid(kBomb).registerModelChanged(scope, &GoodsModel::p_goods,
                                                                                        [this] { showBombs(); });
        showBombs();
    }

private:
    void show(const DungeonModel::Run& run) override {
        wave_->setString("当前波数：<font color='#6fdc6a'>" + std::to_string(run.wave) + "/" +
                         std::to_string(run.waves) + "</font>");
        int left = 0;
        // Each target is held at 0 or more before adding, so one killed too often doesn't hide
        // what is left of another: 5 - 2 and 1 - 3 give 3, not 1.
        for (const KillTarget& target : run.targets) left += std::max(0, target.totalNum - target.dieNum);
        // All that are left are counted under the name of the first target. With no target, or a
        // monster the table doesn't know, the general name below is used.
        const auto* first = run.targets.empty() ? nullptr : gameconfig::monsterVO[run.targets[0].monsterType];
        left_->setString("剩余" + std::string(first ? first->displayName : "巡逻小妖") + "：<font color='#6fdc6a'>" +
                         std::to_string(left) + "</font>");
    }
    // With no bomb the cell still gets one, so that its picture remains, but an empty number and
    // no effect. The button is seen only then.
    void showBombs() {
        const int held = BagModel::getInstance().getGoodsNumByTypeId(kBomb);
        bomb_->setGoods({.typeid_ = kBomb, .num = std::max(1, held)});
        bomb_->setItemNum(held ? std::to_string(held) : "");
        bomb_->setNotShowEff(!held);
        buy_->setVisible(!held);
    }
    // The bag is asked before the target, so someone without bombs is led to the shop even when
    // nothing is selected.
    void toss() {
        if (!BagModel::getInstance().getGoodsNumByTypeId(kBomb)) {
            NotifyOnScreen::add("炸弹不足");
            if (const auto* offer = gameconfig::quickbuyshop2[kBomb])
                Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOODS_BUY_VIEW, OpenGoodsBuy{.data = *offer});
            return;
        }
        // The cast gives null both when nothing is locked and when the target is no monster, and
        // both get the same hint.
        const auto* target = dynamic_cast<const Monster*>(ElementsManager::getLockTarget());
        if (!target) return NotifyOnScreen::add("请选中目标");
        // The bag isn't touched here. The new number shows when the bag model changes and calls
        // showBombs().
        ProtoManager::send(m_jieri_tylx_boom_tos{target->id});
    }
    HtmlLabel *wave_, *left_;
    GoodsItem* bomb_;
    Node* buy_;
};

/// Under the fires: when the next ones rise, and what one has of them.
class FireworksPanel : public BossBaseView {
public:
    FireworksPanel() : BossBaseView({.pad = -76, .title = "星桥烟火"}) {
        constexpr float kGap = 10;
        next_ = getLayer()->addChild(ui::newLabel("", {.size = 20, .color = ui::color::gold, .stroke = 1.5f}),
                                     Vec2{kLeft, kFirst - 4});
        next_->setAnchorPoint({0, 0.5f});
        auto* words = getLayer()->addChild(
            make<HtmlLabel>(
                "每场烟火都有一份烟花盒；<br/>点燃烟花，与同场的人共赏。",
                HtmlLabel::Options{.width = 280, .fontSize = 17, .color = ui::color::white, .stroke = 1.5f}),
            Vec2{kLeft, kFirst - 48});
        words->setAnchorPoint({0, 0.5f});
        for (size_t i = 0; i < std::size(kGifts); ++i) {
            // The lower left corner of cell i. The picture is placed by its middle, hence half a
            // cell is added; the tag is placed from the corner.
            const Vec2 corner{kLeft + float(i) * (GoodsItem::kSize + kGap), kFirst - 120 - GoodsItem::kSize / 2};
            gifts_[i] = getLayer()->addChild(
                make<GoodsItem>(p_goods{.typeid_ = kGifts[i], .num = 1}, GoodsItem::Options{.clickEnable = true}),
                corner + Vec2{GoodsItem::kSize, GoodsItem::kSize} / 2);
            counts_[i] = getLayer()->addChild(make<CountTag>(), 1);  // red also on a grey cell
            // The tag's own position is taken as its offset within a cell and moved to this one,
            // so it must be read before it is overwritten.
            counts_[i]->setPosition(corner + counts_[i]->getPosition());
        }
    }
    // tick() and refresh() run once by hand, or the panel would have no text for the first second
    // and no counts until the bag changes.
    void onEnter() override {
        BossBaseView::onEnter();
        TimerManager::every(scope, 1, [this](float) { tick(); });
        for (const int gift : kGifts)
            BagModel::getInstance().getKindOfGoodsModelByTypeid(gift).registerModelChanged(scope, &GoodsModel::p_goods,
                                                                                           [this] { refresh(); });
        tick();
        refresh();
    }

private:
    // gifts_ and counts_ have two places each and are run through by the length of this list, so
    // all three must grow together.
    static constexpr int kGifts[] = {20505001, 607003};
    void refresh() override {
        for (size_t i = 0; i < std::size(kGifts); ++i) {
            const int held = BagModel::getInstance().getGoodsNumByTypeId(kGifts[i]);
            counts_[i]->setCount(std::to_string(held));
            counts_[i]->setColor(held ? ui::color::white : ui::color::red);
            gifts_[i]->setGrey(!held);
            gifts_[i]->setNotShowEff(!held);
        }
    }
    /// One each minute that is left; the map's clock tells them all.
    void tick() {
        constexpr int kMinute = 60, kBefore = 3;
        // The count reaches 0 when 57 seconds of a minute are left: at 500 seconds left it shows
        // 503 % 60 = 23, and 23 seconds later 477 are left, which is 7 * 60 + 57. In the last
        // minute the number goes unused, as the text says that the show is ending.
        const int64_t left = MapTime::left(), next = (left + kBefore) % kMinute;
        next_->setString(left <= kMinute ? "今夜的烟火即将落幕" : "下一场烟火：" + std::to_string(next) + "秒");
    }
    Label* next_;
    GoodsItem* gifts_[2];
    CountTag* counts_[2];
};

}  // namespace

MODULE(fairPanels) {
    MapPanels::provide<FireworksPanel>(kFireworksMap, kFireworksMap);
    MapPanels::provide<KillBigBossFBInfoView>(kGiantMap, kGiantMap);
    MapPanels::provide<TuYeBossInfoView>(kThievesMap, kThievesMap);
    // The answer to a bomb needs nothing done: the panel follows the bag and the run.
    ProtoManager::addListenServer([](const m_jieri_tylx_boom_toc&) {});
}

// The run is set before the panel is asked for, because the panel draws it on entering. Of the
// crowd 3 are left and of the leader 1, so the thieves' panel, given the same monster twice, shows
// 4.
static void show(int map, int crowd, int leader, int waves) {
    DungeonModel::getInstance().run = {
        .mapId = map, .targets = {{crowd, 5, 2}, {leader, 1, 0}}, .wave = 3, .waves = waves};
    MapPanels::showFor(GameGlobal().map.mapId = map);
    MapTime::set(GameGlobal().serverTime + 754);
}
// This panel doesn't read the run, so map and clock are enough. With 500 seconds left it begins at
// 23.
SHOW_VIEW(FireworksPanel) {
    ViewRegistry::standsAt = {24, 24};
    MapPanels::showFor(GameGlobal().map.mapId = kFireworksMap);
    MapTime::set(GameGlobal().serverTime + 500);
}
SHOW_VIEW(KillBigBossFBInfoView) { show(kGiantMap, 40000601, 40000602, 5); }
SHOW_VIEW(TuYeBossInfoView) { show(kThievesMap, 51002102, 51002102, 10); }
