/*
 * Shows the guilds page by page, lets the player act on one of them, and holds the dialog that
 * founds a new one. The model keeps the guilds under their page number; the list asks the
 * controller for a page, and the change of family_list brings the redraw. The button in a row
 * applies for admission or declares war, depending on whether the player already has a guild.
 * deedOn words that button, mayAct judges it and act carries it out, so a new rule has to be
 * weighed in all three. Each redraw also moves the guide for a player who still has no guild.
 */
#include "gamecore/modules/family/FamilyListView.h"

#include "gameconfig/family.h"
#include "gamecore/common/MoneyLabel.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/common/tell/SystemGuideModule.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/modules/family/FamilyController.h"
#include "gamecore/modules/family/FamilyEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/Inputs.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/Text.h"

using Model = FamilyModel;
static Model& model() { return Model::getInstance(); }

// A level without a row gives 0. isFull then holds even for a guild of no members, since 0 >= 0,
// so nobody can apply to it from here.
static int limitOf(const Model::Listed& guild) {
    const auto* row = gameconfig::family[guild.level];
    return row ? row->member_limit : 0;
}
static bool isFull(const Model::Listed& guild) { return guild.cur_members >= limitOf(guild); }

// The order decides where several words would fit: a guild the player has applied to says so even
// when it has filled up since. family_id 0 means no guild, so it is tested before it is compared
// with the guild's id.
static std::string deedOn(const Model::Listed& guild) {
    const auto& me = myRole().base;
    if (me.family_id && guild.id == me.family_id) return "本行会";
    if (!me.family_id) return guild.isRequest ? "已申请" : isFull(guild) ? "已满员" : "申  请";
    return guild.id == me.anti_family_id ? "宣战中" : "宣  战";
}

// Judges only the state of the guild. The player's level and position are left to act, which
// answers a press with the reason instead.
static bool mayAct(const Model::Listed& guild) {
    const auto& me = myRole().base;
    return me.family_id ? guild.id != me.anti_family_id && guild.id != me.family_id
                        : !guild.isRequest && !isFull(guild);
}

FamilyListView::FamilyListView() : BasePanel({.title = "行会列表"}), layout_("FamilyListView") {
    closeEvent_ = [] {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FAMILY_VIEW, FamilyWindow{kClose, FamilyWindow::List});
    };
    using Table = RankTable<Model::Listed>;
    table_ = layout_.add(
        this,
        make<Table>(Table::Options{
            .size = {900, 430},
            .columns = {{.title = "行会名称", .text = [](auto& g) { return g.name; }, .sign = Table::Sign::Guild},
                        {.title = "会长", .width = 180, .text = [](auto& g) { return g.owner_role_name; }},
                        {.title = "等级", .width = 90, .text = [](auto& g) { return std::to_string(g.level); }},
                        {.title = "成员",
                         .width = 110,
                         .text =
                             [](auto& g) { return std::to_string(g.cur_members) + "/" + std::to_string(limitOf(g)); }},
                        {.title = "操作", .width = 130, .text = deedOn, .isButton = true, .may = mayAct}},
            .place =
                [this](auto& g) {
                    // Places run on across the pages: the third guild of page 2 gets (2 - 1) *
                    // PAGE + 2 + 1, that is PAGE + 3. The guild is sought by its id, so the row
                    // handed in need not be the very object in the model.
                    const auto& list = model().family_list[curPage_];
                    const auto at = std::ranges::find(list, g.id, &Model::Listed::id) - list.begin();
                    return PlaceRange((curPage_ - 1) * Model::PAGE + int(at) + 1);
                },
            .isOwn = [](auto& g) { return g.id == myRole().base.family_id; },
            .choose = [this](auto& g) { act(g); },
            .ownCaption = "",
            .rowHeight = 52,
            .empty = "暂时没有行会",
            .emptyPicture = "#nothing/people.png"}),
        "table");
    previous_ = layout_.add(this, ui::newBlueButtonSmall("上一页", {104, 44}), "previous");
    previous_->onClick([this] { turn(-1); });
    page_ = layout_.add(this, ui::newLabel("", {.size = 20, .color = ui::color::def}), "page");
    next_ = layout_.add(this, ui::newBlueButtonSmall("下一页", {104, 44}), "next");
    next_->setCoolingTime(0.3f);
    next_->onClick([this] { turn(1); });
    hint_ =
        layout_.add(this, ui::newLabel("点击申请加入行会", {.size = 20, .color = ui::color::gold}), "hint", {1, 0.5f});
    create_ = layout_.add(this, ui::newRedButton("创建行会"), "create");
    // Only the level is tested before the dialog opens. A player who already has a guild is turned
    // away later, in FamilyCreateView::confirm.
    create_->onClick([] {
        if (myRole().attr.level < Model::LIMIT_LEVEL) return NotifyOnScreen::add("等级到45级才可以创建行会！");
        PanelManager::pushAnew(make<FamilyCreateView>());
    });
}

