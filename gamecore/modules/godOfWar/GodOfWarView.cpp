/*
 * Shows a list of companions beside the chosen one, with her figure, attributes, skills and gear,
 * and lets the player win her, call her or merge with her. id_ holds the choice: select() sets it
 * and draws what comes from her table rows, while showButtons(), showSummons() and guide() draw
 * what depends on the model. A press ends in a question, a notice or a request through
 * GodOfWarController; the window is redrawn once GodOfWarModel::info changes. onEnter() starts
 * this by listening for that change, asking for a fresh record and making the first choice.
 */
#include "gamecore/modules/godOfWar/GodOfWarView.h"

#include <algorithm>

#include "gameconfig/monsterVO.h"
#include "gameconfig/skillVO.h"
#include "gameconfig/zhanshen.h"
#include "gameconfig/zhanshen_shuxing.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/SystemGuideModule.h"
#include "gamecore/common/tell/WhyGrey.h"
#include "gamecore/figures/MonsterAnimation.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/godOfWar/GodOfWarController.h"
#include "gamecore/modules/godOfWar/GodOfWarEvents.h"
#include "gamecore/modules/godOfWar/GodOfWarModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

namespace {

// The order of kSkills is the order of the icons: skills_[i] belongs to kSkills[i], and select()
// relies on that.
constexpr int kHelp = 101, kSkills[] = {703, 705, 707, 1701, 1703, 1707};
constexpr float kListWidth = 232;
constexpr Size kCell{kListWidth - 16, 69};
constexpr const char* kAttrs[] = {"生命：", "攻击：", "回血：", "防御：", "魔防："};

GodOfWarModel& model() { return GodOfWarModel::getInstance(); }
const zhanshen_shuxingRow* rowOf(int id) { return gameconfig::zhanshen_shuxing[id]; }

struct Offer {
    int grade = 0, gold = 0;  // no gold: not for sale
};
// The first two numbers of the row are the grade and the price: {2, 500} asks for grade 2 and 500
// gold. A shorter list gives 0 and 0, which reads as not for sale.
Offer offerOf(const zhanshen_shuxingRow& row) {
    if (row.frequency.size() < 2) return {};
    return {row.frequency[0], row.frequency[1]};
}

/// How she can be won, and whether that is possible now.
std::pair<std::string, Color> statusOf(const zhanshen_shuxingRow& row) {
    // This companion skips the two checks below, on the ones before her and on the grade.
    constexpr int kForEverybody = 4;
    if (model().has(row.id)) return {"已激活", ui::color::green};
    const Offer offer = offerOf(row);
    if (!offer.gold)
        return {
            row.itemTips.empty() ? "登陆" + std::to_string(row.landing_day) + "天免费领取" : std::string(row.itemTips),
            ui::color::plain};
    if (row.id != kForEverybody) {
        // Looks at the highest id that has joined, not at each one before her. With 2 as the
        // highest, 3 passes (2 < 2 is false) and 5 is refused (2 < 4).
        if (model().getMaxActivitedGodOfWarId() < row.id - 1) return {"请先激活前面的美人", ui::color::red};
        if (myRole().attr.grade < offer.grade)
            return {"转生达到" + std::to_string(offer.grade) + "转开启", ui::color::red};
    }
    // Whether he has that much gold is not looked at here. The colour matters beyond looks:
    // pressCall() takes red to mean that she cannot be won yet.
    return {"消耗" + std::to_string(offer.gold) + "元宝激活", ui::color::green};
}

class CompanionCell : public TableCell {
public:
    CompanionCell() {
        setContentSize(kCell);
        face_ = addChild(std::make_unique<Sprite>(), {35, kCell.height / 2});
        name_ = addChild(ui::newLabel("", {.size = 22, .color = ui::color::def}), {kText, 48});
        status_ = addChild(ui::newLabel("", {.size = 17}), {kText, 21});
        for (Label* label : {name_, status_}) label->setAnchorPoint({0, 0.5f});
        mark_ = addChild(ui::newSpr("#godOfWar/syz.png"), {kCell.width - 40, 48});
        lock_ = addChild(ui::newSpr("#common/lock.png"), {kCell.width - 24, 48});
    }
    // The index counts from 1, the rows from 0. Cells are refilled, so each part that depends on
    // the companion is set anew.
    void updateCell(int index) override {
        const auto& row = gameconfig::zhanshen_shuxing.rows()[size_t(index) - 1];
        const auto [text, color] = statusOf(row);
        name_->setString(std::string(row.name));
        status_->setString(text);
        // Shrinks a long text to the room left of 216 − 68 − 16 = 132: a width of 165 gives a
        // scale of 0.8, a shorter text stays at 1. The inner max keeps an empty label from
        // dividing by zero.
        status_->setScale(std::min(1.f, (kCell.width - kText - 16) / std::max(1.f, status_->getContentSize().width)));
        status_->setColor(color);
        const bool isOut = model().info.zhanshen_id == row.id;
        ui::changeSpr(face_, "#godOfWar/face" + std::to_string(row.id) + ".png");
        const uint8_t light = model().has(row.id) ? 255 : 180;  // she keeps her colours, or all would look alike
        face_->setColor({light, light, light});
        lock_->setVisible(!model().has(row.id));
        mark_->setVisible(isOut);
        if (isOut)
            ui::changeSpr(mark_,
                          model().info.state == GodOfWarModel::YI_HE_TI ? "#godOfWar/htz.png" : "#godOfWar/syz.png");
    }

private:
    static constexpr float kText = 68;
    Label *name_, *status_;
    Sprite *face_, *mark_, *lock_;
};

// Cancel has no handler, so nothing is sent unless the second button is pressed. It also serves
// the question about calling a lower companion.
void askForGold(const std::string& text, const char* tag, std::function<void()> yes) {
    ui::createAlertView({.btns = {{"取 消"}, {"确 定", std::move(yes)}}, .text = text, .alertTag = tag});
}
std::string red(int number) { return "<font color='#ff7562'>" + std::to_string(number) + "</font>"; }

}  // namespace

