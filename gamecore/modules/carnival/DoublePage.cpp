/*
 * Shows which packages still pay double, with the cheapest of them large on the stage and the
 * others listed below along with it. The page takes its data from RechargeModel::extras and not
 * from the event's record, so onEnter() subscribes to that field and each change leads back to
 * show(). From there showPackages() rebuilds the cards in the strip at the foot.
 */
#include "gamecore/modules/carnival/DoublePage.h"

#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/modules/recharge/RechargeModel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ui.h"

namespace {

// kFoot, 112 + 30 = 142, is the height of both texts on the stage, just above the strip of
// packages.
constexpr float kPlate = 112, kAround = 16, kFoot = kPlate + 30;
constexpr Size kButton{180, 60};
constexpr float kPaid = 0.22f, kGained = 0.69f;  // where both stand in the picture
constexpr int64_t kGoldOfYuan = 100;

// Whole yuan only, by integer division: 3000 gold gives 30元.
std::string priceOf(int64_t gold) { return std::to_string(gold / kGoldOfYuan) + "元"; }

}  // namespace

DoublePage::DoublePage(const Place& place) : EventPage(place) {
    const Size size = place.size;
    addChild(ui::new9Spr("#carnival/double.png", size), getBox().center(), -2);
    addChild(ui::newCaption("双倍元宝", 46), Vec2{size.width * kPaid, size.height - 40});
    addChild(ui::newLabel("每档每日首次购买", {.size = 20, .color = ui::color::def, .stroke = 2}),
             Vec2{size.width * kPaid, size.height - 80})
        ->setAnchorPoint({0.5f, 0.5f});
    for (const auto& [at, wide] : {std::pair{kPaid, 260.f}, {kGained, 340.f}})  // or they would melt into the gold
        addChild(ui::new9Spr("#common/nameband.png", {wide, 46}), Vec2{size.width * at, kFoot});
    paid_ =
        addChild(make<HtmlLabel>("", HtmlLabel::Options{.fontSize = 24, .stroke = 2}), Vec2{size.width * kPaid, kFoot});
    paid_->setAnchorPoint({0.5f, 0.5f});
    addChild(ui::newSpr("#common/xinshou_next_arrow.png"), Vec2{size.width * 0.42f, size.height * 0.55f});
    addChild(ui::new9Spr("#common/smallBj.png", {size.width, kPlate}), Vec2{size.width / 2, kPlate / 2}, -1);
    // The width leaves room for the button and three margins: left of the cards, between cards and
    // button, and right of the button.
    packages_ = addChild(ui::newNode({size.width - kButton.width - 3 * kAround, kPlate}), Vec2{kAround, 0});
    addChild(ui::newRedButton("前往充值", kButton), Vec2{size.width - kAround - kButton.width / 2, kPlate / 2})
        ->onClick([] { openRecharge(); });
}

void DoublePage::onEnter() {
    EventPage::onEnter();
    // Without this the page would miss the answer about packages, which changes RechargeModel and
    // not the record of this event.
    RechargeModel::getInstance().registerModelChanged(scope, &RechargeModel::extras, [this] { refreshSoon(); });
}

// There are three cases: an empty map means that nothing is known and leaves both texts blank, a
// factor above 1 puts a package on the stage, and a map with only factors of 1 says that today's
// are used up.
void DoublePage::show(const EventRecord&) {
    const auto& all = RechargeModel::getInstance().extras[RechargeModel::Extra::Double];
    std::vector<int64_t> packages;
    for (const auto& [gold, times] : all)
        if (times > 1) packages.push_back(gold);
    std::string paid, gained;  // neither is known before the first answer
    if (!packages.empty()) {
        // The map is sorted by gold and the loop keeps that order, so the first package is the
        // cheapest.
        const int64_t gold = packages.front();
        paid = priceOf(gold) + "  " + HtmlUtil::font(std::to_string(gold) + "元宝", ui::color::gold, 24);
        gained = "得" + std::to_string(2 * gold) + "元宝";
    } else if (!all.empty()) {
        paid = "今日双倍已享完";
        gained = "明日再来";
    }
    paid_->setString(paid);
    // The caption is made anew each time, so the previous one has to go first or both would lie on
    // top of each other. On the first call gained_ is still null.
    if (gained_) gained_->removeSelf();
    gained_ = addChild(ui::newCaption(gained, 36), Vec2{getContentSize().width * kGained, kFoot});
    showPackages(packages);
}

/// Side by side, in a second row where they are many.
void DoublePage::showPackages(const std::vector<int64_t>& packages) {
    constexpr int kColumns = 4;
    constexpr float kApart = 8;
    packages_->removeAllChildren();
    const Size room = packages_->getContentSize();
    // At most eight cards fit, in two rows of four. As the list runs from cheap to dear, it is the
    // dearest that are left out beyond that. Five packages already need the second row and its
    // lower cards.
    const int count = std::min(int(packages.size()), 2 * kColumns), rows = count > kColumns ? 2 : 1;
    // Two rows of 42 with a gap of 8 take 92 of the strip's 112; a single row can use 76.
    const Size card{(room.width - (kColumns - 1) * kApart) / kColumns, rows > 1 ? 42.f : 76.f};
    for (int i = 0; i < count; ++i) {
        const int64_t gold = packages[size_t(i)];
        // This is the centre of the card. With two rows they lie (42 + 8) / 2 = 25 above and below
        // the middle, the first four cards on top.
        const Vec2 at{(card.width + kApart) * float(i % kColumns) + card.width / 2,
                      room.height / 2 + (rows > 1 ? (i < kColumns ? 1.f : -1.f) * (card.height + kApart) / 2 : 0)};
        packages_->addChild(ui::new9Spr("#common/normalBj.png", card), at);
        const std::string gained =
            HtmlUtil::font("得" + std::to_string(2 * gold), ui::color::yellow, rows > 1 ? 18 : 22);
        packages_
            ->addChild(make<HtmlLabel>(priceOf(gold) + (rows > 1 ? " " : "<br/>") + gained,
                                       HtmlLabel::Options{.width = card.width, .fontSize = 18, .centered = true}),
                       at, 1)
            ->setAnchorPoint({0.5f, 0.5f});
    }
}
