/*
 * Lists achievements by class, two cards to a row, and lets the player claim those that are ready.
 * On entering, the view listens first and asks the server second; the news goes through
 * showClaimable(), which picks a class, and on to refresh(), which puts that class's achievements
 * into shown_. The cards refer to that same vector and read it by index in updateCell(), so shown_
 * must be filled before the table is flushed. A claim only sends a request; the card changes when
 * the list is next refreshed with a new status.
 */
#include "gamecore/modules/achievement/HeroAchiView.h"

#include "gameconfig/achievement.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/goods/CountTag.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/achievement/AchievementEvents.h"
#include "gamecore/ui/Layout.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/ui.h"

static AchievementModel& model() { return AchievementModel::getInstance(); }

namespace {

constexpr float kMenu = 176;
constexpr Size kCard{344, 146};

class AchievementCard : public TableCell {
public:
    // The cell keeps a reference to the view's vector, not a copy: its contents may be replaced,
    // but the vector itself must outlive the table.
    explicit AchievementCard(const std::vector<AchievementModel::Achievement>* shown) : shown_(*shown) {
        setContentSize(kCard);
        addChild(ui::new9Spr("#common/smallBj.png", {kCard.width - 8, kCard.height - 8}), getBox().center(), -1);
        Layout layout("HeroAchiItem");
        Node* cell = layout.add(this, ui::newSpr("#common/goodsBj.png"), "icon");
        icon_ = cell->addChild(std::make_unique<Sprite>(), cell->getBox().center());
        wanted_ = cell->addChild(make<CountTag>(), 1);
        name_ = layout.add(this, ui::newLabel("", {.size = 21, .color = ui::color::def}), "name", {0, 0.5f});
        const auto reward = [&](const char* caption, const char* place) {
            return layout.add(this,
                              make<MultiLabel>(MultiLabel::Parts{{caption, ui::color::plain}, {"", ui::color::gold}},
                                               MultiLabel::Options{.fontSize = 18}),
                              place, {0, 0.5f});
        };
        score_ = reward("成就积分:", "score");
        coins_ = reward("绑定金币:", "coins");
        claim_ = layout.add(this, ui::newGreenButton("领取奖励", {132, 44}), "state");
        claim_->setCoolingTime(1);
        // row_ is read at the click, not when the handler is made, so a cell claims for the row it
        // shows now. It is null until the first updateCell().
        claim_->onClick([this] {
            ProtoManager::send(m_achievement_reward_tos{.classify_id = row_->classifyID, .achieve_id = row_->eventID});
        });
        // Shares the "state" place with the button and the stamp; updateCell() ties each of the
        // three to one status.
        ahead_ = layout.add(this, ui::newLabel("未达成", {.size = 20, .color = ui::color::grey}), "state");
        claimed_ = layout.add(this, ui::newSpr("#common/yiwancheng.png"), "state");
        claimed_->setScale(0.56f);
    }
    void updateCell(int index) override {
        // Table indexes start at 1, the vector's at 0.
        const auto& [row, status] = shown_[size_t(index) - 1];
        row_ = row;
        setName("step" + std::to_string(row->eventID));
        ui::changeSpr(icon_, "#achievement/" + (row->icon.empty() ? "20" : std::string(row->icon)) + ".png");
        name_->setString(std::string(row->eventName));
        // steps of a kind share their picture: the number tells them apart
        const size_t number = row->eventName.find_first_of("0123456789");
        const auto isDigit = [](char c) { return c >= '0' && c <= '9'; };
        // Takes the first run of digits: "Kill 300 foes in 5 days" gives "300", and a name without
        // digits gives an empty text.
        std::string_view wanted = number == row->eventName.npos ? "" : row->eventName.substr(number);
        wanted = wanted.substr(0, size_t(std::ranges::find_if_not(wanted, isDigit) - wanted.begin()));
        wanted_->setCount(std::string(wanted));
        // Shrinks a long name to 226 and leaves a short one alone: a width of 452 gives 0.5, one
        // of 100 gives 1. The inner max keeps an empty label from dividing by zero. The text must
        // be set before, as its width is measured here.
        name_->setScale(std::min(1.f, 226 / std::max(1.f, name_->getContentSize().width)));
        score_->setString(std::to_string(row->rewardGoal));
        coins_->setString(std::to_string(row->rewardSilver));
        claim_->setVisibleEnable(status == AchievementModel::Ready);
        ahead_->setVisible(status == AchievementModel::Ahead);
        claimed_->setVisible(status == AchievementModel::Claimed);
        icon_->setGrey(status == AchievementModel::Ahead);
    }

private:
    const std::vector<AchievementModel::Achievement>& shown_;
    const achievementRow* row_ = nullptr;
    Sprite* icon_;
    Label* name_;
    CountTag* wanted_;
    MultiLabel *score_, *coins_;
    UIButton* claim_;
    Node *ahead_, *claimed_;
};

}  // namespace

