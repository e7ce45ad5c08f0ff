#include "gamecore/modules/familyTeamFight/FamilyTeamViews.h"

#include <algorithm>

#include "gameconfig/gameDesc.h"
#include "gameconfig/monsterVO.h"
#include "gamecore/common/NameSign.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/WhyGrey.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/familyTeamFight/FamilyTeamFightModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/social/SocialEvents.h"
#include "gamecore/modules/social/TeamController.h"
#include "gamecore/modules/social/TeamModel.h"
#include "gamecore/modules/social/TeamView.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

static FamilyTeamFightModel& model() { return FamilyTeamFightModel::getInstance(); }
static const family_killevilRow* ownRow() { return FamilyTeamFightModel::rowOf(myRole().attr.grade); }
static const family_killevilRow* rowOnShow() { return FamilyTeamFightModel::rowOf(model().panel.grade_min); }

static GoodsList rewards(const family_killevilRow* row) {
    std::vector<Reward> goods;
    if (row)
        for (const int type : row->itemshow) goods.push_back({.id = type});
    return goods;
}

/// On the left page the demon of a band of grades; who is too young for any sees the first. The width of the other.
static float addDemon(BasePanel& window, Layout& layout, Size room, const family_killevilRow* row) {
    const Rect inner = window.getInner();
    constexpr float kLeft = 400;
    const float right = inner.width - kLeft - 6;
    window.addChild(ui::newPage({kLeft, inner.height}), {inner.x + kLeft / 2, inner.center().y}, -3);
    window.addChild(ui::newPage({right, inner.height}), {inner.right() - right / 2, inner.center().y}, -3);
    if (!row) row = &gameconfig::family_killevil.rows().front();
    Stage* stage = layout.add(&window, make<Stage>(room), "stage", -2);
    stage->show(row->id);
    if (const auto* demon = gameconfig::monsterVO[row->id]) {
        constexpr float kName = 56;
        const Label* name =
            layout.add(&window,
                       ui::newLabel(std::string(demon->displayName),
                                    {.size = 28, .color = ui::color::gold, .face = Face::Title, .stroke = 1}),
                       "demon");
        if (stage->getBoxInParent().contains(name->getPosition())) stage->leaveAbove(kName);
    }
    return right;
}

// --- who gives the task ---

static void begin() {
    if (myRole().base.team_id > 0) return (void)ProtoManager::send(m_family_zhumo_mission_tos{});
    const auto join = [] {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_TEAM_VIEW, OpenClose{.index = TeamView::FAMILY_TEAM});
    };
    ui::createAlertView({.btns = {{"创建队伍", TeamController::create}, {"加入队伍", join}},
                         .text = "您当前没有队伍，是否创建队伍或者加入队伍？"});
}

FamilyTeamManagerView::FamilyTeamManagerView() : BasePanel({.title = "行会诛魔"}) {
    Layout layout("FamilyTeamManagerView");
    const float right = addDemon(*this, layout, {376, 482}, ownRow());
    layout.add(this, make<MultiLabel>(MultiLabel::Parts{{"入场等级：", ui::color::def}, {"1转", ui::color::green}}),
               "level", {0, 0.5f});
    layout.add(this, ui::newCaption("玩法说明", 26), "rulesTitle", {0, 0.5f});
    constexpr int kRules = 136;
    if (const auto* rules = gameconfig::gameDesc[kRules])
        layout.add(this,
                   make<HtmlLabel>(std::string(rules->desc),
                                   HtmlLabel::Options{.width = right - 40, .fontSize = 20, .lineGap = 14}),
                   "rules", {0, 1});
    layout.add(this, ui::newCaption("可能获得", 26), "prizesTitle", {0, 0.5f});
    layout.add(this, make<RewardRow>(rewards(ownRow()), RewardRow::Options{.width = right - 40}), "prizes", {0, 0});
    layout.add(this, ui::newRedButton("开始诛魔", {180, 56}), "begin")->setCoolingTime(1)->onClick(begin);
}

// --- before the hall ---

