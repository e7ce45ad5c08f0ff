// 鹊桥会: prayers that build a bridge.
#include "gamecore/modules/miscActivity/misc/queqiaohui/QueQiaoHuiView.h"

#include <algorithm>
#include <cmath>

#include "engine/app/Clock.h"
#include "engine/node/Particles.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/AskOnce.h"
#include "gamecore/common/CostLine.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/WhyGrey.h"
#include "gamecore/figures/Doll.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/miscActivity/MiscActivityEvents.h"
#include "gamecore/modules/miscActivity/MiscActivityModel.h"
#include "gamecore/ui/FrameAnimation.h"
#include "gamecore/ui/ProgressBar.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/ui/ui.h"

namespace {

using Model = MiscActivityModel;
Model& model() { return Model::getInstance(); }

// Ways are measured from each bank to the middle, for both sides alike; onWay() turns them into
// places on the screen.
constexpr float kHalf = 450;                // the way of each to the middle
constexpr float kShore = 109, kFirst = 55;  // half of a bank, and where the birds come from
constexpr float kFigure = 0.68f, kBeside = 46, kBank = 112;
// These numbers go to the server as they are, so they can't be renumbered here alone.
enum Way { Once = 1, TenTimes, Prize };
enum Facing { RightToUs = 3, LeftToUs = 5 };

/// Each of both waits for its own answer, also in a window that was closed and opened again.
AskOnce& praying(int how) {
    struct Prayers {
        // Two locks, so one prayer that waits doesn't hold back ten. Any way other than Once gets
        // the second.
        AskOnce once, often;
    };
    auto& prayers = singleton<Prayers>();
    return how == Once ? prayers.once : prayers.often;
}

/// They rise on both sides of who is in love: faces and the heading stay free.
Owned<Node> hearts(bool forever) {
    const float aside = forever ? 92 : 62;
    auto both = ui::newNode({});
    for (const float side : {-1.f, 1.f})
        both->addChild(make<Particles>(Particles::Options{.picture = Pictures::find("#queqiaohui/heart.png"),
                                                          .count = forever ? 6 : 4,
                                                          .seconds = forever ? -1.f : 0.7f,
                                                          .life = {1.1f, 0.25f},
                                                          .angle = {90 - side * 20, 14},
                                                          .area = {14, 8},
                                                          .size = {forever ? 34.f : 22.f, 8},
                                                          .endSize = {12, 4},
                                                          .speed = {64, 16}}),
                       Vec2{side * aside, 0});
    return both;
}

}  // namespace

// The figures get no place here: they and the flock are set by showWay(), which refresh() calls in
// onEnter().
QueQiaoHuiView::QueQiaoHuiView() : BasePanel({.title = "鹊桥相会"}), layout_("QueQiaoHuiView") {
    const Rect inner = getInner();
    addChild(ui::new9Spr("#queqiaohui/sky.png", {inner.width, inner.height}), inner.center(), -5);
    addBridge();
    addFigures();
    addButtons();
}

