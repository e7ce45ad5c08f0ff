// 元宝奖池: its page, and the turntable that fills it.
#include "gameconfig/itemVO.h"
#include "gameconfig/jieri_turn.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/AskOnceOf.h"
#include "gamecore/common/Helper.h"
#include "gamecore/common/Nothing.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/events/PrizeRing.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/activity/ActivityCalls.h"
#include "gamecore/modules/exchangeShop/ExchangeShopModel.h"
#include "gamecore/modules/findTreasure/RecordLine.h"
#include "gamecore/modules/jieRi/JieRi.h"
#include "gamecore/modules/jieRi/JieRiEvents.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr int kPrizes = 10;

void collect() { ProtoManager::send(m_festival_turn_reward_tos{}); }

/// Seven digits that roll forward to a new sum, each by itself.
class RollingSum : public Node {
public:
    RollingSum() : Node({kPlaces * kWide, kHigh}) {
        for (int i = 0; i < kPlaces; ++i) {
            addChild(ui::new9Spr("#common/smallBj.png", {kWide - 3, kHigh}),
                     Vec2{(float(i) + 0.5f) * kWide, kHigh / 2});
            digits_[i] = addChild(ui::newLabelAtlas("0", "number/choujiangmanum.png", 55, 71),
                                  Vec2{(float(i) + 0.5f) * kWide, kHigh / 2});
            digits_[i]->setAnchorPoint({0.5f, 0.5f});
            digits_[i]->setScale(0.58f);
        }
    }
    void show(int64_t sum) {
        constexpr uint8_t kEmpty = 60;  // zeros before the sum
        for (int i = kPlaces - 1; i >= 0; --i, sum /= 10) {
            wanted_[i] = int(sum % 10);
            digits_[i]->setOpacity(sum || i == kPlaces - 1 ? 255 : kEmpty);
        }
        rolling_.end();
        TimerManager::every(rolling_, 0.1f, [this](float) { roll(); });
    }
    void onExit() override {
        rolling_.end();
        Node::onExit();
    }

private:
    void roll() {
        bool isDone = true;
        for (int i = 0; i < kPlaces; ++i) {
            if (now_[i] == wanted_[i]) continue;
            now_[i] = (now_[i] + 1) % 10;
            digits_[i]->setString(std::to_string(now_[i]));
            isDone = isDone && now_[i] == wanted_[i];
        }
        if (isDone) rolling_.end();
    }
    static constexpr int kPlaces = 7;
    static constexpr float kWide = 40, kHigh = 52;
    DigitLabel* digits_[kPlaces];
    int now_[kPlaces] = {}, wanted_[kPlaces] = {};
    Scope rolling_;
};

std::string wordsOf(const p_festival_prize& prize) {
    constexpr int kShareOfPool = 2000393;
    const auto* item = gameconfig::itemVO[prize.item_id];
    const std::string name = prize.item_id == kShareOfPool ? "大奖" + std::to_string(prize.item_num) + "元宝"
                             : item                        ? std::string(item->name)
                                                           : "";
    return HtmlUtil::font(HtmlUtil::plain(prize.role_name), ui::color::green, 18) +
           HtmlUtil::font("获得:", ui::color::white, 18) +
           HtmlUtil::font(name, ui::goodsColor(item ? item->color : 1), 18);
}

class LotteryView : public BasePanel {
public:
    LotteryView() : BasePanel({.title = "幸运转盘"}) {
        const Rect room = getInner();
        addChild(ui::new9Spr("#lottery/back.png", {room.width, room.height}), room.center(), -1);
        constexpr float kRecords = 424;
        const float left = room.x + (room.width - kRecords) / 2, right = room.x + room.width - kRecords / 2 - 8;
        const float top = room.y + room.height;
        ring_ = addChild(make<PrizeRing>(PrizeRing::Options{.cells = kPrizes,
                                                            .size = {74, 74},
                                                            .radius = 140,
                                                            .cell = newPrize,
                                                            .collect = [](int) { collect(); },
                                                            .stopped = {}}),
                         Vec2{left, top - 200});
        ring_->setAnchorPoint({0.5f, 0.5f});
        ring_->addChild(ui::newSpr("#lottery/wheel.png"), ring_->getBox().center(), -1);
        const Size middle = ring_->getMiddle()->getContentSize();
        ring_->getMiddle()->addChild(ui::newCaption("幸运转盘", 30), Vec2{middle.width / 2, middle.height / 2});
        addButton(1, {left - 116, room.y + 52});
        addButton(10, {left + 116, room.y + 52});

        addChild(ui::newCaption("元宝奖池", 28), Vec2{right, top - 30});
        sum_ = addChild(make<RollingSum>(), Vec2{right, top - 84});
        sum_->setAnchorPoint({0.5f, 0.5f});
        const float high = room.height - 138;
        addChild(ui::newPage({kRecords, high}), Vec2{right, room.y + 8 + high / 2}, -1);
        const Size row{kRecords - 20, 42};
        records_ =
            addChild(ui::newSimpleTableview(
                         {.viewSize = {row.width, high - 12}, .cellSize = row, .selected = 0, .scrollBar = true},
                         [row] { return make<RecordLine>(row); },
                         [](RecordLine& line, int i) { line.show(wordsOf(holiday().pool.logs[size_t(i) - 1])); }),
                     Vec2{right - kRecords / 2 + 6, room.y + 14});
        nobody_ = addChild(ui::newNothing("还没有人中奖"), Vec2{right, room.y - 34 + high / 2});
        show();
    }
    void onEnter() override {
        BasePanel::onEnter();
        askAnew(scope, [this] {
            isAsked_ = false;  // a broken line has swallowed the answer
            ProtoManager::send(m_festival_turn_info_tos{});
        });
    }
    void show() {
        sum_->show(holiday().pool.gold);
        records_->flushView(int(holiday().pool.logs.size()));
        nobody_->setVisible(holiday().pool.logs.empty());
    }
    bool isBusy() const { return isAsked_ || ring_->isSpinning(); }
    void answered(const m_festival_turn_do_toc& m) {
        isAsked_ = false;
        if (m.succ && (m.result.empty() || !ring_->spin(m.result.front()))) collect();
    }

private:
    static Owned<Node> newPrize(int cell) {
        const auto* row = gameconfig::jieri_turn[cell];
        if (!row || row->reward.empty()) return ui::newNode({});
        const Reward& prize = row->reward.front();
        return make<GoodsItem>(
            p_goods{.typeid_ = prize.id, .num = int32_t(prize.count)},
            GoodsItem::Options{
                .clickEnable = true, .isShowNum = true, .notShowEff = row->showoff == 1, .scale = 0.88f});
    }
    void addButton(int times, Vec2 at) {
        UIButton* button = addChild(ui::newRedButton("抽" + std::to_string(times) + "次", {160, 56}), at);
        button->setName("spin" + std::to_string(times));
        button->onClick([this, times] {
            // also what he asked for before he closed the window
            if (isBusy() || askOnceOf<LotteryView>().isWaiting())
                return NotifyOnScreen::add("抽奖进行中，请耐心等待结果！");
            isAsked_ = askOnceOf<LotteryView>().send(m_festival_turn_do_tos{.num = times});
        });
        auto* price =
            addChild(ui::newLabel(std::to_string(20 * times) + "元宝", {.size = 20, .color = ui::color::gold}),
                     at + Vec2{0, 44});
        price->setAnchorPoint({0.5f, 0.5f});
    }
    PrizeRing* ring_;
    RollingSum* sum_;
    TableView* records_;
    Node* nobody_;
    bool isAsked_ = false;
};

