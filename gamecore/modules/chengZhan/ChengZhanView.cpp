// An earlier window of the siege: who sits in the palace, and who has signed up. Nothing of the game opens it any more:
// players find both in warOfCity.
#include <algorithm>

#include "gamecore/common/NameSign.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/chengZhan/ChengZhan.h"
#include "gamecore/modules/chengZhan/ChengZhanEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/warOfCity/HonouredFigure.h"
#include "gamecore/modules/warOfCity/WarOfCityModel.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/ui/ui.h"

// Starts with the first guild, then walks the rest from the back; each goes to the end, except the
// own one, which is put in front. For A, B, C, D with own 3: A, then AD, then CAD, then CADB. An
// own id that is not in the list, such as 0, changes nothing.
std::vector<p_siege_family> joinList(const std::vector<p_siege_family>& families, int64_t own) {
    std::vector<p_siege_family> list;
    // front() below needs at least one guild.
    if (families.empty()) return list;
    list.push_back(families.front());
    // Compares before it counts down, so with four guilds the body sees 3, 2 and 1. Index 0 is
    // already in the list, and with a single guild the body does not run.
    for (size_t i = families.size(); i-- > 1;)
        list.insert(families[i].family_id == own ? list.begin() : list.end(), families[i]);
    return list;
}

