/*
 * Shows how a hero measures up to a stage before he enters it. The stage's conditions come from
 * the table or from the caller; the view lists them, asks the server which are met, and pairs the
 * answers with the lines by position. receive() stores the answer and redraws the list, whose
 * cells show the state and a button to what helps. A stage without conditions shows its boss, the
 * recommended attack and the rewards instead. The start button works whatever the answer was.
 */
#include "gamecore/modules/hallOfFame/HallOfFameTestView.h"

#include "gameconfig/hallOfFameTestVO.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/rules/Links.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/hallOfFame/HallOfFameModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr Size kRow{602, 60};

/// What helps with a condition, by its type.
struct Help {
    const char* name;
    const char* link;  // of common/LinkRows.cpp, or a window's event
    Links::Values values = {};
};
// Types count from 1, so type 8 reads entry 7, "提升坐骑", which opens the role window on page 1. A
// type outside the table falls back to the first entry, so there is always a name and a link.
const Help& helpOf(int type) {
    enum { Mount = 1, Wing, Seal, Ring, Fire = 6 };  // pages of the role window
    static const Help kHelp[] = {{"获取武器", "TH_PANEL"},
                                 {"获取衣服", "TH_PANEL"},
                                 {"获取装备", "TH_PANEL"},
                                 {"获取装备", "TH_PANEL"},
                                 {"获取神石", "OPEN_CLOSE_GOODS_EXCHANGE_STONE_VIEW"},
                                 {"提升技能", "SKILL"},
                                 {"提升奥义", "SKILL"},
                                 {"提升坐骑", "OPEN_ROLE_PANEL", {Mount}},
                                 {"提升翅膀", "OPEN_ROLE_PANEL", {Wing}},
                                 {"提升印绶", "OPEN_ROLE_PANEL", {Seal}},
                                 {"提升境界", "JINGJIE"},
                                 {"激活异火", "OPEN_ROLE_PANEL", {Fire}},
                                 {"强化装备", "FORGE"},
                                 {"提升注灵", "OPEN_ROLE_PANEL", {Ring}},
                                 {"提升附魔", "OPEN_ROLE_PANEL", {Mount}},
                                 {"提升附魔", "OPEN_ROLE_PANEL", {Wing}},
                                 {"提升附魔", "OPEN_ROLE_PANEL", {Seal}}};
    return kHelp[type < 1 || type > int(std::size(kHelp)) ? 0 : type - 1];
}

/// The condition, whether it is met, and the way to it.
class ConditionCell : public Node {
public:
    ConditionCell() : Node(kRow) {
        tick_ = addChild(ui::newSpr(kOpen), {30, kRow.height / 2});
        text_ = addChild(ui::newLabel("", {.size = 20, .color = ui::color::def}), {56, kRow.height / 2});
        state_ = addChild(ui::newLabel("", {.size = 18}), {380, kRow.height / 2});
        for (Label* label : {text_, state_}) label->setAnchorPoint({0, 0.5f});
        help_ = addChild(ui::newBlueButtonSmall("", {120, 46}), {530, kRow.height / 2});
        help_->setAnchorPoint({0.5f, 0.5f});
        help_->onClick([this] {
            const Help& help = helpOf(type_);
            // The link is tried as a window's event first and looked up among the links if that
            // fails; the values are passed on only there. With type 0 the button does nothing,
            // although helpOf() gives it a name.
            if (type_ && !Dispatcher::openByName(help.link)) Links::open(help.link, help.values);
        });
    }
    // Called again for a cell whenever the list is redrawn, so everything that depends on the row
    // is set anew in both directions. The type is copied, because the answer it points to is
    // replaced by the next message.
    void show(const std::string& condition, const p_fame_condition* answer) {
        const bool isMet = answer && answer->status;
        type_ = answer ? answer->type : 0;
        ui::changeSpr(tick_, isMet ? kMet : kOpen);
        text_->setString(condition);
        state_->setString(isMet ? "(完成)" : "(未完成)");
        state_->setColor(isMet ? ui::color::green : ui::color::red);
        help_->setString(helpOf(type_).name);
        help_->getLabel()->setFontSize(20);
        help_->changeBtnImg(ui::facesOf(isMet ? "commonBtn" : "blueSmallBtn"));  // where to go stands out
    }

private:
    static constexpr const char *kOpen = "#common/checkBtn2.png", *kMet = "#common/checkBtn1.png";
    Sprite* tick_;
    Label *text_, *state_;
    UIButton* help_;
    int type_ = 0;  // 0: the server hasn't told
};

// A stage without a row counts as one with an empty text, which gives no conditions.
std::vector<std::string> conditionsOf(int stage) {
    const auto* row = gameconfig::hallOfFameTestVO[stage];
    return HallOfFameModel::conditionsOf(row ? row->tests : "", myRole().attr.category);
}

}  // namespace