// Three rows of 10, 9 and 8 birds on each side, 54 in all, then the flock and the clouds. All
// birds of the bridge are made at once; showWay() only changes their light as the prayers grow.
void QueQiaoHuiView::addBridge() {
    struct Row {
        int birds;
        float below, size;
        Color light;
        int z;
    };
    static constexpr Row kRows[] = {{10, -16, 0.86f, {150, 160, 225}, -4},  // who walks there treads on the next ones
                                    {9, 2, 1.02f, {205, 212, 250}, -4},
                                    {8, 24, 1.20f, {255, 255, 255}, -3}};
    constexpr int kForms = 2;
    // Runs on over all rows and both sides, so neighbours differ.
    int number = 0;
    for (const Row& row : kRows)
        for (int i = row.birds; i-- > 0;)  // who follows flies over the tails of those ahead
            for (const bool isRight : {false, true}) {
                // Spreads values from -by to by without a random generator, so the bridge looks
                // the same each time. Number 1 with 0.12 gives 0.618 * 0.24 - 0.12, about 0.028.
                // Each call counts on: one more or one less shifts all later birds.
                const auto vary = [&](float by) { return std::fmod(float(++number) * 0.618f, 1.f) * 2 * by - by; };
                // Evenly spaced with a small shift. Apart from that, the tenth of ten has 9.45 /
                // 10 of the way from 55 to 450, about 428.
                const float way = std::lerp(kFirst, kHalf, (float(i) + 0.45f + vary(0.12f)) / float(row.birds));
                auto bird = ui::newSpr("#queqiaohui/bridge" + std::to_string(number % kForms + 1) + ".png");
                // The tilt follows the curve of onWay(): nearly 12 degrees near the bank, none at
                // the middle. The right side is its mirror.
                const float climbs = 12 * std::cos(way / kHalf * 1.5708f) + vary(9);
                const float turn = isRight ? climbs : -climbs, size = row.size + vary(0.06f);
                // over the banks they fly higher: no wing hangs out below a cloud
                constexpr float kCloud = 200, kClear = 290, kHigher = 22;
                // The full 22 up to a way of 200, nothing from 290 on, and in between a slope: 11
                // at 245.
                const float higher = kHigher * std::clamp((kClear - way) / (kClear - kCloud), 0.f, 1.f);
                const Vec2 place = onWay(isRight, way) + Vec2{0, higher - row.below - vary(3)};
                bird->setFlipped(isRight), bird->setRotation(turn), bird->setScale(size);
                // The way is kept with the bird, since showWay() compares it with how far the
                // prayers have come.
                birds_.push_back({addChild(std::move(bird), row.z), way, row.light});
                birds_.back().shown->setPosition(place);
            }
    constexpr int kFlock = 12;
    for (int i = 0; i < kFlock; ++i) {
        std::vector<PicturePtr> beats;
        for (const int beat : {1, 2, 3, 2})
            beats.push_back(Pictures::find("#queqiaohui/magpie" + std::to_string(beat) + ".png"));
        // Another first picture and three speeds, 0.13 to 0.15 s, keep the flock from beating its
        // wings in step.
        std::rotate(beats.begin(), beats.begin() + i % 4, beats.end());
        flock_.push_back(addChild(make<FrameAnimation>(std::move(beats), 0.13f + 0.01f * float(i % 3), true), -2));
    }
    const auto addCloud = [this](bool isRight, float way, float above, float scale) {
        auto bank = ui::newSpr("#queqiaohui/bank.png");
        bank->setFlipped(isRight);
        addChild(std::move(bank), onWay(isRight, way) + Vec2{0, above}, -1)->setScale(scale);
    };
    for (const bool isRight : {false, true}) {
        addCloud(isRight, 57, 27, 0.47f);  // before the shadow of who waits: it would lie on the sky
        addCloud(isRight, kShore, -14, 1.2f);
    }
}
void QueQiaoHuiView::addFigures() {
    constexpr int kHerdsman = 5020006, kWeaver = 1020021;
    he_ = addChild(make<Doll>(1, p_skin{.clothes = kHerdsman}, kFigure), -2);
    she_ = addChild(make<Doll>(2, p_skin{.clothes = kWeaver}, kFigure), -2);
    he_->turn(RightToUs), she_->turn(LeftToUs);
}
void QueQiaoHuiView::addButtons() {
    layout_.add(this, ui::new9Spr("#common/smallBj.png", {getInner().width - 24, 112}), "plate", -1);
    // `last` is a reference to onceAt_ or oftenAt_, so each button has its own time of the last
    // click.
    const auto prayer = [this](const char* text, const char* place, int how, double& last) {
        UIButton* button = layout_.add(
            this, how == Once ? ui::newGreenButton(text, {150, 54}) : ui::newRedButton(text, {150, 54}), place);
        button->onClick([this, how, &last] { pray(how, last); });
        return button;
    };
    once_ = prayer("祈福1次", "onceBtn", Once, onceAt_);
    often_ = prayer("祈福10次", "tenBtn", TenTimes, oftenAt_);
    onceCosts_ = layout_.add(this, make<CostLine>("", 19), "onceCosts", {0, 0.5f});
    oftenCosts_ = layout_.add(this, make<CostLine>("", 19), "tenCosts", {0, 0.5f});
    progress_ = layout_.add(this, ui::newLabel("", {.size = 21, .color = ui::color::def}), "progress");
    bar_ = layout_.add(this, make<ProgressBar>(ProgressBar::Options{.size = {210, 22}}), "bar", {0.5f, 0.5f});
    prize_ = layout_.add(this, make<GoodsItem>(nullptr, GoodsItem::Options{.clickEnable = true}), "prize");
    claim_ = layout_.add(this, ui::newGreenButton("领 取", {140, 54}), "claimBtn");
    claim_->setCoolingTime(1);
    // The button's look isn't relied on: the state is read again at the click. A target of 0
    // counts as not reached.
    claim_->onClick([] {
        const auto& now = Model::getQueQiaoHuiInfo();
        if (now.is_reward) NotifyOnScreen::add("已经领取过该奖励");
        else if (!now.target || now.time < now.target) NotifyOnScreen::add("祈福次数尚未达到");
        else ProtoManager::send(m_jieri_qifu_tos{Prize});
    });
}