class PoolPage : public EventPage {
public:
    explicit PoolPage(const Place& place) : EventPage(place) {
        const Size size = place.size;
        const float middle = size.width * 0.28f;  // the gold lies beside it
        addChild(ui::new9Spr("#jieRi/pool.png", size), Vec2{size.width / 2, size.height / 2}, -2);
        addChild(ui::newCaption("上期大奖得主", 36), Vec2{middle, size.height - 64});
        const auto word = [&](float y, float font, Color color) {
            Label* label = addChild(ui::newLabel("", {.size = font, .color = color, .stroke = 1.5f}), Vec2{middle, y});
            label->setAnchorPoint({0.5f, 0.5f});
            return label;
        };
        winner_ = word(size.height - 130, 28, ui::color::green);
        won_ = word(size.height - 174, 26, ui::color::gold);
        score_ = word(122, 22, ui::color::plain);
        UIButton* exchange = addChild(ui::newBlueButton("查看特戒", {170, 56}), Vec2{middle - 95, 66});
        exchange->setName("exchange");
        exchange->onClick([] { ActivityCalls::openWindow("OPEN_CLOSE_SPECIAL_RING_VIEW"); });
        UIButton* turn = addChild(ui::newRedButton("进入转盘", {170, 56}), Vec2{middle + 95, 66});
        turn->setName("turntable");
        turn->onClick([] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_LOTTERY_VIEW, kOpen); });
    }
    void onEnter() override {
        EventPage::onEnter();
        ExchangeShopModel::getInstance().update_score.connect(scope, [this](int) { refresh(); });
    }

private:
    void show(const EventRecord& now) override {
        const auto& pool = holiday().pool;
        winner_->setString(!now.isKnown ? "" : pool.winer_name.empty() ? "暂无" : pool.winer_name);
        won_->setString(now.isKnown ? std::to_string(pool.winer_gold) + "元宝" : "");
        const int64_t score = ExchangeShopModel::getInstance().getScoreByType(ExchangeShopModel::RING_TYPE);
        score_->setString("特戒精华：" + std::to_string(score));
    }
    Label *winner_, *won_, *score_;
};

void told(const m_festival_turn_info_toc& m) {
    constexpr int kWaits = 2;
    holiday().pool = m;
    auto* view = PanelManager::getView<LotteryView>();
    if (view) view->show();
    jieRi().told(JieRi::Pool, {});
    if (m.status == kWaits && !(view && view->isBusy())) collect();  // else when the light has stopped
}

}  // namespace

Owned<Node> poolPage(const EventPage::Place& place) { return make<PoolPage>(place); }

MODULE(jieRiLottery) {
    PanelManager::opens<LotteryView>(EventType::OPEN_CLOSE_LOTTERY_VIEW);
    ProtoManager::addListenServer(told);
    ProtoManager::addListenServer(
        [](const m_festival_turn_do_toc& m) {
            askOnceOf<LotteryView>().answered();
            Helper::errorHandler(m.succ, m.reason);
            if (auto* view = PanelManager::getView<LotteryView>()) view->answered(m);
            else if (m.succ) collect();
        },
        ProtoManager::Refusals::Heard);
    ProtoManager::addListenServer([](const m_festival_turn_reward_toc&) {});
}

SHOW_VIEW(LotteryView) {
    auto& pool = holiday().pool;
    pool = {.gold = 128800};
    constexpr int kPool = 2000393, kPrizes[] = {2000395, 2000394, 2000397, 2000395, 2000396};
    for (int i = 0; i < 12; ++i)
        pool.logs.push_back({ViewRegistry::somebody(i), i == 3 ? kPool : kPrizes[i % 5], 23600});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_LOTTERY_VIEW, kOpen);
}
SHOW_VIEW(LotteryViewFirst) {
    holiday().pool = {.gold = 20};
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_LOTTERY_VIEW, kOpen);
}