// Listens before it asks, so that no answer can come unheard. Page 1 is asked for on entry even if
// the model still holds it, and the refresh at the end shows what is held until the answer comes.
void FamilyListView::onEnter() {
    BasePanel::onEnter();
    model().registerModelChanged(scope, &Model::family_list, [this] { refreshSoon(); });
    // a lost line swallows answers
    Dispatcher::addEventListener(scope, EventType::GAME_ENTER, [this] { FamilyController::requestList(curPage_); });
    FamilyController::requestList(1);
    refresh();
}

// The sum is held between 1 and total_page: back from page 1 gives 0 and becomes 1, and on from
// the last page stays there. total_page must be at least 1, as std::clamp needs its lower bound
// not to exceed the upper.
void FamilyListView::turn(int by) {
    curPage_ = std::clamp(curPage_ + by, 1, model().total_page);
    // A page that has been filled is shown from the model without asking again; an empty one is
    // asked for each time it is turned to.
    if (model().family_list[curPage_].empty()) FamilyController::requestList(curPage_);
    refresh();
}

// Draws everything from curPage_ and the model, so it may run at any time after the constructor. A
// page still on its way shows as an empty table until the change of family_list calls for a new
// drawing.
void FamilyListView::refresh() {
    table_->setRows(model().family_list[curPage_]);
    page_->setString("( " + std::to_string(curPage_) + " / " + std::to_string(model().total_page) + " )");
    previous_->enable(curPage_ > 1);
    next_->enable(curPage_ < model().total_page);
    // a member has what it is for
    create_->changeBtnImg(ui::facesOf(myRole().base.family_id ? "commonBtn" : "redBtn"));
    // The hint needs somebody who can really apply: no guild, the level reached, and on this very
    // page a guild that is neither full nor already asked.
    hint_->setVisible(!myRole().base.family_id && myRole().attr.level >= Model::LIMIT_LEVEL &&
                      std::ranges::any_of(model().family_list[curPage_], mayAct));
    // Comes after setRows, because guide asks the table where a row stands.
    guide();
}

/// Who may have a guild and has none is shown the next step, once.
void FamilyListView::guide() {
    // Leads on step by step: with three pages and room only on the second, page 1 points to the
    // next button and page 2 to the guild's row. If the last page has no room either, the button
    // for founding is pointed at. isGuided_ stays false until a row is found, so each refresh
    // judges anew.
    const auto& list = model().family_list[curPage_];
    if (isGuided_ || list.empty() || myRole().base.family_id || myRole().attr.level < Model::LIMIT_LEVEL) return;
    // Refresh comes here again and again, and the target may have changed with the page. The marks
    // of earlier rounds go first, or two buttons could be pointed at together.
    for (Node* former : {static_cast<Node*>(next_), static_cast<Node*>(create_), static_cast<Node*>(table_)})
        SystemGuideModule::removeGuideOnViewChild(former);
    const auto open = std::ranges::find_if(list, [](auto& g) { return !isFull(g) && !g.isRequest; });
    if (open == list.end()) {
        const bool isLast = curPage_ >= model().total_page;
        SystemGuideModule::addGuideOnViewChild(isLast ? create_ : next_,
                                               {.text = isLast ? "点击创建行会" : "点击跳入下一页"});
    } else if (const auto row = table_->middleOf(int(open - list.begin()))) {
        // Set only when the table could tell where the row stands. Without that the flag stays
        // false and the next refresh tries again.
        isGuided_ = true;
        // the words stand below the list: beside the button they would lie on what tells the guilds apart
        SystemGuideModule::addGuideOnViewChild(
            table_, {.text = "", .point = Vec2{table_->getContentSize().width - 77, *row}, .around = Size{122, 45}});
    }
}

