/*
 * Builds the panel that tells about today's world boss or guild boss and leads to its map. The
 * constructor lays everything out once: BossModel supplies the row, whose map gives the required
 * level, whose first monster gives the figure and whose desc gives the rewards. The player's guild
 * or level then colours the condition and greys the button. A tap goes to enter, which reads the
 * level again and either tells the player what is missing or asks the server for the map.
 */
#include "gamecore/modules/boss/WorldBossView.h"

#include "gameconfig/activity.h"
#include "gameconfig/mapServerVO.h"
#include "gameconfig/monsterVO.h"
#include "gameconfig/worldBoss.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/figures/AnimationManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/activity/ActivityState.h"
#include "gamecore/modules/boss/BossModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"
#include "proto/boss.h"

static constexpr int kGuildBossNpc = 10000227, kWorldBossNpc = 10000307, kGuildBossRules = 78;

WorldBossView::WorldBossView(const OpenClose& which)
    : BasePanel({.title = which.index == 2 ? "行会BOSS" : "世界BOSS"}), ofGuild_(which.index == 2) {
    Layout layout("WorldBossView");
    const Rect inner = getInner();
    addChild(ui::newPage(Size{inner.width, inner.height}), inner.center(), -3);
    const worldBossRow* boss = BossModel::getCurBossVo(ofGuild_ ? BossModel::FAMILY_BOSS : BossModel::WORLD_BOSS);
    // Without a row there is nothing to describe, so only this line appears on the page;
    // everything below dereferences boss.
    if (!boss) {
        layout.add(this, ui::newLabel("今日没有首领现身", {.size = 20, .color = ui::color::grey}), "none");
        return;
    }
    auto* stage = layout.add(this, make<Stage>(Size{452, 356}), "stage", -2);
    // Only the first monster is shown, but the row must name at least three; with fewer the stage
    // stays empty and no name is written.
    if (boss->monsters.size() >= 3) {
        const auto* monster = gameconfig::monsterVO[boss->monsters[0]];
        stage->show(boss->monsters[0]);
        // it is there when he arrives
        if (monster) AnimationManager::preload(AnimationManager::TYPE_MONSTER, monster->npcPicId);
        if (monster) layout.add(this, ui::newCaption(std::string(monster->displayName), 30), "name", {0, 0.5f});
    }

    const int npc = ofGuild_ ? kGuildBossNpc : kWorldBossNpc;
    const auto* rules = gameconfig::mapServerVO[boss->map_id];
    // A map without a mapServerVO row asks for no level, so the line reads 0级以上.
    const int level = rules ? rules->enter_level : 0;
    const bool mayEnter = ofGuild_ ? myRole().base.family_id != 0 : myRole().attr.level >= level;
    const auto line = [&](const char* caption, const std::string& text, const char* place, Color color) {
        layout.add(this,
                   make<MultiLabel>(MultiLabel::Parts{{caption, ui::color::def}, {text, color}},
                                    MultiLabel::Options{.fontSize = 20}),
                   place);
    };
    // For guilds this line speaks of membership only. A member at level 50 on a map that asks for
    // 60 sees it in blue, while the button below is still grey because it tests the level too.
    line(ofGuild_ ? "进入条件：" : "参与等级：", ofGuild_ ? "行会成员" : std::to_string(level) + "级以上", "condition",
         mayEnter ? ui::color::lightBlue : ui::color::red);
    line("进入消耗：", "无", "cost", ui::color::lightBlue);
    layout.add(this, ui::newLabel("活动时间：", {.size = 20, .color = ui::color::def}), "timeTitle", {0, 0.5f});
    layout.add(this, ui::newLabel(GameUtil::getAcitityTimeByNpcType(npc), {.size = 20, .color = ui::color::lightBlue}),
               "times", {0, 1});
    for (const auto* activity : gameconfig::activitytable3) {
        // The first activity of this NPC supplies the text; the break keeps later ones from being
        // laid over it at the same place.
        if (activity->npcId != npc) continue;
        layout.add(this, make<HtmlLabel>(std::string(activity->desc), HtmlLabel::Options{.width = 390, .fontSize = 18}),
                   "about", {0, 1});
        break;
    }
    // A list that is empty or begins with 0 means no rewards, and then the title is left out as
    // well.
    if (!boss->desc.empty() && boss->desc[0]) {
        std::vector<IdCount> rewards;
        for (const int item : boss->desc) rewards.push_back({item});
        layout.add(this, ui::newLabel("可能获得", {.size = 20, .color = ui::color::def}), "rewardsTitle", {0, 0.5f});
        layout.add(this, make<RewardRow>(rewards, RewardRow::Options{.width = 640}), "rewards", {0, 0.5f});
    }
    UIButton* go = layout.add(this, ui::newRedButton("进入地图"), "startCopyBtn");
    go->setGrey(!mayEnter || myRole().attr.level < level);
    go->setCoolingTime(1);  // he is on his way
    go->onClick([this, boss] { enter(*boss); });
    if (ofGuild_) layout.add(this, ui::newHelpButton(kGuildBossRules), "helpbtn");
}

void WorldBossView::enter(const worldBossRow& boss) const {
    const auto* rules = gameconfig::mapServerVO[boss.map_id];
    // At 59 where 60 is asked, the player gets the message and nothing is sent; without a rules
    // row the request goes out at once.
    if (rules && myRole().attr.level < rules->enter_level)
        return NotifyOnScreen::add("等级不足，" + std::to_string(rules->enter_level) + "级才可参加");
    ProtoManager::send(m_world_boss_fb_enter_tos{.map_id = boss.map_id});
}
