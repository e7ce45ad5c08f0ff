/*
 * Turns the server's list of suit conditions into goals and builds the page that shows them.
 * Whether a goal is ready or taken is the server's word; the pieces counted here from the worn
 * equipment serve the text alone. The page puts the common reward page above a foot with a hint
 * and a button to the discount shop.
 */
#include "gamecore/modules/chongZhiHuiKui/SuitContest.h"

#include <algorithm>

#include "gameconfig/itemVO.h"
#include "gamecore/common/goods/GoodsModel.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/events/RewardPage.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/shenqi/ShenQiEvents.h"
#include "gamecore/modules/suit/SuitController.h"
#include "gamecore/modules/suit/SuitModel.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr int kShop = 15;  // of discounts: what deifies

// Counts worn pieces that are deified and need at least this grade. For grade 5 a deified piece of
// grade 6 counts, one of grade 4 does not, nor does one with shenhua_level 0. A piece without a
// config row is passed over.
int countWorn(int grade) {
    return int(std::ranges::count_if(myRole().getLoadedEquips(), [grade](const GoodsModel* piece) {
        const auto* item = gameconfig::itemVO[piece->p_goods.typeid_];
        return item && piece->p_goods.shenhua_level > 0 && item->gradeNeed >= grade;
    }));
}

/// The goals, and below them the way to what they take.
class Page : public Node {
public:
    explicit Page(const EventPage::Place& place) : Node(place.size) {
        constexpr float kFoot = 62;
        const RewardPage goals{
            .rows = {.ready = "领 取",
                     .way = "前往神化",
                     .go = [](const Goal&) { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SUIT_VIEW, kOpen); },
                     .words = 0.37f},
            .leaves = true};
        // The goals get the height less the 62 of the foot and are raised by as much, so the two
        // don't overlap.
        addChild(rewardPage(goals)({place.event, place.type, {place.size.width, place.size.height - kFoot}}),
                 Vec2{0, kFoot});
        addChild(ui::newLabel("注意：当天比拼活动，完成对应条件后可在该界面手动领取奖励",
                              {.size = 18, .color = ui::color::plain}),
                 Vec2{14, kFoot / 2})
            ->setAnchorPoint({0, 0.5f});
        auto* buy = addChild(ui::newRedButton("装备购买", {150, 52}), Vec2{place.size.width - 96, kFoot / 2});
        buy->setName("buyBtn");
        buy->onClick([] {
            DiscountWindow offers;
            offers.type = kShop;
            Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SHENQI_ZHEKOUBUY_VIEW, offers);
        });
    }
};

}  // namespace

std::vector<Goal> SuitContest::goalsOf(const std::vector<p_shenhua_competition>& list) {
    std::vector<Goal> goals;
    for (const auto& entry : list) {
        std::vector<p_reward> rewards;
        for (const auto& goods : entry.goods_list) rewards.push_back({goods.type_id, goods.num, goods.is_bind});
        // Counted at the moment of the call, so the equipment must be loaded before; the text then
        // keeps that number.
        const int count = countWorn(entry.equip_level);
        const std::string worn = std::to_string(count) + "/" + std::to_string(SuitModel::kSuitPieces);
        // The condition serves as id, and it is what a claim sends back as cond_id. The text turns
        // green once the count reaches kSuitPieces.
        goals.push_back(
            {.id = entry.condition,
             .text = entry.desc_cond + "<br/>" +
                     HtmlUtil::font("(" + entry.desc_tuijia + worn + ")",
                                    count < SuitModel::kSuitPieces ? ui::color::plain : ui::color::green, 18),
             .rewards = rewards,
             .state = entry.state == 1   ? Goal::Ready
                      : entry.state == 2 ? Goal::Taken
                                         : Goal::Ahead});
    }
    // The rows stand by rising condition, in whatever order the server sent them.
    std::ranges::sort(goals, {}, &Goal::id);
    return goals;
}
EventPage::Maker SuitContest::page() {
    return [](const EventPage::Place& place) -> Owned<Node> { return make<Page>(place); };
}
