// 打宝: where bosses leave most.
#include "gamecore/modules/bossFB/FarmingBossView.h"

#include <algorithm>

#include "gameconfig/bossInfo.h"
#include "gameconfig/dabaoFbVO.h"
#include "gameconfig/flyRaiseVO.h"
#include "gameconfig/mapClientVO.h"
#include "gameconfig/mapServerVO.h"
#include "gameconfig/monsterVO.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/bossFB/BossFBEvents.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/SceneModule.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr Size kCard{214, 237};
constexpr float kAround = 12;

// 0 stands for a monster without a row; refresh then looks up map 0 like any other and drops the
// boss if a table has no row for it.
int homeOf(int typeId) {
    const auto* monster = gameconfig::monsterVO[typeId];
    return monster ? monster->findMapName : 0;
}
std::string nameOfMap(int mapId) {
    const auto* map = gameconfig::mapClientVO[mapId];
    return map ? std::string(map->mapName) : "";
}

// One card of the list, which fills itself from the view's vector by position. It refers to the
// vector and not to one boss, so once refresh has replaced the contents the next updateCell reads
// the new ones.
class BossCard : public TableCell {
public:
    explicit BossCard(const BossFBModel::Bosses* bosses) : bosses_(*bosses) {
        setContentSize(kCard);
        const float middle = kCard.width / 2;
        addChild(ui::new9Spr("#common/celBg1_1.png", kCard), getBox().center(), -1);
        head_ = addChild(std::make_unique<Sprite>(), {middle, 168}, 1);
        head_->setScale(1.65f);
        name_ = addChild(ui::newLabel("", {.size = 20, .color = ui::color::def}), {middle, 92});
        map_ = addChild(ui::newLabel("", {.size = 18, .color = ui::color::plain}), {middle, 68});
        state_ = addChild(ui::newLabel("", {.size = 18}), {60, 30});
        constexpr Size kButton{94, 46};  // a tap on the card does it
        Node* look = addChild(ui::new9Spr("#common/blueBtn1.png", kButton), {150, 30});
        look->addChild(ui::newLabel("查看", {.size = 20, .color = ui::color::white, .stroke = 1}),
                       {kButton.width / 2, kButton.height / 2});
    }
    void updateCell(int index) override {
        // The table counts cells from 1, the vector from 0: cell 1 shows bosses_[0].
        const p_dabao_boss& boss = bosses_[size_t(index) - 1];
        const auto& monster = *gameconfig::monsterVO[boss.typeid_];
        const std::string head = "icon/head/boss/" + std::string(monster.npcheadpicId) + ".png";
        // Set both ways, because a card may show a boss without a picture after one that has it;
        // the old picture then stays in the sprite, hidden.
        head_->setVisible(Pictures::exists(head));
        if (head_->isVisible()) ui::changeSpr(head_, head);
        // Waits alone counts as not yet respawned; any other state reads as present.
        const bool waits = boss.state == BossFBModel::Waits;
        head_->setGrey(waits);
        name_->setString(std::string(monster.displayName));
        map_->setString(nameOfMap(monster.findMapName));
        state_->setString(waits ? "未刷新" : "已刷新");
        state_->setColor(waits ? ui::color::red : ui::color::green);
    }

private:
    const BossFBModel::Bosses& bosses_;
    Sprite* head_;
    Label *name_, *map_, *state_;
};

// Builds the markup for the facts on the detail page. A missing map, rule or grade row leaves an
// empty value behind its caption instead of stopping the page.
std::string factsOf(const bossInfoRow& boss, int mapId) {
    const auto* rules = gameconfig::mapServerVO[mapId];
    const auto* grade = gameconfig::flyRaiseVO[rules ? rules->enter_reincarnation : 0];
    const auto fact = [](const char* caption, const std::string& text) {
        return std::string(caption) + "<font color='#23f58b'>" + text + "</font><br/>";
    };
    std::string deeds = "<br/>" + std::string(boss.desc);  // set in, they belong to their caption
    // A line break is five characters, so the wide space goes in at + 5 and the search resumes
    // there; without that step it would find the same break for ever. With breaks at 0 and 6, the
    // first space goes in at 5 and takes three bytes in UTF-8, which moves the second break to 9
    // and its space to 14.
    for (size_t at = 0; (at = deeds.find("<br/>", at)) != deeds.npos; at += 5) deeds.insert(at + 5, "　");
    return fact("副本入口:", nameOfMap(mapId)) + fact("境界等级:", grade ? std::string(grade->name) : "") +
           fact("活动时间:", "全天") + "活动内容：<font color='#eadfd3'>" + deeds + "</font>";
}

}  // namespace

FarmingBossView::FarmingBossView(const char* title, Which which) : BasePanel({.title = title}), which_(which) {
    const Rect inner = getInner();
    addChild(ui::newPage({inner.width, inner.height}), inner.center(), -2);
    list_ = addChild(ui::newTableview<BossCard>({.viewSize = {inner.width - 2 * kAround, inner.height - 2 * kAround},
                                                 .cellSize = kCard,
                                                 .gap = 4,
                                                 .columns = 4,
                                                 .selected = 0,
                                                 .scrollBar = true},
                                                &bosses_),
                     {inner.x + kAround, inner.y + kAround});
    list_->setName("list");
    // Only the type id is passed on, so a later refresh may shrink bosses_ without touching an
    // open page.
    list_->setSelectItemHandler([this](int index) { showDetail(bosses_[size_t(index) - 1].typeid_); });
    none_ = addChild(ui::newLabel("你的境界还没有可以进入的打宝地图", {.size = 20, .color = ui::color::plain}),
                     inner.center());
}