// Draws first what the model holds, then moves the flock every 0.03 s and asks the server; its
// answer comes back through the signal.
void QueQiaoHuiView::onEnter() {
    BasePanel::onEnter();
    model().changed.connect(scope, [this](int activity) {
        if (activity == Model::Prayer) refresh();
    });
    refresh();
    TimerManager::every(scope, 0.03f, [this](float) { circle(); });
    askAnew(scope, [] { model().ask(Model::Prayer); });
}

void QueQiaoHuiView::pray(int how, double& last) {
    if (!Model::getQueQiaoHuiInfo().target) return;  // nobody knows the price yet
    // Two brakes: a second since the last click on this button, and the answer to its last
    // request. Either one alone refuses.
    if (Clock::seconds() - last < 1 || praying(how).isWaiting()) return NotifyOnScreen::add("操作太频繁了，请稍候！");
    last = Clock::seconds();
    praying(how).send(m_jieri_qifu_tos{how});
}

// Draws everything from the kept info. A target of 0 means that nothing is known: no bar, no
// prices, no banner, and the prayer buttons are grey.
void QueQiaoHuiView::refresh() {
    const auto& now = Model::getQueQiaoHuiInfo();
    const bool isKnown = now.target > 0, isReached = isKnown && now.time >= now.target;
    // Cut at 1, since prayers go on past the target: 100 of 200 is half the way, 230 of 200 the
    // whole.
    showWay(!isKnown ? 0 : std::min(1.f, float(now.time) / float(now.target)));
    // After showWay(), because the hearts are placed by where the figures stand. A negative
    // prayed_ means no count was seen before, so the first one is no news.
    showHearts(isReached, prayed_ >= 0 && prayed_ != now.time);
    // After the comparison above, which needs the old count.
    if (isKnown) prayed_ = now.time;
    bar_->setVisible(isKnown);
    if (isKnown) bar_->setPercentage(std::min(100.f, 100 * float(now.time) / float(now.target)));
    progress_->setString(isKnown ? "祈福进度：" + std::to_string(now.time) + " / " + std::to_string(now.target) : "");
    for (Node* price : {static_cast<Node*>(onceCosts_), static_cast<Node*>(oftenCosts_)}) price->setVisible(isKnown);
    if (isKnown)
        onceCosts_->setCost(Money::Gold, now.gold1, false), oftenCosts_->setCost(Money::Gold, now.gold2, false);
    prize_->setVisible(now.item_id);
    if (now.item_id) prize_->setGoods({.typeid_ = now.item_id, .num = 1});
    for (UIButton* button : {once_, often_}) button->setGrey(!isKnown);
    claim_->setString(now.is_reward ? "已领取" : "领 取");
    // A reason is given only for what can still be reached: at 100 of 200 it says that 100 are
    // missing.
    ui::setWhyGrey(*claim_, !isReached || now.is_reward,
                   isKnown && !isReached ? "还差" + std::to_string(now.target - now.time) + "次" : "");
    ui::setRedPoint(*claim_, isReached && !now.is_reward);
    // Made anew each time, because the target stands in its text; without removal they would pile
    // up.
    if (banner_) banner_->removeSelf();
    banner_ = !isKnown ? nullptr
                       : layout_.add(this, ui::newCaption("祈福" + std::to_string(now.target) + "次，共筑鹊桥", 34),
                                     "banner");
}

/// Where somebody stands who came so far from his bank.
Vec2 QueQiaoHuiView::onWay(bool isRight, float way) const {
    // A quarter of a sine: 26 above the bank's point at way 0, 90 at the middle, where it runs
    // level.
    const float height = 26 + 64 * std::sin(way / kHalf * 1.5708f);
    return layout_.at(isRight ? "right" : "left") + Vec2{isRight ? -way : way, height};
}
void QueQiaoHuiView::showWay(float part) {
    way_ = kHalf * part;
    // They stop 46 short of the bridge's end but never before 112: a way of 225 puts them at 179,
    // the whole way at 404.
    const float at = std::max(way_ - kBeside, kBank);  // before the first bird comes they wait
    constexpr Color kAhead{110, 150, 255};             // the bridge as it will be
    for (const Bird& bird : birds_) {
        // A bird has come once the way reaches its own. The others stay visible, bluish and faint.
        const bool hasCome = bird.way <= way_;
        bird.shown->setColor(hasCome ? bird.light : kAhead), bird.shown->setOpacity(hasCome ? 255 : 78);
    }
    // Sets the flock at once, so it doesn't stand in the old gap until the next tick.
    circle();
    he_->setPosition(onWay(false, at)), she_->setPosition(onWay(true, at));
}

