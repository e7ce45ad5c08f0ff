/*
 * Builds a page with the bosses of the day above, quick ways to three maps below them, and a foot
 * with the drops and the button for the reward. The bosses come from the table when the page is
 * built and stay; only the foot changes, whenever show gets a record. From that record the first
 * goal is kept in goal_, which the button reads at a tap. The question before a journey stands
 * apart from the page and gets its way to close the window as a function.
 */
#include "gamecore/events/RandomBossPage.h"

#include "gameconfig/monsterVO.h"
#include "gameconfig/random_boss.h"
#include "gamecore/common/LblBtnLineView.h"
#include "gamecore/common/Nothing.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/rules/Schedule.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/Flying.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"

// Offers to walk or to be carried to the NPC. leave may be empty; walking calls it first and then
// sets off, while flying passes it on to carryToNpcAndOpen.
void askToTravel(int npcId, std::function<void()> leave) {
    const auto walk = [=] {
        if (leave) leave();
        GameUtil::findNpcAndOpen(npcId);
    };
    const auto fly = [=] {
        // Who already stands near needs no leave to fly. Anybody else who can't fly walks instead,
        // so both buttons lead there.
        const bool isNear = GameUtil::checkNPCNearMyself(npcId);
        if (!isNear && !Helper::checkMyRoleCanFly()) return walk();
        GameUtil::carryToNpcAndOpen(npcId, leave);  // who is not let go finds his window as it was
    };
    ui::createAlertView({.btns = {{"自动寻路", walk}, {"立刻传送", fly}},
                         .text = "是否前往？",
                         .alertTag = "goBtnInBagView",
                         .silence = AlertView::Silence::Ignore});
}

