/*
 * Lets the player pick one of a child's skill holes and a skill book from the bag, then opens the
 * hole, fills it from the book or empties it. The choice lives in hole_ and book_: taps set them,
 * showChild drops them when another child comes up, and the buttons and requests read them. Each
 * request is first checked against the selected child and the config tables, then goes to
 * ChildrenController; opening and forgetting ask for consent, learning asks when success isn't
 * certain. Child data isn't changed here: the page redraws from ChildrenModel.
 */
#include "gamecore/modules/children/ChildrenSkillView.h"

#include "gameconfig/children_quality.h"
#include "gameconfig/children_skill_hole.h"
#include "gameconfig/children_skill_learn.h"
#include "gameconfig/children_skill_level.h"
#include "gameconfig/skillVO.h"
#include "gamecore/common/HeroStage.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/GoodsGrid.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/children/ChildTalent.h"
#include "gamecore/modules/children/ChildrenController.h"
#include "gamecore/modules/children/ChildrenModel.h"
#include "gamecore/modules/children/SkillHole.h"
#include "gamecore/modules/shenqi/ShenQiEvents.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ui.h"

static ChildrenModel& model() { return ChildrenModel::getInstance(); }

ChildrenSkillView::ChildrenSkillView(Size room) : ChildPage(room, "ChildrenSkillView") {
    constexpr int kHelp = 152, kOffers = 201;
    stage_ = layout_.add(this, make<HeroStage>(Size{452, room.height}, 0.86f), "holesBack", -2);
    stage_->furnish(Stage::kSpring);
    stage_->setTurning(false);  // the holes have that room
    for (int i = 0; i < int(holes_.size()); ++i) {
        const std::string name = "hole" + std::to_string(i + 1);
        holes_[size_t(i)] = layout_.add(this, make<SkillHole>(i + 1), name, Vec2{0.5f, 0.5f});
        // Holes are numbered from 1 and the array from 0, so i is captured by value and passed on
        // as i + 1; hole_ can then use 0 for no choice.
        holes_[size_t(i)]->getButton()->onClick([this, i] { choose(i + 1); });
    }
    layout_.add(this, ui::newPage({332, room.height}), "back", -2);
    name_ = layout_.add(this, ui::newLabel("", {.size = 20, .color = ui::color::def}), "name", Vec2{0, 0.5f});
    effect_ = layout_.add(this, make<HtmlLabel>("", HtmlLabel::Options{.width = 290, .fontSize = 18, .lines = 3}),
                          "effect", Vec2{0, 1});
    layout_.add(this, ui::newHelpButton(kHelp), "help");
    layout_.add(this, ui::newCaption("技能书", 24), "booksName");
    grid_ = layout_.add(
        this,
        make<GoodsGrid>(GoodsGrid::Options{.viewSize = {278, 172},
                                           .columns = 3,
                                           .gap = 10,
                                           .tap =
                                               [this](GoodsModel& book) {
                                                   // A cell without a goods id holds no book, so a tap
                                                   // on it leaves the earlier choice as it is.
                                                   if (!book.p_goods.id) return;
                                                   book_ = book.p_goods.id;
                                                   // For a book, the attack column of its item row is
                                                   // used as the id of the skill it teaches.
                                                   tell(book.itemConfig->attack);
                                                   // isChosen compares with book_, so the grid is
                                                   // redrawn after book_ has changed.
                                                   grid_->flushView();
                                                   showButtons();
                                               },
                                           .isChosen = [this](GoodsModel& book) { return book.p_goods.id == book_; }}),
        "grid");
    layout_.add(this, ui::newBlueButtonSmall("获得技能", {104, 46}), "offers")->onClick([] {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SHENQI_ZHEKOUBUY_VIEW, DiscountWindow{kOpen, kOffers});
    });
    forget_ = layout_.add(this, ui::newCustomButton(ui::facesOf("commonBtn"), "遗忘", 20, {92, 46}), "forget");
    forget_->onClick([this] { forget(); });
    learn_ = layout_.add(this, ui::newRedSmallButton("学习", {92, 46}), "learn");
    learn_->setCoolingTime(1);
    missing_ = layout_.add(this, ui::newLabel("", {.size = 18, .color = ui::color::plain}), "missing");
    learn_->onClick([this] { learn(); });
    // Needs name_ and effect_ to exist; it leaves just their headings until a child is shown.
    tell(0);
}