// The usual way in: the conditions are looked up for the hero's class. The other constructor lets
// a caller supply them.
HallOfFameTestView::HallOfFameTestView(const StageTest& what) : HallOfFameTestView(what, conditionsOf(what.index)) {}

HallOfFameTestView::HallOfFameTestView(const StageTest& what, std::vector<std::string> conditions)
    : BasePanel({.style = 2, .size = {650, 540}, .title = "实力检测"}),
      stage_(what.index),
      conditions_(std::move(conditions)) {
    Layout layout("HallOfFameTestView");
    const Rect inner = getInner();
    Node* page = addChild(ui::newNode({inner.width, inner.height}), {inner.x, inner.y});
    const auto* stage = gameconfig::hallOfFameVO[stage_];
    layout.add(page, ui::newCaption(stage ? std::string(stage->name) : "", 26), "name", {0, 0.5f});
    layout.add(page, ui::newPage({kRow.width + 16, 350}), "back", -1);
    if (what.failure) layout.add(page, ui::newSpr("#hallOfFameTest/tzsb.png"), "failure", 2);
    // Without conditions no list is made, which is why receive() checks list_. For an unknown
    // stage the middle of the page stays empty.
    if (conditions_.empty()) {
        if (stage) addOpponent(*page, *stage);
    } else {
        list_ = layout.add(page,
                           ui::newSimpleTableview(
                               {.count = int(conditions_.size()),
                                .viewSize = {kRow.width, 342},
                                .cellSize = kRow,
                                .gap = 9,
                                .selected = 0,
                                .off = "#common/celBg1_1.png",
                                .scrollBar = true},
                               [] { return make<ConditionCell>(); },
                               [this](ConditionCell& cell, int i) {
                                   // The table counts its rows from 1, the vectors from 0. Until
                                   // the answer arrives, or where it is shorter than the list, the
                                   // cell gets null and shows the condition as not met.
                                   const size_t at = size_t(i) - 1;
                                   cell.show(conditions_[at], at < answer_.size() ? &answer_[at] : nullptr);
                               }),
                           "list");
    }
    tip_ = layout.add(page, ui::newLabel("", {.size = 18, .color = ui::color::green}), "tip", {0, 0.5f});
    layout.add(page, ui::newRedButton("开始挑战"), "startBtn")->onClick([this] {
        // Closing may destroy this view and stage_ with it, so the number is copied first and
        // nothing of the view is touched afterwards.
        const int asked = stage_;
        onCloseClickedHandler();
        ProtoManager::send(m_halloffame_fb_enter_tos{.mission_id = asked});
    });
}

/// Nothing is asked for: who waits there, how strong one should be, and what it brings.
void HallOfFameTestView::addOpponent(Node& page, const hallOfFameVORow& stage) {
    Layout layout("HallOfFameTestView");
    layout.add(&page, make<Stage>(Size{400, 342}), "boss")->show(HallOfFameModel::bossOf(stage));
    layout.add(&page, ui::newCaption("推荐攻击", 22), "forceName");
    layout.add(&page,
               ui::newLabel(std::to_string(stage.force[myRole().attr.category]),
                            {.size = 26, .color = ui::color::green, .stroke = 1}),
               "force");
    layout.add(&page, ui::newCaption("关卡奖励", 22), "rewardsName");
    layout.add(&page,
               make<RewardRow>(HallOfFameModel::rewardsOf(stage), RewardRow::Options{.width = 190, .centered = true}),
               "rewards");
}

void HallOfFameTestView::onEnter() {
    BasePanel::onEnter();
    // The listener is in place before the question goes out.
    Dispatcher::addEventListener(scope, EventType::RECV_M_HALLOFAME_FB_CHECK_TOC,
                                 [this](const m_halloffame_fb_check_toc& m) { receive(m.condition); });
    // Asks on entering and again after the game is entered anew, since an answer may have been
    // lost with the connection.
    askAnew(scope, [this] { ProtoManager::send(m_halloffame_fb_check_tos{.mission_id = stage_}); });
}

void HallOfFameTestView::receive(const std::vector<p_fame_condition>& answer) {
    answer_ = answer;
    // True for an empty answer as well, so a stage that asks for nothing gets the encouraging tip.
    const bool isReady = std::all_of(answer.begin(), answer.end(), [](auto& one) { return one.status; });
    tip_->setString(isReady ? "提示:恭喜您达成了全部条件，拥有了挑战关卡的实力。"
                            : "提示:你有未达成的推荐实力,可能会导致挑战失败");
    // The cells read answer_ while they are redrawn, so it has to be replaced before this.
    if (list_) list_->flushView();
}