namespace {

// Heights and distances from which all the rows are placed: the foot takes 112 from below, the
// links the next 40, and the bosses begin 8 above them.
constexpr float kFoot = 112, kAround = 16, kLinks = 40, kApart = 8, kLine = 14;
constexpr int kShownBosses = 4, kShownDrops = 4;
struct Journey {
    const char* name;
    int npc;
};
constexpr Journey kJourneys[] = {{"VIP打宝地图", 10000222}, {"转生神殿一层", 10000224}, {"新手打宝地图", 10000223}};

// Goes through the ids from first to last, both included, skips those without a row and returns
// the first that is open today. Null means that none is, and the page then shows an empty notice
// and no drops.
const random_bossRow* bossesOf(const RandomBoss& which) {
    for (int id = which.first; id <= which.last; ++id)
        if (const auto* row = gameconfig::random_boss[id]; row && Schedule::isToday(row->opendays)) return row;
    return nullptr;
}

// The page itself; its widgets are made in the constructor, because show changes them without
// asking whether they are there.
class Page : public EventPage {
public:
    Page(const Place& place, const RandomBoss& which) : EventPage(place) {
        const Size size = place.size;
        const auto* row = bossesOf(which);
        if (row) showBosses(*row, {size.width, size.height - kFoot - kLinks - 8});
        else
            addChild(ui::newNothing("首领行踪不明", "#nothing/boss.png"),
                     Vec2{size.width / 2, (size.height + kFoot) / 2});
        addJourneys(kFoot + kLinks / 2, size.width);
        addChild(ui::new9Spr("#common/smallBj.png", {size.width, kFoot}), Vec2{size.width / 2, kFoot / 2}, -1);
        std::vector<IdCount> drops;
        // One of each, at most four; without a row the list stays empty.
        for (const int id : row ? row->drop : std::vector<int32_t>())
            if (int(drops.size()) < kShownDrops) drops.push_back({id, 1});
        constexpr float kDrops = 300, kCaption = 18;
        addChild(ui::newLabel("奖励预览：", {.size = kCaption, .color = ui::color::plain}),
                 Vec2{kAround, kFoot - kCaption})
            ->setAnchorPoint({0, 0.5f});
        addChild(make<RewardRow>(drops, RewardRow::Options{.width = kDrops, .scale = 0.84f}),
                 Vec2{kAround + kDrops / 2, (kFoot - kCaption) / 2 - 4});
        // The button's centre: half of its 170 and the margin away from the right edge. The words
        // end 97 to the left of it, which leaves 12 between them and the button.
        const float right = size.width - kAround - 85;
        constexpr float middle = kFoot / 2;  // what it gives and why not yet: beside the button
        gain_ = addChild(make<MultiLabel>(MultiLabel::Parts{{"点击领取 "}, {which.scroll, ui::color::gold}},
                                          MultiLabel::Options{.fontSize = 18}),
                         Vec2{right - 97, middle});
        gain_->setAnchorPoint({1, 0.5f});
        why_ = addChild(ui::newLabel("", {.size = 20, .color = ui::color::yellow, .stroke = 1}),
                        Vec2{right - 97, middle - kLine});
        why_->setAnchorPoint({1, 0.5f});
        button_ = addChild(ui::newGreenButton("领取奖励", {170, 56}), Vec2{right, middle});
        button_->setName("claim");
        button_->setCoolingTime(1);
        button_->onClick([this] {
            // Until a record has come goal_ is a default one, which is Ahead, so an early tap
            // claims nothing.
            if (goal_.state == Goal::Ready) claim(goal_.getClaim());
            else NotifyOnScreen::add(goal_.state == Goal::Taken ? "已经领取过该奖励" : "尚未达成");
        });
    }

private:
    // Shares the width among the bosses, at most four: a room of 800 gives four columns of 194
    // with gaps of 8. An empty list makes count 0; the max then keeps the division from dividing
    // by zero, and the loop does nothing.
    void showBosses(const random_bossRow& row, Size room) {
        const int count = std::min(kShownBosses, int(row.monsterId.size()));
        const float wide = (room.width - kApart * float(count - 1)) / float(std::max(1, count));
        for (int i = 0; i < count; ++i) {
            auto* stage = addChild(make<Stage>(Size{wide, room.height}),
                                   Vec2{(wide + kApart) * float(i) + wide / 2, kFoot + kLinks + 8 + room.height / 2});
            stage->setAnchorPoint({0.5f, 0.5f});
            constexpr float kName = 34;
            // Keeps a strip free above the figure, where the name is put below.
            stage->leaveAbove(kName);
            stage->show(row.monsterId[size_t(i)]);
            const auto* monster = gameconfig::monsterVO[row.monsterId[size_t(i)]];
            // A monster without a row keeps its stage and only goes without a name.
            if (!monster) continue;
            stage
                ->addChild(ui::newLabel(std::string(monster->displayName),
                                        {.size = 20, .color = ui::color::gold, .stroke = 1.5f}),
                           Vec2{wide / 2, room.height - kName / 2 - 4})
                ->setAnchorPoint({0.5f, 0.5f});
        }
    }
    /// On a plate of their own: none belongs to the boss above it.
    void addJourneys(float y, float width) {
        addChild(ui::new9Spr("#common/inputBj.png", {width, kLinks - 2}), Vec2{width / 2, y}, -1);
        const float step =
            (width + kApart) / kShownBosses;  // its words and the three ways stand in the bosses' columns
        // The middle of the first column. At a width of 800 the step is 202 and x starts at 97,
        // just where the first of four bosses has his centre; each journey then moves one column
        // on.
        float x = (step - kApart) / 2;
        addChild(ui::newLabel("快捷传送：", {.size = 20}), Vec2{x, y})->setAnchorPoint({0.5f, 0.5f});
        x += step;
        for (const Journey& journey : kJourneys) {
            const auto go = [this, npc = journey.npc] {
                // The answer comes later, when the page may be gone, so the function holds a Ref
                // and tests it before it closes anything.
                askToTravel(npc, [self = Ref<Page>(this)] {
                    if (self) self->leave();
                });
            };
            addChild(make<LblBtnLineView>(LblBtnLineView::Options{.text = journey.name, .fontSize = 20, .onClick = go}),
                     Vec2{x, y})
                ->setAnchorPoint({0.5f, 0.5f});
            x += step;
        }
    }
    void show(const EventRecord& now) override {
        // Only the first goal counts. An empty record gives a default goal, so the page looks as
        // it does before anything is reached: grey button, no red point.
        goal_ = now.goals.empty() ? Goal() : now.goals.front();
        button_->setString(goal_.state == Goal::Taken ? "已领取" : "领取奖励");
        button_->setGrey(goal_.state != Goal::Ready);
        const bool isAhead = goal_.state == Goal::Ahead;
        why_->setString(isAhead ? "今日尚未击败" : "");
        // While the goal is ahead two lines share the place beside the button: this one goes up by
        // 14 to 70, and why_ stands at 42. Otherwise why_ is empty and this line is centred at 56.
        // x is kept, since it is anchored at its right end.
        gain_->setPosition(gain_->getPosition().x, kFoot / 2 + (isAhead ? kLine : 0));
        ui::setRedPoint(*button_, goal_.state == Goal::Ready);
    }
    Goal goal_;
    UIButton* button_;
    MultiLabel* gain_;
    Label* why_;
};

}  // namespace

// The range of ids goes along with the maker, so the row of the day is looked up when a page is
// built, not here.
EventPage::Maker randomBossPage(RandomBoss which) { return EventPage::of<Page>(which); }