void ChildrenSkillView::refresh() {
    constexpr int kBook = 399;
    // This comes before the grid is filled, because isChosen and showButtons would otherwise still
    // count a book that has left the bag.
    if (!BagModel::getInstance().getBagGoodsById(book_)) book_ = 0;  // it was read
    grid_->setGoods(BagModel::getInstance().goods([](const GoodsModel& g) { return g.getKind() == kBook; }));
    ChildPage::refresh();
}

void ChildrenSkillView::showChild(const p_child& child) {
    // exchange stores the new id and returns the old one, so the block runs when the child differs
    // from the last one shown. A refresh of the same child keeps the chosen hole and book.
    if (std::exchange(child_, child.children_id) != child.children_id) {
        hole_ = 0, book_ = 0, grid_->flushView();
        // A child newly shown is introduced by the skill in its first hole, though no hole is
        // chosen yet.
        const p_child_skill* inborn = ChildrenModel::getSkillInfoByHole(child, 1);
        tell(inborn ? inborn->skill_id : 0);
    }
    for (int i = 0; i < int(holes_.size()); ++i) holes_[size_t(i)]->show(child, i + 1 == hole_);
    showButtons();
    stage_->show(child.children_sex, ChildrenModel::getChildrenSkin(child));
}

/// Grey until it is chosen what they are for; a tap says so.
void ChildrenSkillView::showButtons() {
    const p_child* child = model().getSelected();
    // The order of the tests matters: the lookup needs a child and a hole number other than 0.
    const bool knows = child && hole_ && ChildrenModel::getSkillInfoByHole(*child, hole_);
    // The first hole's skill can't be forgotten, so the button stays grey there even when a skill
    // is known; forget() refuses it too.
    forget_->setGrey(!knows || hole_ == 1);
    learn_->setGrey(!hole_ || !book_);
    // The hint for the hole goes before the one for the book, and with both chosen it is empty.
    missing_->setString(!hole_ ? "点选左侧技能格，即可学习" : !book_ ? "点选一本技能书，即可学习" : "");
}

/// Name and effect of what a book teaches, or of what a hole holds; 0: neither.
void ChildrenSkillView::tell(int skill) {
    const auto* row = gameconfig::skillVO[skill];
    name_->setString("技能名称：" + (row ? std::string(row->name) : ""));
    std::string effect = row ? std::string(row->skill_desc) : "";
    // Keeps what follows the last break, whose tag is 5 characters long: "A<br/>B" has end = 1, so
    // 6 characters go and "B" stays. A text without a break is kept whole.
    if (const size_t end = effect.rfind("<br/>"); end != effect.npos)
        effect.erase(0, end + 5);  // the last line says it
    effect_->setString("技能效果：" + effect);
}

void ChildrenSkillView::choose(int hole) {
    const p_child* child = model().getSelected();
    if (!child) return;
    hole_ = hole;
    const p_child_skill* known = ChildrenModel::getSkillInfoByHole(*child, hole);
    tell(known ? known->skill_id : 0);
    // Redraws the frames and buttons with the new hole_. As long as the child is the one already
    // shown, the choice just made survives this call.
    showChild(*child);
    // A locked hole is chosen as well, and then its opening is offered. With 2 holes open, a tap
    // on hole 3 gets here.
    if (hole > child->skill_hole_num) open(hole);
}

// Expects a selected child and a hole that is still locked; choose() checks both before it calls.
void ChildrenSkillView::open(int hole) {
    const p_child* child = model().getSelected();
    const auto* rules = gameconfig::children_skill_hole[hole];
    if (!rules) return;
    if (child->children_level < rules->level)
        return NotifyOnScreen::add("技能孔位" + std::to_string(rules->level) + "级开放");
    // Holes open one after another: with 1 open, hole 3 is refused (1 < 2), while hole 2 passes (1
    // < 1 is false).
    if (child->skill_hole_num < hole - 1) return NotifyOnScreen::add("请按顺序开启孔位");
    ui::createAlertView({.btns = {{},
                                  {.action = [id = child->children_id,
                                              hole] { ChildrenController::m_children_skill_num_add_tos(id, hole); }}},
                         .text = "是否确定花费" + std::to_string(rules->cost_gold) + "不绑定元宝开启技能孔位？"});
}

