/*
 * Shows the five grades of prisoners side by side, marks the one that waits, and sends the
 * requests to draw another, to finish for gold or to start. The constructor builds every node
 * once; refresh then sets shades, mark, texts and the guiding hand from the model. Entering asks
 * the server who waits. The buttons share one ask_, so while a request is open the others are held
 * back, until a change in the model counts as its answer.
 */
#include "gamecore/modules/escort/NpcEscortPrisonerView.h"

#include "engine/node/Shapes.h"
#include "gameconfig/sendNpc.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/tell/GuideTip.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/escort/EscortModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"

static constexpr Size kCage{164, 232}, kCell{158, 190};  // his grade stands above, his name below, not on his feet
static constexpr float kUnderGrade = 207;
// The first two are types of the same request: one asks who waits, the other draws anew. From
// level kStrong on any grade may be led away.
static constexpr int kWhich = 1, kAnother = 2, kStrong = 80;
static EscortModel& model() { return EscortModel::getInstance(); }

/// A star for each; the best has a name, too.
static void addGrade(Node& cage, int grade) {
    constexpr float kStar = 18, kName = 52;
    const float y = (kUnderGrade + kCage.height) / 2 - 1;
    const bool isBest = grade == EscortModel::kBest;
    // This is the centre of the first star, chosen so that the whole row is centred. Grade 3 gives
    // (164 - 54 + 18) / 2 = 64, so the stars stand at 64, 82 and 100, around the middle at 82.
    float x = (kCage.width - kStar * float(grade) - (isBest ? kName : 0) + kStar) / 2;
    for (int star = 0; star < grade; ++star, x += kStar)
        cage.addChild(ui::newSpr("#common/star_0_1.png"), Vec2{x, y}, 1)->setScale(0.62f);
    if (!isBest) return;
    // After five stars x is 110, where a sixth would stand. Adding 17, half of what the name is
    // wider than a star, and 3 for a gap puts the name at 130.
    const Vec2 name{x + (kName - kStar) / 2 + 3, y};
    cage.addChild(
        ui::newLabel("SSS", {.size = 22, .color = ui::color::gold, .stroke = 1, .strokeColor = ui::color::gold}), name,
        1);
}

NpcEscortPrisonerView::NpcEscortPrisonerView() : BasePanel({.title = "押 送 囚 犯"}), layout_("NpcEscortPrisonerView") {
    const Rect inner = getInner();
    addChild(ui::newPage({inner.width, inner.height}), inner.center(), -2);
    for (int i = 0; i < EscortModel::kBest; ++i) {
        prisoners_[i] = layout_.add(this, ui::newNode(kCage), "prisoner" + std::to_string(i + 1), {0.5f, 0.5f});
        prisoners_[i]->addChild(ui::new9Spr("#common/smallbj4.png", kCage), prisoners_[i]->getBox().center(), -1);
        // A grade without a row leaves its cage without a figure; stars, shade and name plate come
        // all the same, so the arrays stay filled.
        if (const auto* row = gameconfig::sendNpc[i + 1]) {
            Stage* stage =
                prisoners_[i]->addChild(make<Stage>(kCell), {kCage.width / 2, kUnderGrade - kCell.height / 2});
            stage->show(row->monsterID);
        }
        // Covers just the stage, 3 from the side and from 17 up to 207, and is added after it so
        // that it lies on the figure.
        shades_[i] =
            prisoners_[i]->addChild(make<ColorBox>(kCell, Color{14, 8, 12, 50}), Vec2{3, kUnderGrade - kCell.height});
        addGrade(*prisoners_[i], i + 1);
        // The plate belongs to the window, not to the cage, so its place is worked out from the
        // cage's centre: 116 - 22 = 94 below it, which is 22 above the lower edge.
        const Vec2 name = prisoners_[i]->getPosition() - Vec2{0, kCage.height / 2 - 22};
        addChild(ui::new9Spr("#hwn/bg.png", {kCage.width - 8, 34}), name, 1);
        addChild(ui::newLabelViaGoodsColor(EscortModel::getName(i + 1), 20, i + 1), name, 2);
    }
    mark_ = addChild(ui::new9Spr("#common/goodsBjSelected.png", {kCage.width + 10, kCage.height + 10}), 3);
    const TextStyle plain{.size = 20, .color = ui::color::def}, good{.size = 20, .color = ui::color::green};
    times_ = layout_.add(this, ui::newLabel("", good), "times", {0, 0.5f});
    exp_ = layout_.add(
        this,
        make<MultiLabel>(
            MultiLabel::Parts{{"当前押送可获得奖励："}, {.picture = "#common/icon_exp.png"}, {"", ui::color::green}},
            MultiLabel::Options{.color = ui::color::def, .gap = 4}),
        "exp", {0, 0.5f});
    const sendNpcExpRow& pay = EscortModel::getPay();
    layout_.add(this, ui::newLabel("SSS级囚犯额外奖励：", plain), "bestTitle", {0, 0.5f});
    layout_.add(this, ui::newGoodsItem(pay.reward, pay.num, 0.74f), "best", {0.5f, 0.5f});
    layout_.add(this, ui::newLabel(GameUtil::getItemName(pay.reward) + "*" + std::to_string(pay.num), good), "bestName",
                {0, 0.5f});
    layout_.add(this, ui::newLabel("押送囚犯次数每天凌晨0点重置，请及时完成", {.size = 18, .color = ui::color::plain}),
                "note", {0, 0.5f});
    const Size size{180, 60};
    refreshBtn_ = layout_.add(this, ui::newBlueButton("刷新囚犯", size), "refreshBtn", {0.5f, 0.5f});
    refreshBtn_->onClick([this] { askForAnother(); });
    layout_.add(this, ui::newBlueButton("一键完成", size), "finishBtn", {0.5f, 0.5f})->onClick([this] {
        // The callback may run when the window is gone, so it holds a Ref and looks at it first.
        // It also sends nothing while another request waits for its answer.
        finishAtOnce(EscortModel::getPay().goldFinish, "直接完成一次最高等级押送", "sendNpcOneKey",
                     [self = Ref<NpcEscortPrisonerView>(this)] {
                         if (self && self->ask_.may()) ProtoManager::send(m_send_npc_gold_finish_tos{.type = 1});
                     });
    });
    startBtn_ = layout_.add(this, ui::newRedButton("开始押送", size), "startBtn", {0.5f, 0.5f});
    startBtn_->onClick([this] { startEscort(); });
    const TextStyle small{.size = 18, .color = ui::color::green, .stroke = 1};
    price_ = layout_.add(this, ui::newLabel("", small), "price");
    if (!DataGlobal().month_vip) layout_.add(this, ui::newLabel("王者月卡免费一键完成", small), "monthCard");
    // Fills the texts from what the model holds already, before the server has answered; a grade
    // of 0 is allowed for.
    refresh();
}

