#include "gamecore/modules/mission/TrackerTeam.h"

#include <algorithm>

#include "gamecore/GameGlobal.h"
#include "gamecore/figures/AnimationView.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/social/SocialEvents.h"
#include "gamecore/modules/social/TeamModel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

namespace {

const std::vector<p_team_role>& members() { return TeamModel::getInstance().team_member_list; }

class MemberCell : public TableCell {
public:
    explicit MemberCell(Size row) {
        setContentSize(row);
        Layout layout("TrackerTeam");
        head_ = layout.add(this, ui::newSpr(RoleModel::getRoleImg(1, 2)), "head");
        head_->setScale(kHead / head_->getContentSize().width);
        layout.add(this, ui::new9Spr("#mainui/mainui_time_bg.png", {42, 19}), "teamJob");
        job_ = layout.add(this, ui::newLabel("", {.size = 16, .stroke = 1}), "teamJob");
        const auto fact = [&](const char* caption, const char* place) {
            return layout.add(this,
                              make<MultiLabel>(MultiLabel::Parts{{caption, ui::color::tabOff}, {""}},
                                               MultiLabel::Options{.fontSize = 16, .stroke = 1}),
                              place, Vec2{0, 0.5f});
        };
        name_ = fact("名称：", "memberName");
        level_ = fact("LV：", "memberLevel");
        category_ = fact("职业：", "memberCategory");
        addChild(ui::newSpr("#common/line.png"), {row.width / 2, 0})->setOpacity(110);
    }
    void updateCell(int index) override {
        if (index > int(members().size())) return;
        const p_team_role& m = members()[size_t(index) - 1];
        job_->setString(m.is_leader ? "队长" : "队员");
        ui::changeSpr(head_, RoleModel::getRoleImg(std::clamp(m.category, 1, 3), 2));
        name_->setString(m.role_name);
        const float room = getContentSize().width - name_->getPosition().x - 4;
        name_->setScale(std::min(1.f, room / std::max(name_->getContentSize().width, 1.f)));
        level_->setString(std::to_string(m.level) + "级");
        category_->setString(std::string(GameConstants::categoryName[std::clamp(m.category, 1, 3) - 1]));
        const Color color = m.is_leader ? ui::color::gold : ui::color::white;
        job_->setColor(color);
        for (MultiLabel* fact : {name_, level_, category_}) fact->setColor(color, 2);
    }

private:
    static constexpr float kHead = 50;
    Sprite* head_;
    Label* job_;
    MultiLabel *name_, *level_, *category_;
};

}  // namespace

TrackerTeam::TrackerTeam(Size row, int shown) : BaseLayer({.enabled = false}), shown_(shown) {
    setContentSize({row.width, float(shown) * row.height});
    Layout layout("TrackerTeam");
    list_ = layout.add(
        this, ui::newTableview<MemberCell>({.viewSize = getContentSize(), .cellSize = row, .selected = 0}, row),
        "list");
    list_->drawBar = nullptr;  // it has an arrow of its own
    more_ = layout.add(this, ui::newNode({}), "arrow");
    AnimationManager::showEffect(more_, {.id = "renwujiantou"});
    search_ = layout.add(this, ui::newBlueButton("快捷组队"), "teamBtn", {0.5f, 0.5f});
    search_->setPosition(getBox().center());
    search_->onClick([] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_TEAM_VIEW, kOpen); });
}

void TrackerTeam::onEnter() {
    TeamModel::getInstance().registerModelChanged(scope, &TeamModel::team_member_list, [this] { updateTeamContent(); });
    Dispatcher::addEventListener(scope, EventType::ROLE_TEAM_ID_CHANGED, [this] { updateTeamContent(); });
    updateTeamContent();
}

int TrackerTeam::getRows() const { return members().empty() ? shown_ : std::min(int(members().size()), shown_); }

void TrackerTeam::updateTeamContent() {
    const int count = int(members().size());
    search_->setVisibleEnable(!count);
    list_->setVisible(count);
    list_->flushView(count);
    more_->setVisible(count > shown_);
    if (onChanged) onChanged();
}