// Checks run from the choice itself to the rules of the book, and the first that fails ends the
// attempt, so that the player reads one reason at a time.
void ChildrenSkillView::learn() {
    const p_child* child = model().getSelected();
    const GoodsModel* book = book_ ? BagModel::getInstance().getBagGoodsById(book_) : nullptr;
    if (!child) return;
    if (!hole_) return NotifyOnScreen::add("请选择技能孔位");
    if (!book) return NotifyOnScreen::add("请选择需要学习的技能书");
    // The first hole takes no book while it is the sole open one. Once skill_hole_num is 2, it can
    // be taught like the others.
    if (hole_ > child->skill_hole_num || (hole_ == 1 && child->skill_hole_num == 1))
        return NotifyOnScreen::add("请先开启技能孔位");
    const auto* row = gameconfig::childrenSkillByItemID[book->p_goods.typeid_];
    if (!row) return;
    if (row->need_quality > child->children_quality) {
        if (const auto* rank = ChildTalent::getDatasByZizhi(row->need_quality))
            NotifyOnScreen::add("需要子女品质等级达到" + std::string(rank->name) + "才可学习");
        return;
    }
    const p_child_skill* known = ChildrenModel::getSkillInfoByHole(*child, hole_);
    // An empty hole counts as level 0, so its next level is 1; a skill at level 1 makes it 2.
    const int next = (known ? known->cur_level : 0) + 1;
    // A book of level 1 fails here when the hole already holds level 1, since 1 < 2.
    if (row->level < next) return NotifyOnScreen::add("当前选择的技能书等级过低，请选择更高等级的技能书");
    const auto& chances = gameconfig::children_skill_learn.rows();
    // The chance depends on how many levels are skipped: a level 3 book for an empty hole gives 3
    // - 1 = 2, and the very next level gives 0. Without a row for that distance nothing is sent.
    const auto chance = std::ranges::find_if(chances, [&](auto& c) { return c.across_level == row->level - next; });
    if (chance == chances.end()) return;
    // Holds ids instead of the book pointer, as the bag may change while the alert is open.
    const auto ask = [id = child->children_id, hole = hole_, bookId = book_] {
        ChildrenController::m_children_skill_learn_tos(id, hole, bookId);
    };
    // Whole division: a pro of 10000 gives 100 and is sent without a question, 1000 gives 10 and
    // is asked about, and 9999 gives 99 and is asked about too.
    const int percent = chance->pro / 100;
    if (percent >= 100) return ask();
    ui::createAlertView({.btns = {{}, {.action = ask}},
                         .text = "您选择学习的【" + std::string(book->itemConfig->name) +
                                 "】，属于越级学习，成功率只有<font color='#ff0000'>" + std::to_string(percent) +
                                 "%</font>是否确定继续学习？"});
}

void ChildrenSkillView::forget() {
    const p_child* child = model().getSelected();
    const p_child_skill* known = child && hole_ ? ChildrenModel::getSkillInfoByHole(*child, hole_) : nullptr;
    const auto* row = known ? gameconfig::childrenSkillBySkillID[known->skill_id] : nullptr;
    // One message serves four cases: no child, no hole chosen, an empty hole, and a skill without
    // a config row.
    if (!row) return NotifyOnScreen::add("请选择需要遗忘的技能");
    if (hole_ == 1) return NotifyOnScreen::add("初始技能无法遗忘");
    ui::createAlertView(
        {.btns = {{},
                  {.action = [id = child->children_id,
                              hole = hole_] { ChildrenController::m_children_skill_del_tos(id, hole); }}},
         .text = "是否确定花费" + std::to_string(row->forget_silver) + "绑定金币遗忘技能【" + std::string(row->name) +
                 "】？"});
}