GodOfWarView::GodOfWarView() : BasePanel({.title = "#godOfWar/zs.png"}), layout_("GodOfWarView") {
    layout_.add(this, ui::newPage({kListWidth, 502}), "listBack", -1);
    list_ = layout_.add(this,
                        ui::newTableview<CompanionCell>({.count = int(gameconfig::zhanshen_shuxing.rows().size()),
                                                         .viewSize = {kCell.width, 486},
                                                         .cellSize = kCell,
                                                         .selected = 0,
                                                         .off = "#common/celBg1_1.png",
                                                         .on = "#common/celBg1_2.png"}),
                        "list");
    list_->setSelectItemHandler([this](int index) {
        // Cleared before select(), because guide() takes a change from callable to not callable as
        // a finished call. Going from one who can be called to one who has not joined would
        // otherwise point the arrow at the close button.
        couldCall_ = isDone_ = false;
        select(gameconfig::zhanshen_shuxing.rows()[size_t(index) - 1].id);
    });
    addMiddle();
    addDetails();
}

void GodOfWarView::addMiddle() {
    stage_ = layout_.add(this, make<Stage>(Size{372, 356}), "stage", -1);
    layout_.add(this, ui::newPage({372, 144}), "foot", -1);
    layout_.add(this, ui::new9Spr("#common/nameband.png", {116, 42}), "name");
    name_ = layout_.add(
        this, ui::newLabel("", {.size = 28, .color = ui::color::gold, .face = Face::Title, .stroke = 1}), "name");
    layout_.add(this, ui::newLabel("战力", {.size = 20, .color = ui::color::def, .stroke = 2}), "powerText", {1, 0.5f});
    power_ = layout_.add(this, ui::newLabelAtlas("0", "number/zhanshennum.png", 20, 28), "power", {0, 0.5f});
    layout_.add(this, ui::newHelpButton(kHelp), "helpBtn");
    constexpr Size kButton{130, 56};  // a hand that points at one stays on the page
    call_ = layout_.add(this, ui::newRedButton("", kButton), "callBtn");
    call_->onClick([this] { pressCall(); });
    merge_ = layout_.add(this, ui::newBlueButton("", kButton), "mergeBtn");
    // Three cases: not merged asks to merge, merged with the one on show asks to part, merged with
    // another just tells him to part first.
    merge_->onClick([this] {
        const auto& info = model().info;
        if (info.state != GodOfWarModel::YI_HE_TI) GodOfWarController::m_zhanshen_merge_start_tos();
        else if (info.zhanshen_id == id_) GodOfWarController::m_zhanshen_merge_end_tos();
        else NotifyOnScreen::add("请先解除合体状态");  // it would send away the other one
    });
    // a second call might cost gold, and a second merging would end the first
    for (UIButton* button : {call_, merge_}) button->setCoolingTime(1);
    about_ = layout_.add(this, ui::newBlueButtonSmall("合体属性"), "aboutBtn");
    // id_ is read when the button is pressed, so the text is that of the companion on show then.
    about_->onClick([this] {
        ui::createAlertView({.btns = {{}, {}}, .text = std::string(rowOf(id_)->desc), .alertTag = "heTiAttrAlert"});
    });
    summons_ = layout_.add(this, ui::newLabel("", {.size = 18, .color = ui::color::plain, .stroke = 2}), "summons");
}