namespace {

WarOfCityModel& model() { return WarOfCityModel::getInstance(); }
int64_t ownGuild() { return myRole().base.family_id; }
// Expects a list from joinList(): it looks at the front alone, which is where that puts the own
// guild. An id of 0 means no guild and never counts as joined.
bool hasJoined(const std::vector<p_siege_family>& list) {
    return ownGuild() && !list.empty() && list.front().family_id == ownGuild();
}

// One line of the list. The text at the right is fixed, as the list holds only guilds that have
// signed up; show() sets the name, the sign and the colours, so a line can be given another guild.
class JoinedGuild : public Node {
public:
    explicit JoinedGuild(Size size) : Node(size) {
        constexpr float kAside = 30, kName = 76;
        const Vec2 middle{size.width / 2, size.height / 2};
        addChild(ui::new9Spr("#common/celBg1_1.png", {size.width, size.height - 4}), middle);
        sign_ = addChild(make<NameSign>(NameSign::Kind::Guild), {40, middle.y});
        name_ = addChild(ui::newLabel("", {.size = 20}), Vec2{kName, size.height / 2});
        // Names grow to the right from a common left edge; the state below is anchored at its
        // right end instead, so that it keeps its distance from the border.
        name_->setAnchorPoint({0, 0.5f});
        state_ = addChild(ui::newLabel("报名成功", {.size = 20}), Vec2{size.width - kAside, size.height / 2});
        state_->setAnchorPoint({1, 0.5f});
    }
    void show(const p_siege_family& guild) {
        name_->setString(guild.family_name);
        sign_->show(guild.family_name);
        for (Label* label : {name_, state_})
            label->setColor(guild.family_id == ownGuild() ? ui::color::green : ui::color::yellow);
    }

private:
    NameSign* sign_;
    Label *name_, *state_;
};

// Takes the list once, when it is made. It does not listen to the model, so a guild that signs up
// later appears when the window is opened anew.
struct JoinListView : BasePanel {
    JoinListView() : BasePanel({.style = 2, .size = {502, 350}, .title = "已报名行会"}) {
        constexpr float kRow = 50;
        const Rect inner = getInner();
        addChild(ui::newPage({inner.width, inner.height}), inner.center(), -2);
        const auto list = joinList(model().families, ownGuild());
        const Size row{inner.width - 40, kRow};
        // Five rows are visible, 250 high, and the table begins 125 below the middle to be
        // centred. The filling function keeps its own copy of the list, because it can be called
        // after the constructor has ended; its index counts from 1.
        addChild(ui::newSimpleTableview(
                     {.count = int(list.size()), .viewSize = {row.width, 5 * kRow}, .cellSize = row, .selected = 0},
                     [row] { return make<JoinedGuild>(row); },
                     [list](JoinedGuild& line, int i) { line.show(list[size_t(i) - 1]); }),
                 {inner.x + 20, inner.center().y - 2.5f * kRow});
    }
};

// The constructor lays everything out and keeps pointers to the parts that change; refresh() fills
// them from the model. Data arrives through the two questions sent in onEnter().
class ChengZhanView : public BasePanel {
public:
    ChengZhanView() : BasePanel({.title = "攻城战"}) {
        const Rect inner = getInner();
        constexpr float kFoot = 96;
        // The scene begins 4 below the top edge and ends 4 above the foot, which makes up the 8
        // taken off its height.
        const Size hall{inner.width - 8, inner.height - kFoot - 8};
        addChild(ui::newPage({inner.width, inner.height}), inner.center(), -3);
        addChild(ui::newScene("#warOfCity/gate.png", hall), {inner.center().x, inner.top() - 4 - hall.height / 2}, -2);
        // The second part is empty here; refresh() writes the guild's name into it as part 2.
        guild_ = addChild(make<MultiLabel>(MultiLabel::Parts{{"皇城公会："}, {"", ui::color::gold, 24}},
                                           MultiLabel::Options{.fontSize = 22, .stroke = 2}),
                          {inner.x + 24, inner.y + kFoot / 2 + 17}, 3);
        guild_->setAnchorPoint({0, 0.5f});
        constexpr float kApart = 250;
        // Index 0 stands in the middle and is larger, 1 is at the left, 2 at the right. refresh()
        // gives figure i the holder of title i + 1, so the two orders must agree.
        for (int i = 0; i < 3; ++i) {  // the lord between his people
            const float x = i == 0 ? 0 : i == 1 ? -kApart : kApart;
            figures_[i] =
                addChild(make<HonouredFigure>(i ? 0.72f : 0.82f), {inner.center().x + x, inner.y + kFoot + 60}, 1);
        }
        addChild(ui::newLabel("攻城报名时间：每日00:00-16:00", {.size = 20, .color = ui::color::plain}),
                 {inner.x + 24, inner.y + kFoot / 2 - 17})
            ->setAnchorPoint({0, 0.5f});
        addChild(ui::newHelpButton(1), {inner.right(), inner.top()}, 4);
        // Captures by reference, which holds because it is called only within this constructor.
        // The actions outlive it, so they must not refer to its locals.
        const auto button = [&](Owned<UIButton> made, float fromRight, std::function<void()> act) {
            UIButton* added = addChild(std::move(made), {inner.right() - fromRight, inner.y + kFoot / 2}, 2);
            added->setCoolingTime(1);
            added->onClick(std::move(act));
            return added;
        };
        button(ui::newGreenButton("领取奖励"), 270,
               [] { ProtoManager::send(m_siege_operate_tos{.type = WarOfCityModel::Reward}); });
        // One button with two uses: it opens the list when the own guild has signed up, and
        // otherwise signs it up. The state is looked up at the tap, so it is the model's present
        // one, by the same test that chooses the text in refresh().
        join_ = button(ui::newRedButton("申请攻城"), 100, [] {
            if (hasJoined(joinList(model().families, ownGuild()))) PanelManager::pushAnew(make<JoinListView>());
            else ProtoManager::send(m_siege_operate_tos{.type = WarOfCityModel::SignUp});
        });
    }
    void onEnter() override {
        BasePanel::onEnter();
        // Offices and guilds come from separate questions, so each has its own listener, connected
        // before the questions are sent. Until then refresh() shows what the model already has.
        model().registerModelChanged(scope, &WarOfCityModel::offices, [this] { refreshSoon(); });
        model().registerModelChanged(scope, &WarOfCityModel::families, [this] { refreshSoon(); });
        ProtoManager::send(m_siege_office_roles_tos{});
        ProtoManager::send(m_siege_query_tos{});
        refresh();
    }

private:
    void refresh() override {
        constexpr int kTitles[] = {1019, 1020, 1021};
        const auto& offices = model().offices;
        guild_->setString(offices.family_name.empty() ? "虚位以待" : offices.family_name, 2);
        for (int i = 0; i < 3; ++i) {
            // Looked up by title, not by position, since the list may lack an office or hold them
            // in another order.
            const auto holder = std::ranges::find(offices.list, i + 1, &p_siege_office::title);
            // The look of a vacant office: a stock figure with its title but no name. It is
            // replaced as a whole when a holder is found.
            HonouredFigure::Look look{.sex = 2, .skin = {.weapon = 1013014, .clothes = 1023013}, .title = kTitles[i]};
            if (holder != offices.list.end()) {
                look = {holder->sex, holder->skin, holder->rolename, kTitles[i], i == 0};
                // Cleared in the copy for the figure; the model's record keeps its mount.
                look.skin.mounts = 0;
            }
            figures_[i]->show(look);
        }
        join_->setString(hasJoined(joinList(model().families, ownGuild())) ? "已报名行会" : "申请攻城");
    }
    MultiLabel* guild_;
    HonouredFigure* figures_[3];
    UIButton* join_;
};

}  // namespace

MODULE(chengZhan) { PanelManager::opens<ChengZhanView>(EventType::OPEN_CLOSE_CHENGZHAN_VIEW); }

// Two holders for three offices, so that the preview also shows a vacant one.
SHOW_VIEW(ChengZhanView) {
    model().offices = {.family_name = "听雪楼",
                       .list = {{1, "剑舞红尘", 1, 1, {.weapon = 1011015, .clothes = 1021014}},
                                {3, "逍遥散人", 3, 2, {.weapon = 1013015, .clothes = 1023014}}}};
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CHENGZHAN_VIEW, kOpen);
}
SHOW_VIEW(JoinListView) {
    // Both values must be set before the window is made, as its constructor reads them. Guild 3
    // then leads, followed by 1, 4 and 2.
    myRole().base.family_id = 3;
    model().families = {{1, "听雪楼"}, {2, "风云阁"}, {3, "青山不改"}, {4, "江湖夜雨"}};
    PanelManager::pushAnew(make<JoinListView>());
}
