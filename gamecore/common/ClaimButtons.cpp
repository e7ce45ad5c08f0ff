/*
 * Builds one button per offer with a note under it and turns a tap into a call of the caller's
 * claim function. Offers, buttons and notes share one index, so the constructor fills them in the
 * same order. It ends in refresh(), as onEnter() and setGold() do, and that is where notes get
 * their words and buttons turn grey. While shown, changes of gold or of the membership level
 * request another refresh. A tap goes to ask(), which may answer with a notice or a dialog instead
 * of claiming.
 */
#include "gamecore/common/ClaimButtons.h"

#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ui.h"

static constexpr float kHeight = 114, kButton = 84, kNote = 52,
                       kMiddle = 71;  // where windows place it

// The range check guards the table: 3 reads kTimes[2] and gives "三倍领取", while 7 lies beyond it and
// gives "7倍领取".
static std::string textOf(const ClaimButtons::Offer& offer) {
    static constexpr const char* kTimes[] = {"免费", "双倍", "三倍", "四倍", "五倍"};
    if (!offer.text.empty()) return offer.text;
    const bool known = offer.times >= 1 && offer.times <= int(std::size(kTimes));
    return (known ? kTimes[offer.times - 1] : std::to_string(offer.times) + "倍") + std::string("领取");
}
// A single claim passes whatever its price. For the others both kinds of gold add up: 30 free and
// 80 bound pay for 100.
static bool canPay(const ClaimButtons::Offer& offer) {
    const PlayerFacts& player = PlayerFacts::getInstance();
    return offer.times <= 1 || player.gold + player.gold_bind >= offer.gold;
}
static bool isMember() { return myRole().attr.super_vip_level > 0; }

ClaimButtons::ClaimButtons(Options options) : BaseLayer({.enabled = false}), options_(std::move(options)) {
    const float step = options_.step;
    // Two offers at a step of 220 make it 440 wide, with buttons at 110 and 330.
    setContentSize({step * float(options_.offers.size()), kHeight});
    setAnchorPoint({0.5f, kMiddle / kHeight});
    float x = step / 2;
    for (size_t i = 0; i < options_.offers.size(); ++i) {
        const Offer& offer = options_.offers[i];
        const Size size{170, 56};
        auto button =
            offer.times > 1 ? ui::newYellowButton(textOf(offer), size) : ui::newGreenButton(textOf(offer), size);
        buttons_.push_back(addChild(std::move(button), {x, kButton}));
        buttons_.back()->onClick([this, i] { ask(options_.offers[i]); });
        buttons_.back()->setCoolingTime(1);  // a second tap would be refused
        notes_.push_back(addChild(
            make<HtmlLabel>("", HtmlLabel::Options{.fontSize = 18, .stroke = 1, .centered = true}), {x, kNote}));
        // Anchored at its upper edge, so the second line grows downwards and not into the button.
        notes_.back()->setAnchorPoint({0.5f, 1});
        x += step;
    }
    refresh();
}

void ClaimButtons::onEnter() {
    Dispatcher::addEventListener(scope, EventType::ROLE_SUPER_VIP_LEVEL_CHANGE, [this] { refreshSoon(); });
    // Both balances are watched, since canPay() adds them.
    for (const auto balance : {&PlayerFacts::gold, &PlayerFacts::gold_bind})
        PlayerFacts::getInstance().registerModelChanged(scope, balance, [this] { refreshSoon(); });
    refresh();
}

void ClaimButtons::refresh() {
    for (size_t i = 0; i < notes_.size(); ++i) {
        const Offer& offer = options_.offers[i];
        const bool closed = options_.onlyMembers && !isMember();
        // the server's refusal leads to the recharge window; a mere notice leads nowhere
        buttons_[i]->setGrey(!closed && !canPay(offer) && !options_.tooPoor.empty());
        // A free offer has a note as well, merely hidden, so that the indices keep matching.
        notes_[i]->setVisible(offer.times > 1);
        notes_[i]->setString(closed ? HtmlUtil::font("VIP1可领取多倍", ui::color::green)
                                    : HtmlUtil::font("消耗" + std::to_string(offer.gold) + "元宝",
                                                     canPay(offer) ? ui::color::green : ui::color::red) +
                                          "<br/>" + HtmlUtil::font("(优先绑定元宝)", ui::color::plain, 17));
    }
}

// Each offer of that multiple takes the price; without one nothing changes but the redrawing.
void ClaimButtons::setGold(int times, int64_t gold) {
    for (Offer& offer : options_.offers)
        if (offer.times == times) offer.gold = gold;
    refresh();
}
UIButton* ClaimButtons::getButton(int times) const {
    for (size_t i = 0; i < buttons_.size(); ++i)
        if (options_.offers[i].times == times) return buttons_[i];
    return nullptr;
}

// Starts from 1, so that is the answer even if nothing can be paid. With 100 gold, double at 50
// and triple at 200 it gives 2; to somebody who is no member, where multiples are reserved, 1.
int ClaimButtons::getBest() const {
    int best = 1;
    if (isMember() || !options_.onlyMembers)
        for (const Offer& offer : options_.offers)
            if (canPay(offer)) best = std::max(best, offer.times);
    return best;
}

void ClaimButtons::ask(const Offer& offer) {
    if (!options_.tooPoor.empty() && !canPay(offer)) return NotifyOnScreen::add(options_.tooPoor);
    if (offer.times > 1 && options_.onlyMembers && !isMember()) {
        const auto recharge = [] { openRecharge(); };
        ui::createAlertView({.btns = {{}, {"成为VIP", recharge}},
                             .text = "充值6元即可成为VIP1，可以领取多倍奖励！是否升级VIP？",
                             .alertTag = "goToBeVIPview",
                             .silence = AlertView::Silence::Ignore});
        return;
    }
    // The copy keeps the function alive while it runs. Neither the offer, which lives in options_,
    // nor a member may be touched after the call.
    const auto claim = options_.claim;  // it may close the window around this
    claim(offer.times);
}
