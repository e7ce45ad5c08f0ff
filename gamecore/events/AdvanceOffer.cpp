/*
 * Offers the hero a cheaper advance for one of his systems. lowest picks the system from the
 * role's data, and Page draws it, looks up price and rebate by position and order, and hands the
 * choice to the caller's buy. What has been bought comes from the caller's bought, not from the
 * page, which keeps no state of its own and is built anew with each show. Both callbacks must be
 * set, as calling an empty std::function throws.
 */
#include "gamecore/events/AdvanceOffer.h"

#include <algorithm>

#include "gameconfig/jieri_jinjie.h"
#include "gamecore/common/CostLine.h"
#include "gamecore/common/Nothing.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/role/SystemModel.h"
#include "gamecore/ui/ui.h"

// The last order that still has an offer: a system at 14 is shown going to 15, one at 15 is left
// out.
static constexpr int kLastOrder = 14;

// On equal order and experience the earlier one in kInOrder stays, because >= rejects the later.
// With order 3, then order 2 and 80 experience, then order 2 and 20 experience, the third wins.
// Gives nothing if no system qualifies.
std::optional<AdvanceOffer::System> AdvanceOffer::lowest() {
    using A = AdvanceSystems;
    constexpr int kInOrder[] = {A::ZUOQILOADPOSITION,  A::CHIBANGLOADPOSITION, A::JUEWEILOADPOSITION,
                                A::ZHENFALOADPOSITION, A::LINGHUOLOADPOSITION, A::XINHUNLOADPOSITION,
                                A::YIJINGLOADPOSITION};
    const p_equip_upgrade* best = nullptr;
    std::optional<System> found;
    for (const int position : kInOrder) {
        const auto* now = myRole().getEquipUpgradeInfos(position);
        const int order = myRole().getOrder(position);
        if (!now || order < 1 || order > kLastOrder) continue;
        if (found && (order > found->order || (order == found->order && now->exp >= best->exp))) continue;
        // Both are set together, so best is never null when the comparison above reads its
        // experience.
        best = now, found = System{position, order};
    }
    return found;
}

namespace {

class Page : public EventPage {
public:
    Page(const Place& place, const AdvanceOffer& how) : EventPage(place), how_(how) {}

private:
    void show(const EventRecord&) override {
        // show can run again on the same page, and without this the new nodes would lie on top of
        // the old ones.
        removeAllChildren();
        const auto bought = how_.bought();
        // A purchase goes first: by then lowest may name another system, and the page would show
        // an offer that was not the one bought.
        const auto which = bought ? bought : AdvanceOffer::lowest();
        const auto* offer = which ? gameconfig::jieri_jinjie2(which->position, which->order) : nullptr;
        const Size size = getContentSize();
        // Covers both cases, no system to advance and no row for its position and order.
        if (!offer) {
            addChild(ui::newNothing("现在没有可以进阶的系统", "#nothing/bag.png"),
                     Vec2{size.width / 2, size.height / 2});
            return;
        }
        constexpr float kAround = 14;
        const float left = size.width * 0.5f;
        auto* stage =
            addChild(make<Stage>(Size{left, size.height}, Stage::Hall::Empty), Vec2{left / 2, size.height / 2});
        stage->setAnchorPoint({0.5f, 0.5f});
        // Shows the model of the order to be reached, not the present one.
        stage->addChild(newSystemModel(which->position, which->order + 1, {left, size.height}));

        const float middle = left + (size.width - left) / 2;
        // The result is dereferenced for its name below, so kSystems must list every position that
        // lowest or bought can give.
        const auto* system =
            std::ranges::find(AdvanceSystems::kSystems, which->position, &AdvanceSystems::System::position);
        const auto word = [&](std::string text, float y, float size_, Color color) {
            addChild(ui::newLabel(std::move(text), {.size = size_, .color = color}), Vec2{middle, y})
                ->setAnchorPoint({0.5f, 0.5f});
        };
        addChild(ui::newCaption(std::string(system->name) + "进阶折扣", 30), Vec2{middle, size.height - 30});
        const Vec2 step{middle, size.height - 78};
        constexpr float kBeside = 28;
        addChild(ui::newSpr("#common/xinshou_next_arrow.png"), step)->setScale(0.8f);
        // Side 0 is the present order, ending left of the arrow; side 1 is the next, beginning
        // right of it. Opposite anchors keep the gap equal however wide the numbers are.
        for (const int side : {0, 1})
            addChild(ui::newLabel(std::to_string(which->order + side) + "阶", {.size = 26, .color = ui::color::green}),
                     step + Vec2{side ? kBeside : -kBeside, 0})
                ->setAnchorPoint({side ? 0.f : 1.f, 0.5f});
        addChild(make<RewardRow>(offer->goods, RewardRow::Options{.width = 170, .centered = true}),
                 Vec2{middle, size.height - 146});
        word("购买即返" + std::to_string(offer->rebate) + "绑定元宝，" + how_.limit, 128, 20, ui::color::yellow);
        auto* price = addChild(make<CostLine>(Money::Gold, offer->sale));
        auto* note = addChild(ui::newLabel("(优先绑定元宝)", {.size = 17, .color = ui::color::plain}));
        // Centres price and note as one line, with a gap of 8. For middle 600, a price 92 wide and
        // a note of 120, wide is 100 and start 490, so the line runs from 490 to 710.
        const float wide = price->getContentSize().width + 8,
                    start = middle - (wide + note->getContentSize().width) / 2;
        price->setPosition({start, 96});
        note->setPosition({start + wide, 96});
        note->setAnchorPoint({0, 0.5f});
        price->setName("price");
        price->setGrey(bool(bought));
        auto* button =
            addChild(ui::newRedButton(bought ? "已购买" : "立即购买", {170, 56}), Vec2{middle, kAround + 34});
        button->setName("buy");
        button->setGrey(bool(bought));
        button->setCoolingTime(3);  // the answer brings the page anew
        // bought and which are copied, since they are locals of show and the click comes after it
        // has returned. The purchase thus names the system that was on display, even if lowest
        // would now choose another.
        button->onClick([this, bought, which] {
            if (bought) NotifyOnScreen::add("已经购买过了");
            else how_.buy(*which);
        });
    }
    const AdvanceOffer how_;
};

}  // namespace

EventPage::Maker advanceOfferPage(AdvanceOffer how) { return EventPage::of<Page>(std::move(how)); }
