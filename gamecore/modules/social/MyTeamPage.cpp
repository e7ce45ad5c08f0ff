/*
 * Shows the own team as a row of cards with buttons or, without a team, what one is good for and
 * how to get it. A change of team_member_list leads to refresh, which throws page_ away and builds
 * it again through showNone or showMembers. What must outlast that is kept in the class: chosen_
 * has the id of the selected member, isNew_ marks the short time after founding. The buttons look
 * the member up through getChosen when tapped and pass the wish to a controller; the cards follow
 * once the model changes.
 */
#include "gamecore/modules/social/MyTeamPage.h"

#include <algorithm>

#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/TeamCard.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/figures/PlayerFigure.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/setting/SettingEvents.h"
#include "gamecore/modules/setting/SettingModel.h"
#include "gamecore/modules/social/FriendController.h"
#include "gamecore/modules/social/TeamController.h"
#include "gamecore/modules/social/TeamModel.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr Size kCard = TeamCard::kSize;
// How long disbanding is refused after a team was founded from this page.
constexpr float kJustFounded = 2;  // seconds

const TeamModel& model() { return TeamModel::getInstance(); }

// The table numbers its cells from 1, the list from 0. The list may have shrunk since the table
// was built with its count; a cell beyond the end is then left as it is.
class TeamItem : public TableCell {
public:
    TeamItem() {
        setContentSize(TeamCard::kSize);
        card_ = addChild(make<TeamCard>());
    }
    void updateCell(int index) override {
        if (index <= int(model().team_member_list.size())) card_->show(model().team_member_list[size_t(index) - 1]);
    }

private:
    TeamCard* card_;
};

}  // namespace

MyTeamPage::MyTeamPage(Size room, std::function<void()> look) : layout_("MyTeamPage"), look_(std::move(look)) {
    setContentSize(room);
    // The background lies outside page_, so a refresh leaves it in place.
    layout_.add(this, ui::newPage(room), "back", -2);
}

void MyTeamPage::onEnter() {
    BaseLayer::onEnter();
    TeamModel::getInstance().registerModelChanged(scope, &TeamModel::team_member_list, [this] { refreshSoon(); });
    refresh();
}

void MyTeamPage::refresh() {
    // list_, hint_ and deeds_ point into page_ and end with it; showMembers sets them anew.
    if (page_) page_->removeSelf();
    page_ = addChild(ui::newNode(getContentSize()));
    page_->setAnchorPoint({0, 0});
    // A choice survives the rebuild as long as that member is still in the team; 0 stands for
    // nobody.
    if (!model().getMember(chosen_)) chosen_ = 0;
    if (model().team_member_list.empty()) showNone();
    else showMembers();
}

void MyTeamPage::showNone() {
    const auto line = [this](const char* text, const char* at, Color color) {
        layout_.add(page_, ui::newLabel(text, {.size = 20, .color = color}), at, Vec2{0, 0.5f});
    };
    line("你当前没有队伍，请先创建队伍，或者加入其他队伍。", "none", ui::color::def);
    line("温馨提示：", "hint", ui::color::gold);
    line("队员越多，每个人得到的经验越多", "why", ui::color::plain);
    constexpr const char* kLines[] = {"1人队伍100%经验", "2人队伍120%经验", "3人队伍150%经验", "4人队伍160%经验",
                                      "5人队伍180%经验"};
    constexpr Size kHall{876, 292}, kPlate{168, 34};
    Node* hall = layout_.add(page_, ui::newScene("#warOfCity/gate.png", kHall), "hall", -1);  // it has room for five
    for (int i = 0; i < 5; ++i) {  // he, and who may join him one after the other
        constexpr float kScale = 0.68f, kStep = 174, kFeet = 34;
        // The five stand 174 apart around the middle of the hall: 876 / 2 = 438, so x runs 90,
        // 264, 438, 612, 786, with the player himself at 90.
        const Vec2 at{kHall.width / 2 + kStep * float(i - 2), kFeet};
        const auto& me = myRole();
        if (i == 0) {  // the light is on him
            Node* ring = hall->addChild(ui::newSpr("#common/guidescale.png"), at);
            ring->setScale(1.15f, 0.36f);
            ring->setAdditive(true);
            hall->addChild(ui::newGlow({230, 330}, {255, 190, 110}), at + Vec2{0, 100});
        }
        // Entry 0 only keeps the indexes in step, as the player's own figure stands there.
        constexpr int kOthers[] = {0, 2, 3, 1, 3};  // one of each class, and a sister of the third
        hall->addChild(i == 0 ? ui::createPlayerManager(me.base.sex, me.attr.skin, kScale)
                              : TeamCard::newShade(kOthers[i], kScale, "?", i == 4),
                       at);
        const Vec2 over{at.x, kHall.height - 28};
        // Taking off half its size centres the plate on the label's point: for the first one 90 -
        // 84 = 6 and 264 - 17 = 247. The label has order 2 and so lies above the plate with 1.
        hall->addChild(ui::newLayer(kPlate, {10, 5, 2, 190}), over - Vec2{kPlate.width, kPlate.height} / 2, 1);
        hall->addChild(ui::newLabel(kLines[i], {.size = 18, .color = i == 4 ? ui::color::gold : ui::color::def}), over,
                       2);
    }
    SettingModel& settings = SettingModel::getInstance();
    auto* box = layout_.add(page_,
                            make<CheckBoxButton>(CheckBoxButton::Options{.caption = "自动接受他人组队邀请",
                                                                         .ticked = settings.config.auto_join_team}),
                            "auto", Vec2{0, 0.5f});
    box->onClick([&settings](bool ticked) {
        // Stored before the event goes out, so that a listener finds the new value in the config.
        settings.config.auto_join_team = ticked;
        Dispatcher::dispatchEvent(EventType::REQUEST_SYSTEM_CONFIG_CHANGE);
    });
    layout_.add(page_, ui::newBlueButton("加入队伍"), "join")->onClick([this] { look_(); });
    layout_.add(page_, ui::newRedButton("创建队伍"), "create")->onClick([this] {
        // Set before the request, so that even a quick answer finds it. The timer takes it back
        // after two seconds; until then the disband button only tells the player to wait.
        isNew_ = true;
        TimerManager::after(scope, kJustFounded, [this] { isNew_ = false; });
        TeamController::create();
    });
}

