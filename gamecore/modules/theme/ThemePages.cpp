/*
 * Draws the boss, prayer and exchange pages and the caption for a multiplied prayer. The prayer
 * and exchange pages build their fixed parts once in the constructor, and `show` fills in what
 * changes. It takes its data from ThemeActivityModel, as raw record or boss report, and leaves the
 * EventRecord it is handed unused. A click passes an id on and alters nothing on the page itself;
 * new numbers appear when the model has been updated and `show` runs again.
 */
#include "gamecore/modules/theme/ThemePages.h"

#include <algorithm>

#include "engine/app/Screen.h"
#include "engine/node/Action.h"
#include "engine/node/Particles.h"
#include "gameconfig/dabaoFbVO.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/zhuti_activity_qifu.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/CostLine.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/events/BossPage.h"
#include "gamecore/events/RewardRows.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/bossFB/BossFBEvents.h"
#include "gamecore/modules/bossFB/BossFBModel.h"
#include "gamecore/modules/exchangeShop/ExchangeShopController.h"
#include "gamecore/modules/forge/ForgeEvents.h"
#include "gamecore/modules/theme/ThemeActivityModel.h"
#include "gamecore/ui/CountDown.h"
#include "gamecore/ui/ui.h"

namespace {

using Model = ThemeActivityModel;
Model& model() { return Model::getInstance(); }
constexpr int kBoss = 87000101;

// `at` is the middle of the text, so a label filled later by `show` stays centred whatever its
// length.
Label* word(Node& on, std::string text, Vec2 at, float size, Color color) {
    Label* label = on.addChild(ui::newLabel(std::move(text), {.size = size, .color = color}), at);
    label->setAnchorPoint({0.5f, 0.5f});
    return label;
}
/// Days count as hours here.
std::string wait(int seconds) {
    // 90061 seconds, a little over a day, become 25小时01分钟01秒.
    char text[64];
    std::snprintf(text, sizeof text, "%02d小时%02d分钟%02d秒", seconds / 3600, seconds / 60 % 60, seconds % 60);
    return text;
}

BossPage::Options boss() {
    std::vector<IdCount> goods;
    // Takes the first four different ids of the row, each with a count of 1; a repeated id is
    // skipped. Without a config row the list stays empty and the page still opens.
    if (const auto* row = gameconfig::dabaoFbVO[Model::kBossMap])
        for (const int id : row->desc)
            if (goods.size() < 4 && std::ranges::find(goods, id, &IdCount::id) == goods.end()) goods.push_back({id, 1});
    return {.monster = kBoss, .map = Model::kBossMap, .title = "冥界BOSS", .rewards = goods};
}
class ThemeBossPage : public BossPage {
public:
    explicit ThemeBossPage(const Place& place) : BossPage(place, boss()) {}
    void onEnter() override {
        BossPage::onEnter();
        // Listens before it asks, so that even an immediate answer is heard. The scope ties the
        // listener to the page, whose pointer it holds.
        Dispatcher::addEventListener(scope, EventType::THEME_BOSS_INFO, [this](auto&) { refresh(); });
        Dispatcher::dispatchEvent(EventType::REQUEST_DABAO_FB_INFO);
    }

private:
    // Three cases in this order: nothing reported yet, the boss is there, or his return is counted
    // down. The order matters, since an empty report has time 0 and would otherwise pass for a
    // boss who is back.
    void show(const EventRecord&) override {
        const auto& boss = model().boss;
        const auto here = [](Label& label) {
            label.setString("已刷新");
            label.setColor(ui::color::green);
        };
        // boss.time is a moment on the server's clock; one that has passed counts as 0 seconds
        // left.
        const int left = int(std::max<int64_t>(0, boss.time - GameGlobal().serverTime));
        if (!boss.typeid_) return news->setString("正在打探首领的消息");
        if (boss.state == BossFBModel::Alive || !left) {
            // An earlier call may have put a longer countdown on this label, so one of 0 is set
            // here, and its callback writes the same text as the line below.
            ui::createCountDown(*news, 0, [=](Label& label, int) { here(label); });
            return here(*news);
        }
        // Red is set anew each time because `here` turns the label green, and the same label
        // serves for the next wait.
        news->setColor(ui::color::red);
        // Captures by value, since the callback runs long after this function's locals are gone.
        ui::createCountDown(*news, left, [=](Label& label, int seconds) {
            if (seconds) label.setString("刷新时间：" + wait(seconds));
            else here(label);
        });
    }
};

// The first column is the free prayer, whose two status lines and button change with the record;
// the other two take their texts and price from config and depend on the record just for the id to
// claim.
class PrayerPage : public EventPage {
public:
    explicit PrayerPage(const Place& place) : EventPage(place) {
        constexpr const char* kNames[] = {"免费祈福", "高级祈福", "至尊祈福"};
        constexpr const char* kSigns[] = {"#themeActivity/pray1.png", "#themeActivity/pray2.png",
                                          "#themeActivity/pray3.png"};
        // The lowest 152 units of a card hold the reward line at 136, the lines at 110 and 84, and
        // the button at 40; moving one of these means checking this height as well.
        constexpr float kGap = 8, kFoot = 152;  // what stands below her picture
        const auto rows = Model::getQiFuData();
        // Three cards and two gaps fill the width: 616 gives cards of 200, standing at 0, 208 and
        // 416.
        const Size card{(place.size.width - 2 * kGap) / 3, place.size.height};
        // Three columns are made whatever config holds, because `show` touches all three buttons;
        // a column without a row lacks its reward and price.
        for (int i = 0; i < 3; ++i) {
            Node* column = addChild(ui::newNode(card), Vec2{(card.width + kGap) * float(i), 0});
            const float middle = card.width / 2;
            column->addChild(ui::new9Spr("#common/celBg1_1.png", card), Vec2{middle, card.height / 2});
            column->addChild(ui::newCaption(kNames[i], 28), Vec2{middle, card.height - 26});
            // The picture's opening keeps 6 units free at either side, the foot below and 52 above
            // for the title.
            const Size room{card.width - 12, card.height - kFoot - 52};
            Node* shrine = column->addChild(make<ClipNode>(room), Vec2{middle, kFoot + room.height / 2});
            shrine->setAnchorPoint({0.5f, 0.5f});
            // who gives more shines more
            constexpr struct {
                Color light;
                uint8_t bright;
                float rays;
                Vec2 head;  // its middle and, with little air, its top: parts of her picture
            } kGraces[] = {{{120, 210, 150}, 130, 0.34f, {0.525f, 0.91f}},
                           {{130, 140, 255}, 200, 0.42f, {0.54f, 0.96f}},
                           {{255, 170, 40}, 230, 0.6f, {0.55f, 1}}};
            const auto& grace = kGraces[i];
            const Vec2 behind{room.width / 2, room.height / 2};
            Sprite* light = shrine->addChild(ui::newSpr("particle/spark.png"), behind);
            // Scales by the picture's own width, so the glow is 1.3 times as wide as the opening
            // whatever the size of the file.
            light->setScale(1.3f * room.width / light->getContentSize().width);
            light->setColor(grace.light), light->setOpacity(grace.bright);
            light->setAdditive(true);
            shrine->addChild(ui::newRays(), behind)->setScale(grace.rays);
            if (i == 2)
                shrine->addChild(make<Particles>(Particles::Options{.picture = Pictures::find("particle/spark.png"),
                                                                    .count = 16,
                                                                    .life = {2, 0.6f},
                                                                    .area = {room.width / 2, 10},
                                                                    .size = {12, 5},
                                                                    .endSize = {3},
                                                                    .color = {255, 214, 120},
                                                                    .endColor = {255, 160, 40, 0},
                                                                    .additive = true,
                                                                    .speed = {70, 25}}),
                                 Vec2{room.width / 2, 10});
            constexpr float kNear = 1.3f, kAir = 5;  // the highest crown is whole, the reward hangs beside her hair
            // She is placed by her head, not her middle, and made 1.3 times as tall as the
            // opening. In one 300 high she measures 390: with her anchor at the very top she
            // reaches from 295 down to -95, and the ClipNode cuts off what lies below 0.
            Node* goddess = shrine->addChild(ui::newSpr(kSigns[i]), Vec2{room.width / 2, room.height - kAir});
            goddess->setAnchorPoint(grace.head);
            goddess->setScale(kNear * room.height / goddess->getContentSize().height);
            // The frame belongs to the column, not to the shrine, or the clipping would apply to
            // it too. It lies at 1, above the picture, and the reward at 2, above the frame.
            column->addChild(ui::new9Spr("#common/pictureframe.png", room), shrine->getPosition(), 1);
            const auto* row = size_t(i) < rows.size() ? rows[size_t(i)] : nullptr;
            if (row && row->reward.size()) {  // the least of it: the dearer, the more
                const auto& least = row->reward[0];
                // Half the scaled item plus a margin of 6, so that the item's edge, not its
                // middle, keeps that distance from the opening's corner. The other 6 in the x
                // below is the opening's own inset in the card.
                constexpr float kSmall = 0.72f, kCorner = 6 + kSmall * GoodsItem::kSize / 2;
                column->addChild(ui::newGoodsItem(int(least[1].integer()), int(least[2].integer()), kSmall),
                                 Vec2{6 + kCorner, kFoot + room.height - kCorner}, 2);
                word(*column,
                     "祈福获得：" + std::string(row->rewardDesc1) + "×" + std::to_string(least[2].integer()) + "起",
                     {middle, 136}, 19, ui::color::def);
            }
            if (i == 0) free_ = word(*column, "", {middle, 110}, 19, ui::color::green);
            else if (row)
                word(*column, "几率获得：" + std::string(row->rewardDesc2), {middle, 110}, 19, ui::color::plain);
            // The price needs both elements: the first, if not 0, selects bound gold, and the
            // second is the amount. A shorter list shows no price.
            if (i == 0) rest_ = word(*column, "", {middle, 84}, 18, ui::color::red);
            else if (row && row->consume_gold.size() > 1)
                column->addChild(
                    make<CostLine>(row->consume_gold[0] ? Money::BoundGold : Money::Gold, row->consume_gold[1]),
                    Vec2{middle - 66, 84});
            buttons_[i] =
                column->addChild(i ? ui::newRedButton(kNames[i], {150, 52}) : ui::newGreenButton(kNames[i], {150, 52}),
                                 Vec2{middle, 40});
            buttons_[i]->setName("pray" + std::to_string(i + 1));
            buttons_[i]->setCoolingTime(1);
            buttons_[i]->onClick([this, i] { pray(size_t(i)); });
        }
    }

private:
    void show(const EventRecord&) override {
        const auto& now = model().getRecord(Model::Prayer);
        // Before the record has arrived its lists are empty; the count then stays blank and `left`
        // is 0, which keeps the free button grey.
        const bool isKnown = !now.limits.empty() && !now.status.empty();
        // limits holds the allowance and status the number used: 3 and 1 leave 2. More used than
        // allowed counts as none left.
        const int left = isKnown ? std::max(0, now.limits[0] - now.status[0]) : 0;
        free_->setString(isKnown ? "剩余次数：" + std::to_string(left) + "/" + std::to_string(now.limits[0]) : "");
        const int rest = now.intervals.empty() ? 0 : int(std::max<int64_t>(0, now.intervals[0]));
        // The free prayer needs both a remaining use and a finished wait.
        buttons_[0]->setGrey(!left || rest);
        rest_->setString("");
        // When the wait ends, the callback frees the button by itself, without a new message,
        // provided uses were left when `show` ran.
        ui::createCountDown(*rest_, rest, [this, left](Label& label, int seconds) {
            label.setString(seconds ? wait(seconds) : "");
            if (!seconds) buttons_[0]->setGrey(!left);
        });
        // The paid prayers are grey until the record names an id for their place.
        for (int i = 1; i < 3; ++i) buttons_[i]->setGrey(now.ids.size() <= size_t(i));
    }
    // What is claimed is the id at this column's place in the record, not the column number.
    // Without such an id nothing is sent.
    void pray(size_t i) {
        const auto& now = model().getRecord(Model::Prayer);
        if (i < now.ids.size()) claim(now.ids[i]);
    }
    Label *free_, *rest_;
    UIButton* buttons_[3];
};

// Builds its goals itself from the parallel lists of the raw record and the medals in the bag,
// since the model makes none for this activity.
class ExchangePage : public EventPage {
public:
    explicit ExchangePage(const Place& place) : EventPage(place) {
        constexpr float kHead = 56;
        const Size size = place.size;
        medals_ = addChild(ui::newLabel("", {.size = 22, .color = ui::color::gold}), Vec2{12, size.height - kHead / 2});
        medals_->setAnchorPoint({0, 0.5f});
        addChild(ui::newBlueButton("前往合成", {140, 46}), Vec2{size.width - 80, size.height - kHead / 2})->onClick([] {
            constexpr int kComposing = 3;
            Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FORGE_VIEW, OpenClose{.index = kComposing});
        });
        // Trades go through ExchangeShopController instead of the page's own `claim`, and the
        // goal's id is the item's type id. The list is left unsorted so that rows keep the
        // record's order when one sells out.
        rows_ = addChild(make<RewardRows>(RewardRows::Options{
                             .size = {size.width, size.height - kHead},
                             .claim = [](const Goal& goal) { ExchangeShopController::deal(goal.id); },
                             .ready = "兑 换",
                             .ahead = "兑 换",
                             .gone = "已兑完",
                             .missing = "勋章数量不足",
                             .nothing = "暂时没有可以兑换的宝物",
                             .sorted = false}),
                         Vec2{0, 0});
    }
    void onEnter() override {
        EventPage::onEnter();
        // The number of medals is not part of the record, so a change in the bag has to redraw the
        // rows even when no theme message comes.
        BagModel::getInstance().goodsByBagPosition.connect(scope, [this] { refreshSoon(); });
    }

private:
    /// "80/100", as `MaterialItem` has it.
    static std::string costOf(int has, int needs) {
        // Having exactly enough counts as enough: 40/40 is green, 39/40 red.
        return HtmlUtil::font(std::to_string(has) + "/" + std::to_string(needs),
                              has < needs ? ui::color::red : ui::color::green, 19);
    }
    void show(const EventRecord&) override {
        const int medals = BagModel::getInstance().getGoodsNumByTypeId(Model::kMedal);
        medals_->setString("荣耀勋章：" + std::to_string(medals));
        const auto& now = model().getRecord(Model::Exchange);
        std::vector<Goal> goals;
        // Stops at the shortest of the four lists, so a record with unequal lists shows fewer rows
        // instead of reading past an end.
        for (size_t i = 0; i < std::min({now.ids.size(), now.deducts.size(), now.totals.size(), now.exchanges.size()});
             ++i) {
            const auto* item = gameconfig::itemVO[now.ids[i]];
            const int left = now.totals[i] - now.exchanges[i];
            // Sold out is tested before too dear, so a row that is both reads as Gone. With 80
            // medals, a cost of 100 with some left is Ahead and a cost of 10 is Ready.
            goals.push_back({.id = now.ids[i],
                             .text = HtmlUtil::font(item ? std::string(item->name) : "", ui::color::def, 22) +
                                     "<br/>勋章：" + costOf(medals, now.deducts[i]) + "<br/>限购：" +
                                     HtmlUtil::font(std::to_string(left) + "/" + std::to_string(now.totals[i]),
                                                    left > 0 ? ui::color::green : ui::color::red, 19),
                             .rewards = std::vector<Reward>{{now.ids[i], 1, true}},
                             .missing = left > 0 ? "" : "该材料已兑换完毕",
                             .why = medals < now.deducts[i] ? "勋章不足" : "",
                             .state = left <= 0                 ? Goal::Gone
                                      : medals < now.deducts[i] ? Goal::Ahead
                                                                : Goal::Ready});
        }
        rows_->show(std::move(goals));
        // Works the mark out from the same medals and record as the rows, so that both agree after
        // a redraw.
        model().updateShenZhuangRedPoint();
    }
    Label* medals_;
    RewardRows* rows_;
};

}  // namespace

// These makers keep the page classes private to this unit; the caller receives ownership of the
// node.
Owned<Node> themeBossPage(const EventPage::Place& place) { return make<ThemeBossPage>(place); }
Owned<Node> themePrayerPage(const EventPage::Place& place) { return make<PrayerPage>(place); }
Owned<Node> themeExchangePage(const EventPage::Place& place) { return make<ExchangePage>(place); }

void showPrayerLuck(int multiple) {
    constexpr float kHigh = 250;
    Node* layer = LayerManager().alertLayer;
    Node* luck = layer->addChild(ui::newCaption("祈福暴击 × " + std::to_string(multiple), 44),
                                 layer->fromScreen({Screen::size().width / 2, kHigh}));
    // The caption grows, settles, stays half a second and removes itself after 0.9 seconds in all,
    // so no pointer to it may be kept.
    luck->runAction(action::sequence(action::wait(0.1f), action::scaleTo(0.1f, 1.8f), action::scaleTo(0.2f, 1),
                                     action::wait(0.5f), action::removeSelf()));
}