void GodOfWarView::addDetails() {
    layout_.add(this, ui::newPage({282, 502}), "sideBack", -1);
    layout_.add(this, ui::newCaption("美人属性", 22), "attrTitle");
    layout_.add(this, ui::newCaption("美人技能", 22), "skillTitle");
    layout_.add(this, ui::newCaption("美人装备", 22), "gearTitle");
    for (int i = 0; i < 5; ++i) {
        const std::string place = "attr" + std::to_string(i + 1);
        layout_.add(this, ui::newLabel(kAttrs[i], {.size = 20, .color = ui::color::plain}), place, {0, 0.5f});
        // attrEnd holds a distance from the start of the caption, not a place of its own. With the
        // anchor at the right edge the numbers line up at their last digit.
        attrs_[i] = addChild(ui::newLabel("", {.size = 20, .color = ui::color::def}),
                             layout_.at(place) + Vec2{layout_.at("attrEnd").x, 0});
        attrs_[i]->setAnchorPoint({1, 0.5f});
    }
    for (const int skill : kSkills) {
        // A skill without a row still gets a button with a substitute icon, or the later icons
        // would slip out of step with kSkills.
        const auto* row = gameconfig::skillVO[skill];
        UIButton* button = layout_.add(
            this, ui::newCustomButton({"icon/skill/" + std::string(row ? row->path : "beauty701") + ".png"}),
            "skill" + std::to_string(skills_.size() + 1), {0.5f, 0.5f});
        button->setScale(0.85f);
        button->onClick([this, skill] {
            const auto& learned = rowOf(id_)->skill_show;
            Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOD_OF_WAR_SKILL_TIP_VIEW,
                                      CompanionSkill{{}, skill, std::ranges::count(learned, skill) > 0});
        });
        skills_.push_back(button);
    }
    gear_ = layout_.add(this, make<RewardRow>(GoodsList(), RewardRow::Options{.width = 258, .scale = 0.8f}), "gear",
                        {0, 0.5f});
}

// The listener is set before the record is asked for, so the answer brings a redraw; refresh()
// meanwhile draws what the model already knows.
void GodOfWarView::onEnter() {
    BasePanel::onEnter();
    model().registerModelChanged(scope, &GodOfWarModel::info, [this] { refreshSoon(); });
    TimerManager::every(scope, 1, [this](float) { showSummons(); });
    GodOfWarController::m_zhanshen_info_tos();
    refresh();
}

void GodOfWarView::refresh() {
    list_->flushView(int(gameconfig::zhanshen_shuxing.rows().size()));
    // The first time nobody is chosen: the highest who has joined is taken, or 1 if there is none
    // or no row for her. The id also serves as the cell's index, so the rows must run 1, 2, 3
    // without a gap.
    if (!id_) {
        const int highest = model().getMaxActivitedGodOfWarId(), id = rowOf(highest) ? highest : 1;
        list_->setDefaultSelectCell(id);
        return select(id);
    }
    showButtons();
    showSummons();
    guide();
}

void GodOfWarView::select(int id) {
    const auto* row = rowOf(id);
    // An unknown id leaves the old choice in place, so once a companion is chosen id_ has a row
    // and the other methods may use it unchecked.
    if (!row) return;
    // Figure, gear and numbers are rebuilt for another companion only; choosing the same one again
    // just updates buttons, calls and arrow.
    if (std::exchange(id_, id) != id) {
        name_->setString(std::string(row->name));
        power_->setString(std::to_string(row->combatPower));
        std::vector<p_goods> gear;
        for (const int item : row->equip) gear.push_back({.typeid_ = item, .num = 1});
        gear_->setGoods(gear);
        for (size_t i = 0; i < skills_.size(); ++i)
            skills_[i]->setOpacity(std::ranges::count(row->skill_show, kSkills[i]) ? 255 : 120);
        if (const auto* body = gameconfig::monsterVO[row->monsterId]) {
            // Must keep the order of kAttrs, as the captions and the numbers are matched by
            // position.
            const int64_t values[] = {body->hp, body->maxAttack, body->blood_resume_value, body->defense, body->mofang};
            for (int i = 0; i < 5; ++i) attrs_[i]->setString(std::to_string(values[i]));
        }
        stage_->shine(id);
        if (figure_) figure_->removeSelf();
        figure_ = addChild(ui::createMonsterHero(row->monsterId, 0.81f), layout_.at("figure"),
                           -1);  // what she swings reaches over her name
    }
    showButtons();
    showSummons();
    guide();
}