void NpcEscortPrisonerView::onEnter() {
    BasePanel::onEnter();
    model().changed.connect(scope, [this] {
        ask_.answered();
        refreshSoon();
    });
    // Asks with kWhich, so that opening the window does not draw another prisoner.
    askAnew(scope, [] { ProtoManager::send(m_send_npc_random_tos{.type = kWhich}); });
}

void NpcEscortPrisonerView::refresh() {
    const int grade = model().level;
    for (int i = 0; i < EscortModel::kBest; ++i) shades_[i]->setVisible(i + 1 != grade);
    mark_->setVisible(grade > 0);
    // Grade 0 means that nobody is known yet: the mark is hidden, all five stay shaded, and index
    // -1 must not be read.
    if (grade > 0) mark_->setPosition(prisoners_[grade - 1]->getPosition());
    times_->setString("剩余任务次数：" + std::to_string(model().remain) + "次");
    exp_->setString("经验：" + std::to_string(EscortModel::getExp(grade)));
    price_->setString(model().freeNum > 0 ? "剩余免费刷新次数：" + std::to_string(model().freeNum) + "次"
                                          : "消耗" + std::to_string(EscortModel::getPay().needSilver) + "金币");
    // The old hand goes before the early return below, so that none is left when no times remain,
    // and before a new one is added, so that there are not two.
    if (tip_) tip_->removeSelf();
    if (!grade || model().remain <= 0) return;
    // whoever is strong may lead any of them, and draws the best one in a thousand: no hand asks him to pay for that
    const bool isEnough = myRole().attr.level >= kStrong && model().freeNum <= 0;
    // At level 80 with grade 4 the hand points to the refresh button while a draw is free, and
    // then to the start; at 79 it stays on the refresh button until the best one waits.
    if (grade == EscortModel::kBest || isEnough) guide(*startBtn_, "点击开始押送", true);
    else guide(*refreshBtn_, "点击刷新高级囚犯", false);
}
void NpcEscortPrisonerView::guide(UIButton& button, const char* say, bool toTheLeft) {
    tip_ = button.addChild(
        ui::newGuideTip({.dir = toTheLeft ? GuideTip::Dir::AboveLeft : GuideTip::Dir::AboveRight, .say = say}),
        button.getBox().center(), 5);
}

void NpcEscortPrisonerView::askForAnother() {
    // Nothing is sent for the best one, so no draw or coins are spent on replacing him.
    if (model().level == EscortModel::kBest) return NotifyOnScreen::add("已经刷新到最高等级囚犯");
    ask_.send(m_send_npc_random_tos{.type = kAnother});
}

void NpcEscortPrisonerView::startEscort() {
    if (!model().level) return;
    // The same bound as for the hand in refresh; the two must change together, or the hand would
    // point to a button that refuses.
    if (myRole().attr.level < kStrong && model().level < EscortModel::kBest)
        return NotifyOnScreen::add("为保证顺畅游戏，请将等级刷到最高");
    ask_.send(m_send_npc_start_tos{});
}
