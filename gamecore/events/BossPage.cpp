/*
 * Presents a boss with its model, its rewards and a button that takes the hero to its map. The
 * constructor builds everything once from the options, and the button either calls travel or, if
 * the event is closed, just tells why. travel checks the map and the hero's level before it starts
 * the change of map and clears the panels.
 */
#include "gamecore/events/BossPage.h"

#include "gameconfig/mapClientVO.h"
#include "gameconfig/monsterVO.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/RewardGroup.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/SceneModule.h"
#include "gamecore/ui/ui.h"

BossPage::BossPage(const Place& place, const Options& options) : EventPage(place) {
    const Size size = place.size;
    const float left = size.width * 0.55f, middle = left + (size.width - left) / 2;
    const auto word = [&](const std::string& text, float y, Color color) {
        Label* label = addChild(ui::newLabel(text, {.size = 20, .color = color}), Vec2{middle, y});
        label->setAnchorPoint({0.5f, 0.5f});
        return label;
    };
    Stage* stage = addChild(make<Stage>(Size{left, size.height}), Vec2{left / 2, size.height / 2});
    stage->setAnchorPoint({0.5f, 0.5f});
    stage->show(options.monster);
    // Without a row for the monster the name stays empty and there are no drops to fall back on;
    // the page is still built.
    const auto* boss = gameconfig::monsterVO[options.monster];
    const std::string name = boss ? std::string(boss->displayName) : "";
    addChild(ui::newCaption(options.title.empty() ? name : options.title, 30), Vec2{middle, size.height - 40});
    word("击败首领即可获得", size.height - 96, ui::color::def);
    GoodsList rewards = options.rewards;
    // Rewards from the options win. Otherwise the drops on show are listed, one of each, as
    // DropShowId has ids without counts.
    if (rewards.empty() && boss) {
        std::vector<IdCount> drops;
        for (const int id : boss->DropShowId) drops.push_back({id, 1});
        rewards = drops;
    }
    constexpr float kHead = 126, kFoot = 120;
    // Fills the space between head and foot. At a height of 500 it runs from 120 to 374, so it is
    // 254 high with its centre at 247.
    addChild(make<RewardGroup>(Size{size.width - left - 24, size.height - kHead - kFoot}),
             Vec2{middle, (size.height - kHead + kFoot) / 2})
        ->setGoods(rewards);
    news = word("", 104, ui::color::red);
    news->setName("back");
    // A copy for the click handler, which outlives the options passed by reference. Empty means
    // open; any other text is both the button's label and the message on a click.
    const std::string closed = options.closed;
    UIButton* go = addChild(ui::newRedButton(closed.empty() ? "前往击杀" : closed, {180, 58}), Vec2{middle, 48});
    go->setName("go");
    go->setGrey(!closed.empty());
    go->onClick([this, closed, map = options.map] {
        if (closed.empty()) travel(map);
        else NotifyOnScreen::add(closed);
    });
}

// An id without a map row does nothing. The required level itself is enough: with turnMapAble 60,
// level 60 enters and 59 gets the message, and the panels stay open.
void BossPage::travel(int id) {
    const auto* map = gameconfig::mapClientVO[id];
    if (!map) return;
    if (myRole().attr.level < map->turnMapAble)
        return NotifyOnScreen::add("等级未达到" + std::to_string(map->turnMapAble) + "级,无法进入！");
    SceneModule::startChangeMap(id, map->liveMapX, map->liveMapY);
    PanelManager::clearView();  // also the hall that led here: he wants to see the fight
}

EventPage::Maker bossPage(BossPage::Options options) { return EventPage::of<BossPage>(std::move(options)); }