void GodOfWarView::showButtons() {
    const auto* row = rowOf(id_);
    const auto& info = model().info;
    const bool isOut = info.zhanshen_id == id_, isMine = model().has(id_);
    // One who has not joined but has a landing day reads as callable, yet the next line greys her
    // button: she is not bought. One without such a day can be activated here.
    call_->setString(isOut ? "已出战" : isMine || row->landing_day > 0 ? "召 唤" : "激 活");
    call_->setGrey(isOut || (!isMine && row->landing_day > 0));
    for (UIButton* button : {merge_, about_}) button->setVisibleEnable(row->fuse == 1);
    merge_->setString(isOut && info.state == GodOfWarModel::YI_HE_TI ? "解除合体" : "合 体");
    // She may merge if she has joined and no other one is out. The reason given when grey is that
    // she must join first, or be called first.
    const bool mayMerge = isMine && (info.zhanshen_id == 0 || isOut);
    ui::setWhyGrey(*merge_, !mayMerge, row->fuse != 1 ? "" : isMine ? "出战后可合体" : "激活后可合体");
    // Without the merge button beside it the call button moves to a place of its own.
    call_->setPosition(layout_.at(row->fuse == 1 ? "callBtn" : "loneCallBtn"));
}

void GodOfWarView::showSummons() {
    const int left = model().getSecondsToNext();
    summons_->setString("免费召唤次数：" + std::to_string(model().info.use_num) + "/" +
                        std::to_string(model().getMostSummons()) +
                        (left ? "（" + GameUtil::getFormatTimes2(left) + "后增加一次）" : "（已累计到最大值）"));
    // The countdown normally falls. A jump from 1 to 600 means that one more free call has come
    // and the next has begun, so the record is asked for again. A previous 0 means that no
    // countdown was running and asks for nothing.
    const int before = std::exchange(left_, left);
    if (before && left > before)  // it is there; the server counts a little later
        TimerManager::after(scope, 0.5f, [] { GodOfWarController::m_zhanshen_info_tos(); });
}

/// After the free call the arrow shows the way out.
void GodOfWarView::guide() {
    const bool canCall = model().has(id_) && model().info.zhanshen_id != id_;
    // couldCall_ keeps the answer of the last pass, so only the step from callable to not callable
    // marks the call as done.
    if (std::exchange(couldCall_, canCall) && !canCall) isDone_ = true;
    // Both arrows go first, so that at most one is left and repeated passes do not pile them up.
    SystemGuideModule::removeGuideOnViewChild(call_);
    SystemGuideModule::removeGuideOnViewChild(getCloseBtn());
    // With no free call left there is no arrow at the call button, as the call would cost gold.
    if (canCall && model().info.use_num > 0)
        SystemGuideModule::addGuideOnViewChild(call_, {.text = "召唤美人", .dir = GuideTip::Dir::Left});
    else if (!canCall && isDone_)
        SystemGuideModule::addGuideOnViewChild(getCloseBtn(), {.text = "点击关闭", .dir = GuideTip::Dir::BelowLeft});
}

void GodOfWarView::pressCall() {
    const auto* row = rowOf(id_);
    if (!row || model().info.zhanshen_id == id_) return;
    if (model().has(id_)) {
        // Checked before the question below, so he is not asked about a call that the merge rules
        // out.
        if (model().info.state == GodOfWarModel::YI_HE_TI) return NotifyOnScreen::add("请先解除合体状态");
        // With 3 as the highest, 3 is called at once and 2 needs a yes. If the free calls are used
        // up, call() follows with a question about the price.
        if (id_ >= model().getMaxActivitedGodOfWarId()) return call(id_);
        return askForGold("当前召唤的不是最高法力美人，是否确定召唤？", "callGodOfWarBtnAlert",
                          [id = id_] { call(id); });
    }
    const Offer offer = offerOf(*row);
    const auto [why, color] = statusOf(*row);
    // One not for sale, or one still barred, gets the same words as her list cell instead of a
    // question about gold.
    if (!offer.gold || color == ui::color::red) return NotifyOnScreen::add(why);
    // The id is copied into the answer, so the yes counts for the companion he was asked about,
    // whoever is on show by then.
    askForGold("是否消耗" + red(offer.gold) + "元宝激活美人？<br/>（优先消耗绑定元宝）", "activitedGodOfWarBtnAlert",
               [id = id_] { GodOfWarController::m_zhanshen_active_tos(1, id); });
}

void GodOfWarView::call(int id) {
    // The first argument tells the server how the call is paid: 0 for a free one, 1 for gold. The
    // paid one is sent after a yes only.
    if (model().info.use_num > 0) return GodOfWarController::m_zhanshen_summon_tos(0, id);
    const auto* rules = gameconfig::zhanshen[1];
    askForGold("当前召唤次数不足，是否消耗" + red(rules ? rules->price : 0) +
                   "元宝召唤美人？<br/><font color='#a746f2'>（优先消耗绑定元宝）</font>",
               "callGodOfWarBtnAlertCosetGold", [id] { GodOfWarController::m_zhanshen_summon_tos(1, id); });
}
