// 欢乐转盘: a light runs around twelve sums of gold. What it has drawn is collected once, whether somebody watches or not.
#include "gameconfig/jieri_choujiang.h"
#include "gamecore/common/Nothing.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/events/PrizeRing.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/findTreasure/RecordLine.h"
#include "gamecore/modules/jieRi/JieRi.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

namespace {

// What a claim on the wheel asks for: Spin is 1 and requests a draw, Prize is 2 and fetches the
// gold that a draw has won.
enum Claim { Spin = 1, Prize };
// Lets drawn(), a free function, reach the ring of the page built last. It is empty until a page
// has been built, so it has to be tested before use.
struct OnShow {
    Ref<PrizeRing> ring;
};
// A cell without a row counts as 0 gold, and newSum() then writes the consolation words instead of
// a sum.
int goldOf(int cell) {
    const auto* row = gameconfig::jieri_choujiang[cell];
    return row ? row->gold_count : 0;
}

Owned<Node> newSum(int cell) {
    const int gold = goldOf(cell);
    return PrizeRing::newHeap(gold, gold ? std::to_string(gold) + "元宝" : "谢谢参与");
}

// The flag is cleared in the same step that reads it. Both the ring and drawn() may come here
// after one draw, and the second call then finds false and claims nothing.
void collect() {
    if (std::exchange(holiday().pays, false)) jieRi().claim(JieRi::Wheel, Prize);
}
// Reads hasWon and not pays, because collect() may already have cleared pays when the light stops.
void tellResult(int cell) {
    NotifyOnScreen::add(holiday().hasWon ? "恭喜你中奖了,获得" + std::to_string(goldOf(cell)) + "元宝！"
                                         : "多谢抽奖，请再接再厉！");
}

/// Who won what lately.
class WinsView : public BasePanel {
public:
    WinsView() : BasePanel({.style = 2, .title = "抽奖记录"}) {
        const Rect room = getInner();
        addChild(ui::newPage({room.width, room.height}), room.center(), -1);
        ProtoManager::send(m_festival_log_tos{});
    }
    // Whatever an earlier answer put up is removed first, or two lists would lie on top of each
    // other. The notice for an empty log is kept in list_ too, so that the next answer removes it
    // in the same way.
    void show(const m_festival_log_toc& m) {
        if (list_) list_->removeSelf();
        const Rect room = getInner();
        if (m.festival_log.empty())
            return void(list_ = addChild(ui::newNothing("暂无抽奖记录", "#nothing/ranks.png"), room.center()));
        const Size row{room.width - 24, 40};
        // The wins are copied into the callback, since rows are filled after this message is gone.
        list_ = addChild(ui::newSimpleTableview(
                             {.count = int(m.festival_log.size()),
                              .viewSize = {row.width, room.height - 16},
                              .cellSize = row,
                              .selected = 0,
                              .scrollBar = true},
                             [row] { return make<RecordLine>(row); },
                             [wins = m.festival_log](RecordLine& line, int i) {
                                 line.show(wordsOf(wins[wins.size() - size_t(i)]));  // the last one first
                             }),
                         Vec2{room.x + 8, room.y + 8});
    }

private:
    // The name passes through HtmlUtil::plain because the line is markup and a name is free text.
    // Sums from 100 up get the brighter colour.
    static std::string wordsOf(const p_festival_win& win) {
        constexpr int kMuch = 100;
        const std::tm t = GameUtil::localTime(win.time);
        char when[32];
        // tm_mon counts from 0, so January needs the 1 to become 01. The remainders hold the
        // fields to two digits, which keeps the text well within the buffer.
        std::snprintf(when, sizeof when, "%02d-%02d %02d:%02d  ", (t.tm_mon + 1) % 100, t.tm_mday % 100,
                      t.tm_hour % 100, t.tm_min % 100);
        return HtmlUtil::font(when, "#b6a783", 18) + HtmlUtil::font(HtmlUtil::plain(win.rolename), "#1eff00", 18) +
               HtmlUtil::font("抽到了", "#b6a783", 18) +
               HtmlUtil::font(std::to_string(win.rewards), win.rewards >= kMuch ? "#eeae15" : "#4ea8dc", 18) +
               HtmlUtil::font("元宝", "#b6a783", 18);
    }
    Node* list_ = nullptr;
};

class WheelPage : public EventPage {
public:
    explicit WheelPage(const Place& place) : EventPage(place) {
        // The flag lives in holiday() and outlasts the page. An answer that was lost would
        // otherwise leave a new page refusing to spin.
        holiday().isDrawing = false;
        const Size size = place.size;
        addChild(ui::new9Spr("#jieRi/wheel.png", size), Vec2{size.width / 2, size.height / 2}, -1);
        auto* ring =
            addChild(make<PrizeRing>(PrizeRing::Options{
                         .size = {110, 96}, .cell = newSum, .collect = [](int) { collect(); }, .stopped = tellResult}),
                     Vec2{size.width / 2, size.height / 2});
        ring->setAnchorPoint({0.5f, 0.5f});
        const Size room = ring->getContentSize();
        // Shrinks the ring to fit but does not enlarge it. A ring 400 wide in a place 320 wide
        // gets at most 300 / 400 = 0.75.
        ring->setScale(std::min({1.f, (size.width - 20) / room.width, (size.height - 16) / room.height}));
        ring_ = singleton<OnShow>().ring = Ref<PrizeRing>(ring);
        Node* middle = ring->getMiddle();
        ring->addChild(ui::newPage(middle->getContentSize()), ring->getBox().center(), -2);
        // one dark table under all of it: the night would look through its gaps
        constexpr float kRim = 6;
        // The frame is 6 larger than the ring on each side. The dark layer starts at 2 - 6 = -4
        // and so reaches 4 beyond it, which leaves its edges under the frame. Both are children of
        // the ring and shrink with it.
        const Size table{room.width + 2 * kRim, room.height + 2 * kRim};
        ring->addChild(ui::newLayer({table.width - 4, table.height - 4}, {26, 15, 10, 255}), Vec2{2 - kRim, 2 - kRim},
                       -4);
        ring->addChild(ui::new9Spr("#common/pictureframe.png", table), ring->getBox().center(), -3);
        const Vec2 at{middle->getContentSize().width / 2, middle->getContentSize().height / 2};
        spins_ = middle->addChild(ui::newLabel("", {.size = 20, .color = ui::color::green}), at + Vec2{0, 54});
        spins_->setAnchorPoint({0.5f, 0.5f});
        UIButton* button = middle->addChild(ui::newRedButton("开始抽奖", {160, 56}), at + Vec2{0, 4});
        button->setName("spin");
        button->onClick([this] { spin(); });
        UIButton* log = middle->addChild(ui::newCommonButton("抽奖记录", {130, 44}), at - Vec2{0, 56});
        log->setName("log");
        log->onClick([] { PanelManager::pushAnew(make<WinsView>()); });
    }