/// Over what is still missing birds fly from both sides toward the middle, fewer as the bridge grows.
void QueQiaoHuiView::circle() {
    constexpr float kSeconds = 16, kHigh = 46, kArc = 54, kFades = 5;
    const float from = std::max(way_, kBank) + 70, open = kHalf - 30 - from;
    // How many fly on each side. At way 0 the gap is 450 - 30 - 182 = 238, and 6 * 238 / 338
    // rounded up makes 5; at half the way it is 3. A finished bridge leaves a gap below 0 and so
    // none.
    const auto wanted = size_t(std::ceil(float(flock_.size()) / 2 * std::clamp(open / (kHalf - kBank), 0.f, 1.f)));
    for (size_t i = 0; i < flock_.size(); ++i) {
        const bool isRight = i % 2;
        const size_t place = i / 2;
        flock_[i]->setVisible(place < wanted);
        // Also keeps the division by wanted below from ever meeting a 0.
        if (place >= wanted) continue;
        // t runs from 0 to 1 in 16 seconds. The birds of a side are spread evenly, with 5 a fifth
        // apart, and the right side is ahead by 0.4 of such a step, so the two aren't mirror
        // images.
        const float t = std::fmod((float(place) + (isRight ? 0.4f : 0.f)) / float(wanted) +
                                      float(std::fmod(Clock::seconds() / kSeconds, 1)),
                                  1.f),
                    sways = 14 * std::sin(float(i) * 2.4f), climbs = 24 * std::cos(t * 3.1416f);
        flock_[i]->setPosition(onWay(isRight, from + t * open) + Vec2{0, kHigh + kArc * std::sin(t * 3.1416f) + sways});
        flock_[i]->setFlipped(isRight), flock_[i]->setRotation(isRight ? climbs : -climbs);
        flock_[i]->setScale(0.78f + 0.12f * std::sin(float(i) * 1.7f));
        // Fades in over the first fifth and out over the last, which hides the jump from t = 1
        // back to 0.
        flock_[i]->setOpacity(int(255 * std::min({1.f, kFades * t, kFades * (1 - t)})));
    }
}
void QueQiaoHuiView::showHearts(bool isReached, bool isNews) {
    constexpr float kBreast = 66;
    // Made once and then left to run, however often refresh() comes.
    if (isReached && !middleHearts_)
        middleHearts_ = addChild(hearts(true), (he_->getPosition() + she_->getPosition()) * 0.5f + Vec2{0, kBreast});
    // The pointer is emptied too, so a target reached later gets new hearts.
    if (!isReached && middleHearts_) std::exchange(middleHearts_, nullptr)->removeSelf();
    // A new count below the target gives each figure a short burst; once they have met, the
    // lasting hearts take over.
    if (!isReached && isNews)
        for (const Node* who : {he_, she_}) addChild(hearts(false), who->getPosition() + Vec2{0, kBreast});
}

MODULE(magpieBridge) {
    PanelManager::opens<QueQiaoHuiView>(EventType::OPEN_CLOSE_QUE_QIAO_HUI_VIEW);
    ProtoManager::addListenServer([](const m_jieri_qifu_info_toc& m) {
        Model::getQueQiaoHuiInfo() = m;
        model().prayerChanged();
    });
    ProtoManager::addListenServer([](const m_jieri_qifu_toc& m) {  // the rest stays
        // The answer isn't asked which prayer it belongs to, so both locks are opened.
        for (const int how : {Once, TenTimes}) praying(how).answered();
        auto& now = Model::getQueQiaoHuiInfo();
        // This answer carries progress only. Prices and prize are kept from the full info, so the
        // struct isn't replaced as a whole.
        now.is_reward = m.is_reward, now.time = m.time, now.target = m.target;
        model().prayerChanged();
    });
}

// Fills the model with sample info before it opens the window, which draws in onEnter().
static void show(int prayed) {
    Model::getQueQiaoHuiInfo() = {
        .time = prayed, .target = 200, .reward_list = {601011}, .item_id = 21000117, .gold1 = 20, .gold2 = 180};
    model().prayerChanged();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_QUE_QIAO_HUI_VIEW, kOpen);
}
// Three stages with a target of 200: half a bridge, none at all, and a finished one, where 230 is
// cut to the whole way.
SHOW_VIEW(QueQiaoHuiView) { show(100); }
SHOW_VIEW(QueQiaoHuiBegins) { show(0); }
SHOW_VIEW(QueQiaoHuiMeets) { show(230); }
