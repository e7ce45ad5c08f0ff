/*
 * Shows what idle play has earned and lets the player choose which gear is picked up. The page
 * `OffLineExpView` places its parts by name through a layout, fills them from the model's `infor`
 * and asks the server anew on entering. Changed settings go through `tellSetting`, which updates
 * the known state and sends them; a change in the model leads back to `refresh`. `Guaji24View` is
 * a titled panel around that page with a help button.
 */
#include "gamecore/modules/openServerGift/Guaji24View.h"

#include "gameconfig/offline.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/openServerGift/OffLineEvents.h"
#include "gamecore/modules/openServerGift/OffLineModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/Inputs.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/ui.h"

static OffLineModel& model() { return OffLineModel::getInstance(); }
static int mostOf(int line) {
    const offlineRow* row = OffLineModel::row();
    return !row ? 1 : line ? row->pick_grade : row->pick_level;
}
/// Keys 1 and 2 belong to the level, 3 and 4 to the rebirth. Nothing answers: what is known must follow by itself, or the
/// next news of the depot would take the choice back.
static void tellSetting(int key, int value) {
    if (auto& now = model().infor) {
        // The order follows the keys, so key 3 writes `pick_grade` at index 2; a key outside 1 to
        // 4 would leave the array. Before the first answer there is nothing to update, and the
        // setting is only sent.
        int32_t* const known[] = {&now->pick_level, &now->pick_level_num, &now->pick_grade, &now->pick_grade_num};
        *known[key - 1] = value;
    }
    ProtoManager::send(m_offline_hang_pick_setting_tos{.setting = {{key, value}}});
}

// `saysOffline` changes the wording alone: `away_` is put into the captions and is empty for the
// other use. Numbers that can change are left blank here and filled by `refresh`, while level,
// rebirth and pace are read once.
OffLineExpView::OffLineExpView(bool saysOffline) : layout_("OffLineExpView"), away_(saysOffline ? "离线" : "") {
    constexpr Size kPage{900, 502};
    constexpr float kHead = 168, kSide = 330;
    setContentSize(kPage);
    layout_.add(this, ui::newSpr("#rewardSquare/away.png"), "night", -2);
    layout_.add(this, ui::new9Spr("#common/pictureframe.png", {kPage.width, kHead}), "night", -1);
    layout_.add(this, ui::newPage({kPage.width - kSide - 6, kPage.height - kHead - 6}), "page", -3);
    layout_.add(this, ui::newPage({kSide, kPage.height - kHead - 6}), "side", -3);
    const TextStyle name{.size = 20, .color = ui::color::def}, value{.size = 20, .color = ui::color::green},
        over{.size = 22, .color = ui::color::def, .stroke = 2};
    const auto caption = [&](const std::string& text, const char* place) {
        layout_.add(this, ui::newLabel(text, name), place, {0, 0.5f});
    };
    const auto& hero = myRole().attr;
    const offlineRow* row = OffLineModel::row();
    layout_.add(this, ui::newCaption(saysOffline ? "离线挂机" : "人离江湖，剑不离手", 32), "slogan", {0, 0.5f});
    layout_.add(
        this,
        ui::newLabel("当前等级:" + std::to_string(hero.level) + "级      转生等级:" + std::to_string(hero.grade) + "转",
                     over),
        "hero", {0, 0.5f});
    layout_.add(this,
                ui::newLabel("挂机经验:" + away_ + "每秒获得经验" +
                                 std::to_string(row && OffLineModel::isOldEnough() ? row->exp : 0),
                             over),
                "pace", {0, 0.5f});
    caption(away_ + "挂机掉落预览:", "dropName");
    layout_.add(this, make<RewardRow>(row ? GoodsList(row->drop) : GoodsList(), RewardRow::Options{.width = 532}),
                "drop", {0, 0.5f});
    caption(away_ + "挂机拾取设置:", "pickName");
    for (int line = 0; line < 2; ++line) addSetting(line);
    layout_.add(this, ui::newCaption("当前收益", 26), "gains");
    caption("累计" + away_ + "时长:", "timeName"), caption("挂机经验:", "expName"), caption("获得装备:", "gearName");
    time_ = layout_.add(this, ui::newLabel("", value), "time", {1, 0.5f});
    exp_ = layout_.add(this, ui::newLabel("", value), "exp", {1, 0.5f});
    gear_ = layout_.add(this, ui::newLabel("", value), "gear", {1, 0.5f});
    layout_.add(this, ui::newGreenButton("领取收益"), "claim")->onClick([this] {
        // Checked at the tap and not when the page is built, so a hero who has reached the level
        // meanwhile gets through.
        if (!OffLineModel::isOldEnough())
            return NotifyOnScreen::add(std::to_string(OffLineModel::kOpenLevel) + "级才可以领取" + away_ + "收益!");
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_OFFLINE_REWARD_VIEW, kOpen);
    });
}