namespace {
constexpr float kFace = 58, kName = 186, kCondition = 90, kRow = 58;

class MemberCell : public TableCell {
public:
    explicit MemberCell(float width) {
        setContentSize({width, kRow});
        face_ = addChild(make<NameSign>(NameSign::Kind::Person), {30, kRow / 2});
        name_ = addChild(ui::newLabel("", {.size = 20, .color = ui::color::def}), {kFace, kRow / 2});
        name_->setAnchorPoint({0, 0.5f});
        for (int i = 0; i < 3; ++i)
            conditions_[i] =
                addChild(ui::newLabel("", {.size = 20}), {kName + (float(i) + 0.5f) * kCondition, kRow / 2});
    }
    void updateCell(int index) override {
        const auto& all = model().panel.member_info;
        if (index > int(all.size())) return;
        const p_zhumo_member& member = all[size_t(index) - 1];
        const auto& team = TeamModel::getInstance().team_member_list;
        const auto known = std::ranges::find(team, member.name, &p_team_role::role_name);
        face_->show(member.name, known == team.end() ? 0 : known->category);
        name_->setString(member.name);
        name_->setScale(std::min(1.f, (kName - kFace - 4) / std::max(1.f, name_->getContentSize().width)));
        const bool met[] = {member.is_distance, member.is_grade, member.is_num};
        for (int i = 0; i < 3; ++i) {
            conditions_[i]->setString(met[i] ? "满足" : "不满足");
            conditions_[i]->setColor(met[i] ? ui::color::green : ui::color::red);
        }
    }

private:
    NameSign* face_;
    Label *name_, *conditions_[3];
};
}  // namespace

FamilyTeamEntryView::FamilyTeamEntryView() : BasePanel({.title = "行会诛魔"}) {
    TeamController::recruitsIn(*this);
    const Rect inner = getInner();
    const float right = addDemon(*this, layout_, {376, 300}, rowOnShow());
    layout_.add(this, ui::newLabel("入场等级：", {.size = 20, .color = ui::color::def}), "bandTitle", {0, 0.5f});
    band_ = layout_.add(this, ui::newLabel("", {.size = 20, .color = ui::color::green}), "band", {0, 0.5f});
    layout_.add(this, ui::newCaption("可能获得", 26), "prizesTitle", {0, 0.5f});
    prizes_ = layout_.add(this, make<RewardRow>(GoodsList(), RewardRow::Options{.width = 364}), "prizes", {0, 0});
    const float x = inner.right() - right, y = inner.top() - 26;
    constexpr const char* kHeads[] = {"队员", "距离", "转生等级", "剩余次数"};
    for (int i = 0; i < 4; ++i) {
        Label* head = addChild(ui::newLabel(kHeads[i], {.size = 18, .color = ui::color::plain}),
                               {x + (i ? kName + (float(i) - 0.5f) * kCondition : 18), y});
        if (!i) head->setAnchorPoint({0, 0.5f});
    }
    constexpr float kGap = 4, kRows = 6;
    members_ = layout_.add(this,
                           ui::newTableview<MemberCell>({.viewSize = {right - 12, kRows * (kRow + kGap)},
                                                         .cellSize = {right - 20, kRow},
                                                         .gap = kGap,
                                                         .selected = 0,
                                                         .off = "#common/celBg1_1.png",
                                                         .scrollBar = true},
                                                        right - 20),
                           "members");
    layout_.add(this, ui::newBlueButton("集合队友"), "gather")->setCoolingTime(1)->onClick([] {
        ProtoManager::send(m_family_zhumo_gather_tos{});
    });
    enter_ = layout_.add(this, ui::newRedButton("进入副本"), "enter");
    enter_->setCoolingTime(1);
    enter_->onClick([] { ProtoManager::send(m_family_zhumo_enter_tos{}); });
}

void FamilyTeamEntryView::onEnter() {
    BasePanel::onEnter();
    model().registerModelChanged(scope, &FamilyTeamFightModel::panel, [this] { refresh(); });
    refresh();
}
void FamilyTeamEntryView::refresh() {
    const auto& panel = model().panel;
    band_->setString(std::to_string(panel.grade_min) + "-" + std::to_string(panel.grade_max) + "转");
    prizes_->setGoods(rewards(rowOnShow()));
    members_->flushView(int(panel.member_info.size()));
    // the list says who is not ready, a tap what the server makes of it
    const auto isReady = [](auto& m) { return m.is_distance && m.is_grade && m.is_num; };
    ui::setWhyGrey(*enter_, !std::ranges::all_of(panel.member_info, isReady), "有队员未满足条件");
}
