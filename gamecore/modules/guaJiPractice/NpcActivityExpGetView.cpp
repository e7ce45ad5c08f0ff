/*
 * Shows the stored experience with the time left for today, and sends the requests to take it or
 * the offline gifts. The constructor builds the widgets and fills them once; onEnter then
 * subscribes to the model, starts a tick each second and asks the server. All these paths end in
 * refresh(), which reads GuajiModel afresh and keeps nothing of its own. Requests change nothing
 * on the screen by themselves: new numbers come through the model.
 */
#include "gamecore/modules/guaJiPractice/NpcActivityExpGetView.h"

#include <algorithm>

#include "gamecore/common/AskAnew.h"
#include "gamecore/common/ClaimButtons.h"
#include "gamecore/common/Liquid.h"
#include "gamecore/common/Trigrams.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/guaJiPractice/GuajiModel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"
#include "proto/guaji.h"

NpcActivityExpGetView::NpcActivityExpGetView() : BasePanel({.style = 2, .size = {740, 460}, .title = "储 备 经 验"}) {
    constexpr int kExperience = 22800100;
    Layout layout("NpcActivityExpGetView");
    const Rect inner = getInner();
    addChild(ui::newPage({inner.width, inner.height}), inner.center(), -2);
    // Both lines start with an empty value; refresh() writes it.
    const auto fact = [&](const char* caption, const char* place, MultiLabel::Part value) {
        auto* line = layout.add(this,
                                make<MultiLabel>(MultiLabel::Parts{{caption, ui::color::def}, std::move(value)},
                                                 MultiLabel::Options{.fontSize = 22}),
                                place, {0, 0.5f});
        return line;
    };
    time_ = fact("剩余挂机时长:", "time", {"", ui::color::green});
    exp_ = fact("当前储备经验:", "exp", {"", ui::color::gold, 36});
    layout.add(this, ui::newGoodsItem(kExperience, 1), "store", {0.5f, 0.5f});
    layout.add(this, ui::newTrigrams(236), "orb", {0.5f, 0.5f}, -1)->setOpacity(190);
    // The liquid shares its place with the trigrams, which lie one layer lower and shine through
    // only where it lets them.
    orb_ = layout.add(this, make<Liquid>("#guaJiPractice/", "ball.png", "surface.png"), "orb", {0.5f, 0.5f});
    const auto number = [](const char* text) {
        return HtmlUtil::font(text, ui::color::gold, 18);
    };  // else one reads 1.30
    // The four hours in this text are GuajiStore::kADay written out by hand, so a change of one
    // needs a change of the other.
    layout.add(this,
               make<HtmlLabel>("提示:<br/>" + number("1.") + "30级以上玩家在主城安全区挂机，可自动进行修炼;<br/>" +
                                   number("2.") + "每天在线挂机的上限是4小时；<br/>" + number("3.") +
                                   "储备的经验越多，多倍领取需要消耗的元宝就越多",
                               HtmlLabel::Options{.width = 470, .fontSize = 18, .lineGap = 6}),
               "tips", {0, 1});
    // The server counts from zero: twice is sent as 1, three times as 2. The multiples offered
    // here must match those priced in refresh().
    claims_ = layout.add(
        this,
        make<ClaimButtons>(ClaimButtons::Options{.offers = {{}, {.times = 2}, {.times = 3}},
                                                 .claim =
                                                     [this](int times) {
                                                         // may() decides whether a press is sent; onEnter()
                                                         // reports the answer to the same ask_ when the model
                                                         // changes.
                                                         if (ask_.may())
                                                             ProtoManager::send(m_guaji_fetch_tos{.type = times - 1});
                                                     },
                                                 .onlyMembers = false,
                                                 .step = 230}),
        "claim");
    gifts_ = layout.add(this, ui::newLabel("", {.size = 22, .color = ui::color::gold}), "gifts", {0, 0.5f});
    fetchGifts_ = layout.add(this, ui::newGreenButton("领取", {92, 40}), "fetchGifts");
    fetchGifts_->onClick([] { askOnce(m_lixianguaji_fetch_tos{.type = 1}); });
    // Must stay last: refresh() uses all six widget pointers, and none has a value before its line
    // above has run.
    refresh();
}

void NpcActivityExpGetView::onEnter() {
    BasePanel::onEnter();
    GuajiModel::getInstance().registerModelChanged(scope, &GuajiModel::offline, [this] { refresh(); });
    // Whatever fires this signal counts as the answer to a claim, for the handler does not look at
    // the cause.
    GuajiModel::getInstance().changed.connect(scope, [this] {
        ask_.answered();
        refresh();
    });
    // Between two messages now() counts on by itself, so without this tick the time and the orb
    // would stand still on the screen.
    TimerManager::every(scope, 1, [this](float) { refresh(); });
    // Asked last, when the listeners are in place to hear the answer.
    askAnew(scope, [] { ProtoManager::send(m_guaji_info_tos{}); });
}

// Time, experience, orb and prices come from one call of now(), so they all belong to the same
// moment.
void NpcActivityExpGetView::refresh() {
    const GuajiStore store = GuajiModel::getInstance().now();
    const auto& offline = GuajiModel::getInstance().offline;
    gifts_->setString("离线礼包：" + std::to_string(offline.giftnum) + "个");
    gifts_->setVisible(offline.giftnum > 0);
    fetchGifts_->setVisibleEnable(offline.giftnum > 0);
    time_->setString(GameUtil::getFormatTimes2(store.left));
    exp_->setString(std::to_string(store.exp));
    // The orb takes a share of the maximum. Where nothing can be stored the divisor becomes 1
    // instead of 0, so an empty store gives an empty orb.
    orb_->fill(float(store.exp) / float(std::max<int64_t>(1, GuajiModel::getMax())));
    // Taking it once gets no price. The others follow the growing store: at 250000 they stand at 3
    // and 6.
    for (const int times : {2, 3}) claims_->setGold(times, GuajiModel::price(store.exp, times));
}