// A member declares war, anybody else applies. Each refusal returns with its own message, except
// for the player's own guild, where nothing happens.
void FamilyListView::act(const Model::Listed& guild) {
    const auto& me = myRole().base;
    if (me.family_id) {
        if (!model().mayDecide()) return NotifyOnScreen::add("只有会长、副会长才能进行宣战");
        if (guild.id == me.family_id) return;
        if (guild.id == me.anti_family_id) return NotifyOnScreen::add("已经向该行会宣战");
        // Only the second button carries an act. The id is copied into it, as the row may have
        // been replaced by the time the question is answered.
        ui::createAlertView({.btns = {{}, {.action = [id = guild.id] { FamilyController::declareWar(id); }}},
                             .text = "您确定要向【" + HtmlUtil::plain(guild.name) + "】宣战吗？",
                             .silence = AlertView::Silence::Ignore});
        return;
    }
    if (myRole().attr.level < Model::LIMIT_LEVEL) return NotifyOnScreen::add("等级不到45级，不能申请加入行会！");
    if (guild.isRequest) return NotifyOnScreen::add("您已申请过该行会，请耐心等待");
    Dispatcher::dispatchEvent(EventType::REQUEST_FAMILY_APPLY, guild.id);
}

FamilyCreateView::FamilyCreateView()
    : BasePanel({.style = 3, .size = {620, 340}, .title = "创建行会", .isQuestion = true}) {
    Layout layout("FamilyCreateView");
    layout.add(this, ui::newPage({600, 200}), "back", -1);
    layout.add(this, ui::newInLight("#family/crest.png"), "picture");
    layout.add(this, ui::newLabel("需要500元宝(优先绑定元宝)", {.size = 20, .color = ui::color::plain}), "price");
    layout.add(this, ui::newLabel("行会名字：", {.size = 22, .color = ui::color::def}), "caption", {1, 0.5f});
    name_ = layout.add(this, ui::newEditBox({.size = {270, 46}, .placeholder = "请输入行会名字"}), "name", {0, 0.5f});
    // Ticked from the start, so friends and team are invited unless the player takes the tick
    // away.
    invites_ = layout.add(
        this, make<CheckBoxButton>(CheckBoxButton::Options{.caption = "邀请好友/队友加入行会", .ticked = true}),
        "invite");
    layout.add(this, ui::newCommonButton("取 消"), "cancel")->onClick([this] { onCloseClickedHandler(); });
    layout.add(this, ui::newRedButton("确 定"), "confirm")->onClick([this] { confirm(); });
}

// Each failed test leaves the dialog open for another try; only a name that passes them all is
// sent.
void FamilyCreateView::confirm() {
    // Blanks at the ends do not count, so a name made of blanks alone becomes empty and fails the
    // length test below.
    const std::string name(trimmed(name_->getString()));
    if (myRole().base.family_id) return NotifyOnScreen::add("已有行会");
    if (name.find_first_of("<>\"") != name.npos) {
        name_->setString("");
        return NotifyOnScreen::add(HtmlUtil::plain("行会名称不能包含特殊字符'<'或'>'或'\"'"));
    }
    if (name.size() < 2) return NotifyOnScreen::add("行会名称至少为2个字符");
    // The word found is given back for the message; an empty one means that the name holds none.
    if (const std::string_view word = Model::findReservedWord(name); !word.empty())
        return NotifyOnScreen::add("新名称不能包含如下文字：[" + std::string(word) + "]");
    // The dialog closes as soon as the request is sent, without waiting for the answer.
    FamilyController::create(name, invites_->isSeleted());
    onCloseClickedHandler();
}
