#include "gamecore/modules/treasureFB/TreasureFBTeamView.h"

#include <algorithm>

#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/TeamCard.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/WhyGrey.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/social/TeamController.h"
#include "gamecore/modules/social/TeamModel.h"
#include "gamecore/modules/treasureFB/TreasureFBModel.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr int kPlaces = 5;

const std::vector<p_team_role>& members() { return TeamModel::getInstance().team_member_list; }
TreasureFBModel& model() { return TreasureFBModel::getInstance(); }

bool isLeader() {
    const p_team_role* leader = TeamModel::getInstance().getTeamLeaderInfo();
    return leader && leader->role_id == DataGlobal().myId;
}
/// Says who may, when he may not.
bool mayLead() {
    if (members().empty()) NotifyOnScreen::add("请先创建队伍");
    else if (!isLeader()) NotifyOnScreen::add("只有队长才能操作");
    return isLeader();
}

void employMember() {
    if (!mayLead() || !model().press(TreasureFBModel::EmployMember)) return;
    NotifyOnScreen::add("招募队友发布成功");
    ProtoManager::send(m_treasure_map_zhaomu_tos{});
}

/// A place in the team: somebody, or a way to find somebody.
class TreasureFBTeamItem : public TableCell {
public:
    TreasureFBTeamItem() {
        setContentSize(TeamCard::kSize);
        card_ = addChild(make<TeamCard>());
        employ_ = addChild(ui::newBlueButton("招募队友", {150, 40}), {TeamCard::kSize.width / 2, 24}, 2);
        employ_->onClick(employMember);
    }
    void updateCell(int index) override {
        const bool isTaken = index <= int(members().size());
        employ_->setVisibleEnable(!isTaken);
        employ_->setGrey(!isLeader());
        if (isTaken) card_->show(members()[size_t(index) - 1]);
        else card_->showFree((index - 1) % 3 + 1);
    }

private:
    TeamCard* card_;
    UIButton* employ_;
};

}  // namespace

TreasureFBTeamView::TreasureFBTeamView(const DemonTeam& where) : BasePanel({.title = "讨伐魔王"}), entrance_(where.id) {
    TeamController::recruitsIn(*this);
    addChild(ui::newPage(Size{getInner().width, getInner().height}), getInner().center(), -3);
    layout_.add(this, ui::newLabel("目标：击杀魔王，获得宝藏", {.size = 22, .color = ui::color::def}), "aim",
                {0, 0.5f});
    UIButton* enter = layout_.add(this, ui::newRedButton("进入副本"), "enterBtn");
    enter->onClick([this] { enterFB(); });
    enter->setCoolingTime(1);  // he is on his way
}

void TreasureFBTeamView::onEnter() {
    BasePanel::onEnter();
    TeamModel::getInstance().registerModelChanged(scope, &TeamModel::team_member_list, [this] { refresh(); });
    refresh();
}

/// While others come and go nothing is taken away from under a finger, and the choice stays with its member.
void TreasureFBTeamView::refresh() {
    if (!page_ || members().empty() == (list_ != nullptr)) addPage();
    const bool isAlone = members().size() < 2;
    for (UIButton* button : forLeader_) button->setGrey(!isLeader() || (isAlone && button != forLeader_.front()));
    if (!list_) return;
    ui::setWhyGrey(*forLeader_[1], !isLeader() || isAlone, isLeader() ? "请先招募队友" : "");
    list_->flushView();
    const auto chosen = std::ranges::find(members(), chosen_, &p_team_role::role_id);
    list_->setDefaultSelectCell(chosen == members().end() ? 0 : int(chosen - members().begin()) + 1);
}

void TreasureFBTeamView::addPage() {
    if (page_) page_->removeSelf();
    page_ = addChild(ui::newNode(getContentSize()));
    page_->setAnchorPoint({0, 0});
    list_ = nullptr;
    const auto button = [&](Owned<UIButton> made, const char* place, std::function<void()> press) {
        UIButton* added = layout_.add(page_, std::move(made), place);
        added->onClick(std::move(press));
        return added;
    };
    forLeader_ = {static_cast<UIButton*>(getChildByName("enterBtn")),
                  button(ui::newBlueButton("召唤队友"), "callBtn", [this] { callTeammate(); }),
                  button(ui::newBlueButton("请出队伍"), "fireBtn", [this] { fireMember(); })};
    if (members().empty()) {
        constexpr Size kHall{434, 348};
        layout_.add(page_, make<Stage>(kHall), "demon", -1)->show(model().bossInfo.monster_id);
        Node* missing = layout_.add(page_, ui::newScene("#warOfCity/gate.png", kHall), "missing", -1);
        constexpr std::pair<int, Vec2> kMissing[] = {{2, {90, 64}}, {3, {356, 64}}, {1, {220, 50}}};  // whom it takes
        for (const auto& [category, at] : kMissing) missing->addChild(TeamCard::newShade(category, 0.70f), at);
        button(ui::newGreenButton("创建队伍"), "createBtn", TeamController::create);
        layout_.add(page_, ui::new9Spr("#hwn/bg.png", {420, 44}), "hint");
        layout_.add(page_, ui::newLabel("副本难度较大，请先组队召集队友进入", {.size = 22, .color = ui::color::red}),
                    "hint");
    } else {
        button(ui::newCommonButton("离开队伍"), "leaveBtn", TeamController::leave);
        addMembers();
    }
}

void TreasureFBTeamView::addMembers() {
    constexpr float kGap = 9;
    list_ = layout_.add(page_,
                        ui::newTableview<TreasureFBTeamItem>(
                            {.count = kPlaces,
                             .viewSize = {3 * TeamCard::kSize.width + 2 * kGap, TeamCard::kSize.height},
                             .cellSize = TeamCard::kSize,
                             .gap = kGap,
                             .horizontal = true,
                             .selected = 0,
                             .off = "#common/celBg1_1.png",
                             .on = "#common/celBg1_2.png"}),
                        "members");
    list_->setSelectItemHandler(
        [this](int index) { chosen_ = size_t(index) <= members().size() ? members()[size_t(index) - 1].role_id : 0; });
    Node* more = layout_.add(page_, ui::newSpr("#common/ydjt.png"), "more", 4);  // to the right
    list_->onRest = [list = list_, more] { more->setVisible(!list->isAtEnd()); };
}

void TreasureFBTeamView::callTeammate() {
    if (!mayLead()) return;
    if (members().size() == 1) return NotifyOnScreen::add("请先招募队友");
    if (!model().press(TreasureFBModel::CallTeammate)) return;
    ProtoManager::send(m_treasure_map_gather_tos{});
    NotifyOnScreen::add("等待队友确认中，请稍候！");
}

void TreasureFBTeamView::fireMember() {
    if (!mayLead() || !TeamModel::getInstance().getMember(chosen_)) return;
    if (chosen_ == DataGlobal().myId) NotifyOnScreen::add("不能将自己踢出队伍");
    else TeamController::kick(chosen_);
}

void TreasureFBTeamView::enterFB() {
    if (!mayLead()) return;
    const auto enter = [entrance = entrance_] {
        ProtoManager::send(m_treasure_map_enter_tos{.map_id = GameGlobal().map.mapId, .npc_id = entrance});
    };
    if (members().size() > 1) return enter();
    ui::createAlertView({.btns = {{}, {"", enter}},
                         .text = "副本难度较高，是否单人进入？",
                         .alertTag = "treasureFBTeamAlertView",
                         .silence = AlertView::Silence::Offer});
}
