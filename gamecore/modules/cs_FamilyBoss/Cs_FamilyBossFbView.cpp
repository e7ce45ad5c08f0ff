/*
 * Shows which boss is there and which one follows, and walks the player to the ground when the
 * upper line is pressed. The constructor only lays out the lines; entering fills them from the
 * model, and each later change of the data asks for a new refresh. Name and colour both come from
 * the pair of a boss, where a key of 0 stands for none.
 */
#include "gamecore/modules/cs_FamilyBoss/Cs_FamilyBossFbView.h"

#include "gameconfig/cross_magic.h"
#include "gameconfig/monsterVO.h"
#include "gamecore/common/LblBtnLineView.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/cs_FamilyBoss/Cs_FamilyBossModel.h"
#include "gamecore/scene/SceneEvents.h"
#include "gamecore/scene/SkillModule.h"
#include "gamecore/ui/ui.h"

using Model = Cs_FamilyBossModel;

static void goToBoss() {
    const auto* rules = gameconfig::cross_magic[2];
    if (!rules || !Model::getInstance().data.cur_boss) return;
    // The pair is used as a place: `id` and `count` are its two coordinates. The list must not be
    // empty, as its first entry is taken unchecked.
    const IdCount& at = rules->born_pos.front();
    SkillModule::forceWay();
    // The fighting is switched on by the callback of the walk, not at the press.
    SkillModule::mapMove(Model::kMap, at.id, int(at.count),
                         [] { Dispatcher::dispatchEvent(EventType::TO_AUTO_FIGHT, true); });
}
static Color colourOf(const p_kv& boss) {
    enum { Comes = 1, Lives };
    // The key is checked first, so that a leftover value can't colour a line without a boss.
    return !boss.key           ? ui::color::grey
           : boss.val == Comes ? ui::color::red
           : boss.val == Lives ? ui::color::green
                               : ui::color::grey;
}
static std::string nameOf(const p_kv& boss, const char* none) {
    const auto* row = gameconfig::monsterVO[boss.key];
    // A key without a row gives an empty text, so that an unknown boss isn't told as all being
    // dead.
    return row ? std::string(row->displayName) + "(" + std::to_string(row->level) + "级)" : boss.key ? "" : none;
}

Cs_FamilyBossFbView::Cs_FamilyBossFbView()
    : ContestPanel({.title = "帝王古秘", .clock = "倒计时：", .callsLast = true}) {
    addLine("当前：", ui::color::white);
    sameLine();
    now_ = addWay("", goToBoss, 68);
    next_ = addLine("下次：", ui::color::grey);
    addLine({{"BOSS死亡后", ui::color::white}, {"1分钟", ui::color::gold}, {"刷新", ui::color::white}});
    addLine({{"小心魔神守卫的麻痹攻击", ui::color::red}});
    close();
}

void Cs_FamilyBossFbView::onEnter() {
    ContestPanel::onEnter();
    Model::getInstance().registerModelChanged(scope, &Model::data, [this] { refreshSoon(); });
    // The data may have come before the panel did, and no change would then fill the lines.
    refresh();
}

void Cs_FamilyBossFbView::refresh() {
    const auto& data = Model::getInstance().data;
    // A boss that wasn't told leaves its line as it stands.
    if (const auto& boss = data.cur_boss) {
        now_->setString(nameOf(*boss, "全部BOSS已击杀"));
        now_->setColor(colourOf(*boss), colourOf(*boss));
    }
    if (const auto& boss = data.next_boss) {
        next_->setString(nameOf(*boss, "全部BOSS已刷新"));
        next_->setColor(colourOf(*boss), 2);
    }
}