    void onEnter() override {
        EventPage::onEnter();
        Dispatcher::addEventListener(scope, EventType::GAME_ENTER, [] { holiday().isDrawing = false; });
    }

private:
    // The record is ignored and the count is read from holiday(), so whoever triggers this has to
    // set spins there first.
    void show(const EventRecord&) override { spins_->setString("剩余次数：" + std::to_string(holiday().spins)); }
    void spin() {
        // Two waits are covered: isDrawing lasts from the request to its answer, and isSpinning
        // covers the run of the light, when drawn() has already cleared the flag.
        if (holiday().isDrawing || ring_->isSpinning()) return NotifyOnScreen::add("抽奖进行中，请耐心等待结果！");
        if (holiday().spins <= 0) return NotifyOnScreen::add("抽奖次数不足！");
        holiday().isDrawing = true;
        claim(Spin);
    }
    Ref<PrizeRing> ring_;
    Label* spins_;
};

void drawn(const m_festival_lottery_toc& m) {
    auto& own = holiday();
    own.spins = m.times;
    own.isDrawing = false;
    if (m.reward_id > 0) {
        // Both are set before the ring is started, since its callbacks read them through collect()
        // and tellResult().
        own.pays = own.hasWon = m.is_reward;
        const Ref<PrizeRing>& ring = singleton<OnShow>().ring;
        // With no ring, or one that refuses to spin, no light will stop and call collect(), so the
        // prize is claimed here at once. After a draw that won nothing the call does nothing.
        if (!ring || !ring->spin(m.reward_id)) collect();
    }
    // The record is empty because the page takes its count from holiday(), which was updated
    // above.
    jieRi().told(JieRi::Wheel, {});
    JieRi::askWhatWaits();
}

}  // namespace

Owned<Node> wheelPage(const EventPage::Place& place) { return make<WheelPage>(place); }

MODULE(jieRiWheel) {
    ProtoManager::addListenServer(drawn);
    ProtoManager::addListenServer([](const m_festival_log_toc& m) {
        if (auto* view = PanelManager::getView<WinsView>()) view->show(m);
    });
}