void OffLineExpView::addSetting(int line) {
    const std::string number = std::to_string(line + 1);
    ticks_[line] = layout_.add(this, make<CheckBoxButton>(CheckBoxButton::Options{}), "tick" + number, {0, 0.5f});
    // The tick travels as 1 or 0, which is why `refresh` compares with 1.
    ticks_[line]->onClick([line](bool on) { tellSetting(line ? 3 : 1, on); });
    boxes_[line] =
        layout_.add(this, ui::newEditBox({.size = {84, 42}, .maxLength = 6, .fontSize = 20, .centered = true}),
                    "box" + number, {0, 0.5f});
    boxes_[line]->onEvent = [this, line](EditBox::Event event) {
        // Sends on `Return` alone, so half-typed numbers do not reach the server.
        if (event == EditBox::Event::Return) setThreshold(line);
    };
    layout_.add(this, ui::newLabel(line ? "转以上装备" : "级以上装备", {.size = 20, .color = ui::color::plain}),
                "unit" + number, {0, 0.5f});
}

void OffLineExpView::setThreshold(int line) {
    // `thresholdOf` gets the limit of the line and gives no value for text it can't use. The box
    // then shows the number that is really sent, which may differ from what was typed; unusable
    // text empties it, and nothing is sent.
    const auto wanted = OffLineModel::thresholdOf(boxes_[line]->getString(), mostOf(line));
    boxes_[line]->setString(wanted ? std::to_string(*wanted) : "");
    if (wanted) tellSetting(line ? 4 : 2, *wanted);
    else NotifyOnScreen::add("请输入整数");
}

void OffLineExpView::onEnter() {
    // Listening starts before the question goes out, so its answer can't be missed. The last call
    // fills the page with what is known already, without waiting for the server.
    model().registerModelChanged(scope, &OffLineModel::infor, [this] { refreshSoon(); });
    askAnew(scope, [] { ProtoManager::send(m_offline_hang_info_tos{}); });
    refresh();
}

/// Settings stand as the server has them, except where one is typing.
void OffLineExpView::refresh() {
    // Before the first answer an empty message stands in, so time, experience and gear read as
    // zero.
    const auto now = model().infor.value_or(m_offline_hang_info_toc{});
    time_->setString(GameUtil::getBuffTimeFormat(now.offline_time));
    exp_->setString(std::to_string(now.offline_exp));
    gear_->setString(std::to_string(now.get_equip_num) + "件");
    const std::pair<int, int> settings[] = {{now.pick_level, now.pick_level_num}, {now.pick_grade, now.pick_grade_num}};
    for (int line = 0; line < 2; ++line) {
        ticks_[line]->setSelected(settings[line].first == 1);
        // The boxes wait for real news, so they don't show a 0 nobody chose. One that is being
        // edited is left alone, or an arriving answer would wipe out what is typed.
        if (model().infor && !boxes_[line]->isEditing()) boxes_[line]->setString(std::to_string(settings[line].second));
    }
}

Guaji24View::Guaji24View() : BasePanel({.title = "挂 机 经 验"}) {
    const Rect inner = getInner();
    // The page is put at the corner of the panel's inner area, with the wording for play that is
    // not offline.
    addChild(make<OffLineExpView>(false), Vec2{inner.x, inner.y});
    constexpr int kHelp = 107;
    Layout layout("Guaji24View");
    layout.add(this, ui::newHelpButton(kHelp), "help", 4);
}
