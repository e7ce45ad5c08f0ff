#include "gamecore/events/ContestEntry.h"

#include <algorithm>

#include "gameconfig/activity.h"
#include "gameconfig/gameDesc.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/rules/Schedule.h"
#include "gamecore/common/tell/SystemGuideModule.h"
#include "gamecore/modules/activity/ActivityState.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/TextArea.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr float kAround = 12, kGap = 16, kRewards = 124, kButtons = 76;

/// "每日 15:00-15:20、21:00-21:20", and a line more for other days.
std::string hoursOf(const std::vector<int>& activities) {
    std::string all, before;
    for (const int id : activities)
        if (const auto* row = gameconfig::activity[id]) {
            const std::string days = Schedule::weekdays(row->openDay),
                              when = days.empty() ? "每日 " : "每周" + days + " ";
            all += all.empty() ? when : when == before ? "、" : "<br/>" + when;
            all += Schedule::text(row->startTime, row->endTime);
            before = when;
        }
    return all;
}
int levelOf(const std::vector<int>& activities) {
    const auto* row = activities.empty() ? nullptr : gameconfig::activity[activities.front()];
    return row ? row->level : 0;
}
std::vector<IdCount> prizesOf(const std::vector<int>& activities) {
    std::vector<IdCount> items;
    if (const auto* row = activities.empty() ? nullptr : gameconfig::activity[activities.front()])
        for (const int id : row->rewardsId)
            if (id) items.push_back({id, 1});
    return items;
}

}  // namespace

ContestEntry::ContestEntry(Size size, Options options) : BaseLayer({.enabled = false}), options_(std::move(options)) {
    setContentSize(size);
    const float left = size.width * 0.52f, high = size.height - kRewards - 2 * kAround;
    const Vec2 middle{kAround + left / 2, kAround + kRewards + high / 2};
    if (!options_.picture.empty()) picture_ = addChild(ui::newScene(options_.picture, {left, high}), middle);
    else if (auto* stage = addChild(
                 make<Stage>(Size{left, high}, options_.land ? Stage::Hall::Empty : Stage::Hall::Yes), middle)) {
        stage->setAnchorPoint({0.5f, 0.5f});
        if (options_.land) stage->showLand(options_.land);
        stage->show(options_.monster);
    }
    const GoodsList prizes = options_.rewards.empty() ? GoodsList(prizesOf(options_.activities)) : options_.rewards;
    addChild(ui::newCaption("活动奖励", 24), Vec2{middle.x, kAround + kRewards - 18});
    addChild(make<RewardRow>(prizes, RewardRow::Options{.width = left - 8, .gap = 16, .centered = true}),
             Vec2{middle.x, kAround + 44});
    addWords({size.width - left - 2 * kAround - kGap, size.height});
}

/// To the right: when, from which level, the rules, and the way in.
void ContestEntry::addWords(Size size) {
    const float x = getContentSize().width - kAround - size.width;
    const int level = levelOf(options_.activities);
    const bool isOld = myRole().attr.level >= level;
    const auto value = [](const std::string& text, Color colour) { return HtmlUtil::font(text, colour, 20); };
    auto* when =
        addChild(make<HtmlLabel>("活动时间：" + value(hoursOf(options_.activities), ui::color::green) +
                                     (level ? "<br/>等级要求：" + value(std::to_string(level) + "级",
                                                                        isOld ? ui::color::green : ui::color::red)
                                            : ""),
                                 HtmlLabel::Options{.width = size.width, .fontSize = 20, .lineGap = 6}),
                 Vec2{x, size.height - kAround});
    when->setAnchorPoint({0, 1});
    const bool besides = options_.more.size() == 1;  // one other button has room beside the door
    const bool hasTwoRows = !options_.more.empty() && !besides;
    const float foot = kAround + (hasTwoRows ? kButtons + 62 : 72);
    const float top = size.height - 2 * kAround - when->getContentSize().height;
    const auto* rules = gameconfig::gameDesc[options_.rules];
    if (const std::string text = rules ? std::string(rules->desc) : options_.rulesText; !text.empty()) {
        constexpr float kFont = 18, kWideGap = 5, kArrow = 14;
        float gap = kWideGap;
        const auto laidOut = [&] {
            return make<HtmlLabel>(text,
                                   HtmlLabel::Options{.width = size.width - 10, .fontSize = kFont, .lineGap = gap});
        };
        auto words = laidOut();
        const auto isTooLong = [&] { return words->getContentSize().height > top - foot; };
        while (isTooLong() && gap > 1) --gap, words = laidOut();  // closer lines where that shows the last ones, too
        const bool isLonger = isTooLong();
        if (isLonger) gap = kWideGap, words = laidOut();
        const Size room{size.width, top - foot - (isLonger ? kArrow : 0)};
        auto* area = addChild(ui::newTextArea(std::move(words), room, kFont, gap), Vec2{x, top});
        area->setAnchorPoint({0, 1});
        area->setName("rules");
    }
    const float middle = x + size.width / 2;
    door_ = addChild(ui::newRedButton(options_.door, {200, 60}),
                     Vec2{besides ? x + size.width - 100 : middle, kAround + 34});
    door_->setName("enter");
    door_->setCoolingTime(1);
    door_->onClick([this] { options_.enter(); });
    const float step = size.width / float(std::max<size_t>(1, options_.more.size()));
    for (size_t i = 0; i < options_.more.size(); ++i) {
        const Button& more = options_.more[i];
        auto* button = addChild(
            ui::newBlueButton(more.text, {std::min(150.f, step - 8), besides ? 60.f : 52.f}),
            besides ? Vec2{x + 80, kAround + 34} : Vec2{x + step * (float(i) + 0.5f), kAround + kButtons + 30});
        button->onClick([this, i] { options_.more[i].press(); });
        if (more.notice) ui::setRedPoint(*button, more.notice());
    }
}

void ContestEntry::onEnter() {
    BaseLayer::onEnter();
    if (std::ranges::any_of(options_.activities,
                            [](int id) { return ActivityState::getInstance().isActivityOpenedById(id); }))
        SystemGuideModule::addGuideOnViewChild(door_, {.text = "点击参加", .levelCheck = !options_.pointsAlways});
}
