// 鹊桥会: prayers that build a bridge.
#include "gamecore/modules/miscActivity/misc/queqiaohui/QueQiaoHuiView.h"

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

constexpr float kHalf = 450;                // the way of each to the middle
constexpr float kShore = 109, kFirst = 55;  // half of a bank, and where the birds come from
constexpr float kFigure = 0.6f, kBeside = 40, kBank = 112;
enum Way { Once = 1, TenTimes, Prize };
enum Facing { RightToUs = 3, LeftToUs = 5 };

/// Each of both waits for its own answer, also in a window that was closed and opened again.
AskOnce& praying(int how) {
    struct Prayers {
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

QueQiaoHuiView::QueQiaoHuiView() : BasePanel({.title = "鹊桥相会"}), layout_("QueQiaoHuiView") {
    const Rect inner = getInner();
    addChild(ui::new9Spr("#queqiaohui/sky.png", {inner.width, inner.height}), inner.center(), -5);
    addBridge();
    addFigures();
    addButtons();
}

void QueQiaoHuiView::addBridge() {
    struct Row {
        int birds;
        float below, size;
        Color light;
        int z;
    };
    static constexpr Row kRows[] = {{8, -14, 0.80f, {150, 160, 225}, -4},
                                    {7, 2, 0.96f, {215, 220, 250}, -3},
                                    {6, 30, 1.18f, {255, 255, 255}, -1}};  // the next ones hide a hem
    constexpr int kBeats = 4;
    int number = 0;
    for (const Row& row : kRows)
        for (int i = row.birds; i-- > 0;)  // who follows flies over the tails of those ahead
            for (const bool isRight : {false, true}) {
                const auto vary = [&](float by) { return std::fmod(float(++number) * 0.618f, 1.f) * 2 * by - by; };
                const float way = std::lerp(kFirst, kHalf, (float(i) + 0.45f + vary(0.12f)) / float(row.birds));
                std::vector<PicturePtr> beats;
                for (int k = 0; k < kBeats; ++k)
                    beats.push_back(
                        Pictures::find("#queqiaohui/magpie" + std::to_string((number + k) % kBeats + 1) + ".png"));
                auto bird = make<FrameAnimation>(std::move(beats), 0.16f + vary(0.03f), true);
                const float climbs = 12 * std::cos(way / kHalf * 1.5708f) + vary(9);
                const float turn = isRight ? climbs : -climbs, size = row.size + vary(0.06f);
                bird->setColor(row.light);
                // over the banks they fly higher: no wing hangs out below a cloud
                constexpr float kCloud = 200, kClear = 290, kHigher = 34;
                const float higher = kHigher * std::clamp((kClear - way) / (kClear - kCloud), 0.f, 1.f);
                const Vec2 place = onWay(isRight, way) + Vec2{0, higher - row.below - vary(3)};
                birds_.push_back({addChild(std::move(bird), row.z), way, place, size, turn, isRight});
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
    constexpr int kHerdsman = 1023005, kWeaver = 1020021;
    he_ = addChild(make<Doll>(1, p_skin{.clothes = kHerdsman}, kFigure), -2);
    she_ = addChild(make<Doll>(2, p_skin{.clothes = kWeaver}, kFigure), -2);
    he_->turn(RightToUs), she_->turn(LeftToUs);
}
void QueQiaoHuiView::addButtons() {
    layout_.add(this, ui::new9Spr("#common/smallBj.png", {getInner().width - 24, 112}), "plate", -1);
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
    claim_->onClick([] {
        const auto& now = Model::getQueQiaoHuiInfo();
        if (now.is_reward) NotifyOnScreen::add("已经领取过该奖励");
        else if (!now.target || now.time < now.target) NotifyOnScreen::add("祈福次数尚未达到");
        else ProtoManager::send(m_jieri_qifu_tos{Prize});
    });
}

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
    if (Clock::seconds() - last < 1 || praying(how).isWaiting()) return NotifyOnScreen::add("操作太频繁了，请稍候！");
    last = Clock::seconds();
    praying(how).send(m_jieri_qifu_tos{how});
}

void QueQiaoHuiView::refresh() {
    const auto& now = Model::getQueQiaoHuiInfo();
    const bool isKnown = now.target > 0, isReached = isKnown && now.time >= now.target;
    showWay(!isKnown ? 0 : std::min(1.f, float(now.time) / float(now.target)));
    showHearts(isReached, prayed_ >= 0 && prayed_ != now.time);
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
    ui::setWhyGrey(*claim_, !isReached || now.is_reward,
                   isKnown && !isReached ? "还差" + std::to_string(now.target - now.time) + "次" : "");
    ui::setRedPoint(*claim_, isReached && !now.is_reward);
    if (banner_) banner_->removeSelf();
    banner_ = !isKnown ? nullptr
                       : layout_.add(this, ui::newCaption("祈福" + std::to_string(now.target) + "次，共筑鹊桥", 34),
                                     "banner");
}

/// Where somebody stands who came so far from his bank.
Vec2 QueQiaoHuiView::onWay(bool isRight, float way) const {
    const float height = 26 + 64 * std::sin(way / kHalf * 1.5708f);
    return layout_.at(isRight ? "right" : "left") + Vec2{isRight ? -way : way, height};
}
void QueQiaoHuiView::showWay(float part) {
    way_ = kHalf * part;
    const float at = std::max(way_ - kBeside, kBank);  // before the first bird comes they wait
    for (const Bird& bird : birds_) {
        if (bird.way > way_) continue;
        bird.shown->setFlipped(bird.toLeft), bird.shown->setRotation(bird.turn);
        bird.shown->setScale(bird.size), bird.shown->setPosition(bird.place);
    }
    circle();
    he_->setPosition(onWay(false, at)), she_->setPosition(onWay(true, at));
}

/// Whom no prayer has called yet flies round in the sky between the lovers, smaller where the flock is far away.
void QueQiaoHuiView::circle() {
    constexpr float kDeep = 104, kRound = 36;  // seconds
    const float wide = 70 + 0.44f * (kHalf - way_);
    for (size_t i = 0; i < birds_.size(); ++i) {
        const Bird& bird = birds_[i];
        if (bird.way <= way_) continue;
        // as seeds lie in a sunflower: everybody has as much room around him
        const float own = std::fmod(float(i) * 0.618034f, 1.f),
                    out = std::sqrt((float(i) + 0.5f) / float(birds_.size())),
                    angle = 6.2832f * (own + float(std::fmod(Clock::seconds() / kRound, 1))), ahead = -std::sin(angle),
                    climbs = std::cos(angle) * 24, near = ahead * out;
        const bool toLeft = ahead < 0;
        const float size = 0.45f + 0.15f * near;
        const Vec2 place{std::cos(angle) * out * wide * (1 + 0.16f * near), -near * kDeep * (1 + 0.16f * near)};
        bird.shown->setPosition(layout_.at("flock") + place);
        bird.shown->setFlipped(toLeft), bird.shown->setRotation(toLeft ? climbs : -climbs);
        bird.shown->setScale(size * std::max(0.45f, std::abs(ahead)), size);  // who turns is seen from behind
    }
}
void QueQiaoHuiView::showHearts(bool isReached, bool isNews) {
    constexpr float kBreast = 66;
    if (isReached && !middleHearts_)
        middleHearts_ = addChild(hearts(true), (he_->getPosition() + she_->getPosition()) * 0.5f + Vec2{0, kBreast});
    if (!isReached && middleHearts_) std::exchange(middleHearts_, nullptr)->removeSelf();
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
        for (const int how : {Once, TenTimes}) praying(how).answered();
        auto& now = Model::getQueQiaoHuiInfo();
        now.is_reward = m.is_reward, now.time = m.time, now.target = m.target;
        model().prayerChanged();
    });
}

static void show(int prayed) {
    Model::getQueQiaoHuiInfo() = {
        .time = prayed, .target = 200, .reward_list = {601011}, .item_id = 21000117, .gold1 = 20, .gold2 = 180};
    model().prayerChanged();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_QUE_QIAO_HUI_VIEW, kOpen);
}
SHOW_VIEW(QueQiaoHuiView) { show(100); }
SHOW_VIEW(QueQiaoHuiBegins) { show(0); }
SHOW_VIEW(QueQiaoHuiMeets) { show(230); }