void MyTeamPage::showMembers() {
    const auto& members = model().team_member_list;
    // Three cards fit in the view at once: three widths and the two gaps of 8 between them, which
    // make the 16.
    list_ = layout_.add(page_,
                        ui::newTableview<TeamItem>({.count = int(members.size()),
                                                    .viewSize = {3 * kCard.width + 16, kCard.height},
                                                    .cellSize = kCard,
                                                    .gap = 8,
                                                    .horizontal = true,
                                                    .selected = 0,
                                                    .off = "#common/celBg1_1.png",
                                                    .on = "#common/celBg1_2.png"}),
                        "members");
    // The table is new after each refresh, so the kept choice is marked again; cell numbers are
    // one above the list's.
    for (size_t i = 0; i < members.size(); ++i)
        if (members[i].role_id == chosen_) list_->setDefaultSelectCell(int(i) + 1);
    list_->setSelectItemHandler([this](int i) {
        if (size_t(i) <= model().team_member_list.size()) chosen_ = model().team_member_list[size_t(i) - 1].role_id;
        showDeeds();
    });
    Node* more = layout_.add(page_, ui::newSpr("#common/ydjt.png"), "more", 4);  // to the right
    // Only a fourth card makes the row longer than the view. Later onRest hides the arrow at the
    // end of the row and brings it back elsewhere.
    more->setVisible(members.size() > 3);
    list_->onRest = [list = list_, more] { more->setVisible(!list->isAtEnd()); };
    hint_ = layout_.add(page_, ui::newLabel("请点选一名队员", {.size = 17, .color = ui::color::plain}), "choose");
    const int64_t me = DataGlobal().myId;
    UIButton* leave = layout_.add(page_, ui::newCommonButton("离开队伍"), "leave");
    leave->onClick(TeamController::leave);
    leave->setCoolingTime(1);  // a second tap would be refused
    UIButton* befriend = layout_.add(page_, ui::newBlueButton("加为好友"), "befriend");
    // Assigned and not appended, which drops the pointers to the buttons of the page before.
    deeds_ = {befriend};
    befriend->onClick([this, me] {
        const p_team_role* m = getChosen("请选择操作目标");
        if (m && m->role_id != me) FriendController::add(m->role_name);
    });
    const p_team_role* leader = model().getTeamLeaderInfo();
    // A plain member stops here with leaving and befriending; the leader gets disbanding, handing
    // over and removing as well.
    if (!leader || leader->role_id != me) return showDeeds();
    layout_.add(page_, ui::newCommonButton("解散队伍"), "disband")->onClick([this] {
        if (isNew_) NotifyOnScreen::add("请稍后再试。。。");
        else TeamController::disband();
    });
    deeds_.push_back(layout_.add(page_, ui::newBlueButton("任命队长"), "give"));
    deeds_.back()->onClick([this, me] {
        const p_team_role* m = getChosen("请选择您要转换的队员");
        if (!m) return;
        if (m->role_id == me) NotifyOnScreen::add("请选择您要转换的队员");
        else TeamController::changeLeader(m->role_id, m->role_name);
    });
    deeds_.push_back(layout_.add(page_, ui::newBlueButton("请出队伍"), "kick"));
    deeds_.back()->onClick([this, me] {
        const p_team_role* m = getChosen("请选择操作目标");
        if (!m) return;
        if (m->role_id == me) NotifyOnScreen::add("不能将自己踢出队伍");
        else TeamController::kick(m->role_id);
    });
    showDeeds();
}

/// They need somebody else to be chosen.
void MyTeamPage::showDeeds() {
    // The player's own card counts as no choice for these buttons. Someone alone in the team gets
    // grey buttons but no hint, as there is nobody else to tap.
    const bool isOther = chosen_ && chosen_ != DataGlobal().myId;
    for (UIButton* deed : deeds_) deed->setGrey(!isOther);
    hint_->setVisible(!isOther && model().team_member_list.size() > 1);
}

const p_team_role* MyTeamPage::getChosen(const char* why) {
    // Looked up by id at each tap, since the member may have left meanwhile. Callers use the
    // pointer at once and do not keep it.
    const p_team_role* member = model().getMember(chosen_);
    if (!member) NotifyOnScreen::add(why);
    return member;
}