HeroAchiView::HeroAchiView(Size room) {
    setContentSize(room);
    addChild(ui::newPage({kMenu, room.height}), Vec2{kMenu / 2, room.height / 2}, -3);
    // What the menu and a gap of 6 leave. Two columns of 344 need 688 within page.width - 12, so
    // they fit from a room width of 882 on.
    const Size page{room.width - kMenu - 6, room.height};
    addChild(ui::newPage(page), Vec2{kMenu + 6 + page.width / 2, room.height / 2}, -3);
    Layout layout("HeroAchiView");
    classes_ = layout.add(this,
                          make<UITabBar>(UITabBar::Options{
                              .labels = {"初入江湖", "累计登陆", "等级修炼", "斩妖除魔", "系统开启", "系统进阶"},
                              .vertical = true,
                              .off = "#common/tab_2_1.png",
                              .on = "#common/tab_2_2.png",
                              .btnSize = {kMenu - 16, 58},
                              .gap = 8,
                              .notice = [](int id) -> RedMark { return model().getAchievementRedNumClassifyID(id); }}),
                          "classes", {0, 1});
    classes_->onButtonSelectChanged([this](int id) { choose(id); });
    list_ = layout.add(this,
                       ui::newTableview<AchievementCard>({.viewSize = {page.width - 12, page.height - 12},
                                                          .cellSize = kCard,
                                                          .columns = 2,
                                                          .selected = 0,
                                                          .scrollBar = true},
                                                         &shown_),
                       "list");
}

void HeroAchiView::onEnter() {
    Dispatcher::addEventListener(scope, EventType::ACHIEVEMENT_INFO_CHANGED, [this](const AchievementChange& news) {
        isTold_ = true;
        // News with class 0 starts the search at the class now open.
        showClaimable(news.classify_id ? news.classify_id : chosen_);
    });
    askAnew(scope, [] { ProtoManager::send(m_achievement_info_tos{}); });
}

void HeroAchiView::showClaimable(int from) {
    int wanted = from;
    // Runs backwards so that the last match written is the nearest one from the start on, wrapping
    // around. With six classes and from = 5 it tries 4, 3, 2, 1, 6, 5; if 2 and 6 both wait, 6
    // wins. If nothing waits, the start itself stays.
    for (int i = AchievementModel::kClasses - 1; i >= 0; --i) {
        const int id = (from - 1 + i) % AchievementModel::kClasses + 1;
        if (model().getAchievementRedNumClassifyID(id)) wanted = id;
    }
    classes_->flushView();
    // A new class is handed to the tab bar, whose handler choose() refreshes the list; when the
    // class stays the same, the refresh is requested here.
    if (wanted != chosen_) classes_->onSetButtonSelected(wanted);
    else refreshSoon();
}

void HeroAchiView::choose(int classId) {
    // Must be set before refresh(), which picks the achievements by it.
    chosen_ = classId;
    refresh();
    list_->scrollToTop();
}
void HeroAchiView::refresh() {
    // Until the first answer the list stays empty, whatever the model holds. Assigning keeps the
    // vector object in place, on which the cells rely.
    if (isTold_) shown_ = model().getAchievementClassifyID(chosen_);
    list_->flushView(int(shown_.size()));
}