void FarmingBossView::onEnter() {
    BasePanel::onEnter();
    // Listens before it asks, so that no change in between is missed; the refresh below shows at
    // once what the model already holds.
    BossFBModel::getInstance().registerModelChanged(scope, &BossFBModel::allBossList, [this] { refreshSoon(); });
    Dispatcher::dispatchEvent(EventType::REQUEST_DABAO_FB_INFO);
    refresh();
}

void FarmingBossView::refresh() {
    bosses_ = BossFBModel::getInstance().getAllBossList();
    // A boss stays if his map has a row in both tables; the Admitted panel also asks for the
    // player's grade. At grade 2, a map with enter_reincarnation 3 is missing there but listed
    // under All; at 3 it is in both. The test of rules has to stand before the read of its field.
    std::erase_if(bosses_, [this](const p_dabao_boss& boss) {
        const int map = homeOf(boss.typeid_);
        const auto* rules = gameconfig::mapServerVO[map];
        return !gameconfig::dabaoFbVO2[map] || !rules ||
               (which_ == Which::Admitted && myRole().attr.grade < rules->enter_reincarnation);
    });
    list_->flushView(int(bosses_.size()));
    none_->setVisible(bosses_.empty() && !detail_);
}

// Swaps the list for a page about one boss. The list is only hidden, and all parts of the page
// hang under detail_, so showList can take them down in one step. With a page already open the
// call does nothing, else the pointer to the first one would be lost.
void FarmingBossView::showDetail(int typeId) {
    const auto* boss = gameconfig::bossInfo[typeId];
    const auto* monster = gameconfig::monsterVO[typeId];
    if (!boss || !monster || detail_) return;
    list_->setVisible(false);
    const Rect inner = getInner();
    detail_ = addChild(ui::newNode({inner.width, inner.height}), {inner.x, inner.y});
    detail_->setName("detail");
    Layout layout("FarmingBossView");
    layout.add(detail_, ui::newCaption("活动介绍", 24), "about", Vec2{0, 0.5f});
    layout.add(
        detail_,
        make<HtmlLabel>(factsOf(*boss, monster->findMapName),
                        HtmlLabel::Options{.width = 350, .fontSize = 21, .color = ui::color::gold, .lineGap = 8}),
        "facts", Vec2{0, 1});
    layout.add(detail_, make<Stage>(Size{506, 408}), "figure", -1)->show(typeId);
    layout.add(detail_, ui::newCaption("主要奖励", 24), "dropName", Vec2{0, 0.5f});
    std::vector<p_goods> drops;
    for (const int item : boss->rewardsId) drops.push_back({.typeid_ = item, .num = 1});
    layout.add(detail_, make<RewardRow>(drops, RewardRow::Options{.width = 360}), "drops");
    layout.add(detail_, ui::newCommonButton("返 回"), "returnBtn")->onClick([this] { showList(); });
    layout.add(detail_, ui::newRedButton("进入地图"), "goBtn")->onClick([this, map = monster->findMapName] {
        enter(map);
    });
}

// Clearing detail_ lets the next tap open a page again. The list may have become empty while the
// page was open, when refresh keeps none_ hidden, so that is decided anew here.
void FarmingBossView::showList() {
    if (detail_) std::exchange(detail_, nullptr)->removeSelf();
    list_->setVisible(true);
    list_->removeCurHighlight();
    none_->setVisible(bosses_.empty());
}

void FarmingBossView::enter(int mapId) {
    const auto* rules = gameconfig::mapServerVO[mapId];
    const auto* land = gameconfig::mapClientVO[mapId];
    if (!rules || !land) return;
    // A map with level 0 skips this. The offer returns before the close below, so the panel stays
    // open behind the question.
    if (rules->enter_super_vip_level > 0 && myRole().attr.super_vip_level < 1) {
        ui::createAlertView({.btns = {{}, {"成为VIP", openVip}},
                             .text = "你现在还不是VIP，是否马上成为VIP？",
                             .alertTag = "vipbtn",
                             .silence = AlertView::Silence::Ignore});
        return;
    }
    // After the close no member of the view is used, only land, which points into the config
    // table.
    onCloseClickedHandler();
    SceneModule::startChangeMap(land->mapId, land->liveMapX, land->liveMapY);
}

/// Each of the two closes the other when it opens.
MODULE(daBaoOutline) {
    using namespace EventType;
    // The callback returns true in any case: it is there to send the other panel's close, not to
    // hold this one back.
    PanelManager::opens<DaBaoNpcView>(OPEN_CLOSE_DABAONPC_VIEW, {.may = [](const OpenClose&) {
                                          Dispatcher::dispatchEvent(OPEN_CLOSE_DABAOOUTLINE_VIEW, kClose);
                                          return true;
                                      }});
    PanelManager::opens<DaBaoOutlineView>(OPEN_CLOSE_DABAOOUTLINE_VIEW, {.may = [](const OpenClose&) {
                                              Dispatcher::dispatchEvent(OPEN_CLOSE_DABAONPC_VIEW, kClose);
                                              return true;
                                          }});
}
