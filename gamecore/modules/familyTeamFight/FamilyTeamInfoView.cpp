#include "gamecore/modules/familyTeamFight/FamilyTeamInfoView.h"

#include "gameconfig/mapClientVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/LblBtnLineView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/familyTeamFight/FamilyTeamFightModel.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/mission/TrackerTeam.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/social/SocialEvents.h"
#include "gamecore/modules/social/TeamView.h"
#include "gamecore/modules/systemOpen/SystemOpenTipView.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/ui.h"

static FamilyTeamFightModel& model() { return FamilyTeamFightModel::getInstance(); }
static constexpr int kTask = 1;
static constexpr float kTop = BossBaseView::kSize.height - BossBaseView::kHead, kLine = 28, kEdge = 10;

FamilyTeamInfoView::FamilyTeamInfoView() : BossBaseView({.title = "", .hasClock = false}) {
    tabs_ =
        getLayer()->addChild(make<UITabBar>(UITabBar::Options{
                                 .labels = {"诛魔", "组队"}, .btnSize = {112, kHead - 4}, .gap = 2, .fontSize = 18}),
                             Vec2{4, kTop + 2});
    tip_ = getLayer()->addChild(make<SystemOpenTipView>());
    tabs_->onButtonSelectChanged([this](int) { refresh(); });
}

void FamilyTeamInfoView::onEnter() {
    BossBaseView::onEnter();
    Dispatcher::dispatchEvent(EventType::MAINUI_FUBEN_INFOR, FubenPanel::Unfold);  // the quests give it their place
    model().registerModelChanged(scope, &FamilyTeamFightModel::family_zhumo_mission, [this] { refreshSoon(); });
    const auto on = [this](const auto& event) {
        Dispatcher::addEventListener(scope, event, [this] { refreshSoon(); });
    };
    on(EventType::ROLE_TEAM_ID_CHANGED);
    on(EventType::ROLE_LEVEL_CHANGED);
    on(EventType::ROLE_GRADE_CHANGED);
    on(EventType::SYSTEM_OPEN_DAY_CHANGED_CHECK);
}

void FamilyTeamInfoView::refresh() {
    if (page_) page_->removeSelf();
    page_ = getLayer()->addChild(ui::newNode(kSize));
    const bool isTask = tabs_->getSelectedIndex() == kTask;
    tip_->setVisible(tip_->updateView() && isTask);
    isTask ? showTask(*page_) : showTeam(*page_);
}

void FamilyTeamInfoView::showTask(Node& page) {
    const auto& info = model().getTeamFightInfo();
    float y = kTop - 20;
    const auto line = [&](const char* caption, const std::string& fact) {
        page.addChild(make<MultiLabel>(MultiLabel::Parts{{caption, ui::color::def}, {fact, ui::color::green}},
                                       MultiLabel::Options{.fontSize = 18, .stroke = 1.5f}),
                      {14, y})
            ->setAnchorPoint({0, 0.5f});
        y -= kLine;
    };
    const auto* map = gameconfig::mapClientVO[info.map_id];
    line("任务地图：", map ? std::string(map->mapName) : "");
    Node* way =
        page.addChild(make<LblBtnLineView>(LblBtnLineView::Options{
                          .text = "点击前往：（" + std::to_string(info.tx) + "," + std::to_string(info.ty) + "）",
                          .stroke = true,
                          .onClick = [] { model().goToDemon(); }}),
                      {14, y});
    way->setAnchorPoint({0, 0.5f});
    way->setName("way");
    y -= kLine;
    line("当前进度：", std::to_string(info.times) + "/" + std::to_string(info.max_times));
    if (info.is_leader) {
        const auto call = [&](const char* words, float x, int which, std::function<void()> send) {
            page.addChild(ui::newBlueButtonSmall(words, {130, 44}), {x, y - 12})->onClick([=, this] {
                constexpr double kPause = 10;
                const double now = double(GameGlobal().serverTime);
                if (now < nextCall_[which]) return NotifyOnScreen::add("操作太频繁了，请稍候！");
                nextCall_[which] = now + kPause;
                send();
            });
        };
        call("招募队员", kSize.width / 2 - 70, 0, [] { ProtoManager::send(m_family_zhumo_zhaomu_tos{}); });
        call("集合队友", kSize.width / 2 + 70, 1, [] { ProtoManager::send(m_family_zhumo_gather_tos{}); });
        y -= 54;
    }
    if (tip_->isVisible()) {
        y -= tip_->getContentSize().height;
        tip_->setPosition(0, y + kEdge);
        y -= kEdge;
    }
    setBackgroundHeight(kTop - y - kEdge);
}

void FamilyTeamInfoView::showTeam(Node& page) {
    constexpr Size kRow{kSize.width - 24, 60};
    constexpr int kRows = 3;
    TrackerTeam* team = page.addChild(make<TrackerTeam>(kRow, kRows), {8, kTop - kRows * kRow.height});
    const bool hasTeam = myRole().base.team_id > 0;
    if (!hasTeam) return setBackgroundHeight(kRows * kRow.height);
    UIButton* look = page.addChild(ui::newBlueButtonSmall("查看队伍", {130, 44}), {kSize.width / 2, 0});
    look->onClick(
        [] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_TEAM_VIEW, OpenClose{.index = TeamView::MYTEAM}); });
    const auto fit = [this, team, look] {
        const float height = float(team->getRows()) * kRow.height;
        closeBelow(*team, height, {look});
    };
    team->onChanged = fit;
    fit();
}
