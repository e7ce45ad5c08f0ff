/*
 * Lets the player choose a friend, write a vow and propose in one of two ways, each with its own
 * price. The constructor builds the window with both ways grey; onEnter() adds the friend button
 * and asks for a fresh friend list. Picking a friend in showFriends() fills chosen_, wakes both
 * buttons and hides the hint. propose() then checks friend, vow and gold in turn and asks once
 * more; only consent sends the request and closes the window.
 */
#include "gamecore/modules/marriage/MarriageProposeView.h"

#include "gameconfig/marriage.h"
#include "gamecore/common/AskOnceOf.h"
#include "gamecore/common/CostLine.h"
#include "gamecore/common/DropDownMenu.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/marriage/MarriageEvents.h"
#include "gamecore/modules/marriage/MarriageModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/social/FriendController.h"
#include "gamecore/modules/social/FriendModel.h"
#include "gamecore/ui/Inputs.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/Text.h"

// Serves both as the limit of the edit box and as the start of the countdown, so the two agree.
static constexpr int kLongest = 33;  // characters
static const marriageRow& rules() { return MarriageModel::rules(); }

MarriageProposeView::MarriageProposeView()
    : BasePanel({.style = 2, .size = {560, 560}, .title = "求 婚", .isQuestion = true}) {
    const Rect inner = getInner();
    addChild(ui::newPage({inner.width, inner.height}), inner.center(), -2);
    addLovers();
    const TextStyle names{.size = 20, .color = ui::color::def};
    layout_.add(this, ui::newLabel("求婚誓言", names), "vowName", Vec2{0, 0.5f});
    layout_.add(this, ui::newLabel("心上人", names), "friendName", Vec2{0, 0.5f});
    vow_ = layout_.add(this,
                       ui::newEditBox({.size = {512, 70},
                                       .text = "我对你爱慕已久，你愿意陪我走向婚姻的殿堂吗？",
                                       .placeholder = "请输入求婚誓言",
                                       .maxLength = kLongest,
                                       .fontSize = 20,
                                       .multiLine = true}),
                       "vow");
    vow_->setName("vow");
    // Whatever the event is, the count is taken anew from the whole text.
    vow_->onEvent = [this](EditBox::Event) { showLeft(); };
    left_ = layout_.add(this, ui::newLabel("", {.size = 18}), "left", Vec2{1, 0.5f});
    layout_.add(this, ui::newLabel("还可输入", {.size = 18, .color = ui::color::plain}), "leftName", Vec2{1, 0.5f});
    // Called once by hand, because the box already holds a vow before any event comes.
    showLeft();
    layout_.add(this,
                ui::newLabel("只显示转生等级大于或等于" + std::to_string(rules().level) + "转的单身好友", {.size = 18}),
                "hint", Vec2{0, 0.5f});
    // Both ways must be in ways_ before a friend is picked, since the pick wakes just those it
    // finds there.
    addWay(Publicly, "public");
    addWay(Quietly, "quiet");
    first_ = layout_.add(this, ui::newLabel("请先选择好友", {.size = 18, .color = ui::color::yellow, .stroke = 1}),
                         "first");  // of both ways
}

/// Under the full moon, and two magpies, who bring luck to both.
void MarriageProposeView::addLovers() {
    constexpr Size kSky{534, 154};
    const Rect inner = getInner();
    // The height is measured down from the top of the inner area: a gap of 8, then half the sky,
    // 77, to its middle.
    Node* sky =
        addChild(ui::newScene("#marriage/sky.png", kSky), {inner.center().x, inner.top() - 8 - kSky.height / 2}, -1);
    constexpr float kRim = 2, kBeside = 32;  // her staff is beyond the frame
    // Clips to 530 by 150, a rim of 2 inside the sky, so that the portraits do not cover its
    // frame.
    Node* within = sky->addChild(make<ClipNode>(Size{kSky.width - 2 * kRim, kSky.height - 2 * kRim}), {kRim, kRim}, 1);
    for (const bool isShe : {false, true}) {  // head and shoulders
        // He hangs by his upper left corner at x -32, she by her upper right at 562, so 32 on the
        // outer side of each is cut away.
        Sprite* lover = within->addChild(ui::newSpr(isShe ? "icon/head/halfhead/2.png" : "icon/head/halfhead/1.png"),
                                         {isShe ? kSky.width - 2 * kRim + kBeside : -kBeside, kSky.height - 2 * kRim});
        lover->setAnchorPoint({isShe ? 1.f : 0.f, 1});
        lover->setFlipped(isShe);
        lover->setScale(0.42f);
        // Turns one offset into two mirrored ones: around the middle at 267, 77 the birds come to
        // 233, 57 and 301, 97.
        const float way = isShe ? 1 : -1;
        Sprite* bird = sky->addChild(ui::newSpr(isShe ? "#queqiaohui/magpie3.png" : "#queqiaohui/magpie1.png"),
                                     Vec2{kSky.width / 2, kSky.height / 2} + Vec2{34, 20} * way, 1);
        bird->setFlipped(isShe);
        bird->setRotation(-16);
        bird->setScale(0.72f);
    }
}

void MarriageProposeView::onEnter() {
    BasePanel::onEnter();
    friend_ = layout_.add(this, ui::newBlueButton("点此选择好友", {260, 50}), "friend");
    friend_->onClick([this] { showFriends(); });
    // Nothing here waits for the answer: showFriends() reads the list when the button is pressed.
    FriendController::refresh();  // who is there now?
}

void MarriageProposeView::showLeft() {
    // With 22 characters written it reads 11/33 in green; at 0 it turns red.
    const int left = kLongest - countCharacters(vow_->getString());
    left_->setString(std::to_string(left) + "/" + std::to_string(kLongest));
    left_->setColor(left > 0 ? ui::color::green : ui::color::red);
}

void MarriageProposeView::showFriends() {
    std::vector<p_friend> all;
    // Online, single and of the required grade, all three; a grade equal to the rule is enough, as
    // the hint in the window says.
    for (const p_friend& f : FriendModel::getInstance().friend_list)
        if (f.is_online && f.is_single && f.grade >= rules().level) all.push_back(f);
    // Nobody fits, so no empty menu is opened.
    if (all.empty()) return NotifyOnScreen::add("暂时没有达到条件的好友");
    std::vector<std::string> names;
    for (const p_friend& f : all) names.push_back(f.rolename);
    // The listener holds its own copy of the filtered friends. A friend list that changes while
    // the menu is open cannot shift the names against the roles behind them.
    layout_.add(this,
                make<DropDownMenu>(DropDownMenu::Options{.names = names,
                                                         .listener =
                                                             [this, all](int picked) {
                                                                 // The menu counts from 1: the first name gives 1 and
                                                                 // so all[0].
                                                                 const p_friend& f = all[size_t(picked) - 1];
                                                                 chosen_ = f.roleid;
                                                                 friend_->setString(f.rolename);
                                                                 // Picking another friend later runs this again
                                                                 // without harm; nothing turns the buttons grey
                                                                 // again.
                                                                 for (auto* way : ways_) way->setGrey(false);
                                                                 first_->setVisible(false);
                                                             }}),
                "friends", {0, 0.5f}, 30);
}

// The place name is the stem for the parts: "public" also gives "publicBack" and "publicCost", so
// the layout must know all three.
void MarriageProposeView::addWay(Way way, const char* place) {
    const bool isPublic = way == Publicly;
    const int cost = isPublic ? rules().high_pay : rules().lower_pay;
    const std::string name = place;
    layout_.add(this, ui::new9Spr("#common/smallBj.png", {252, 122}), name + "Back", -1);
    layout_.add(this, make<CostLine>(Money::Gold, cost), name + "Cost", Vec2{0.5f, 0.5f});
    const char* text = isPublic ? "公众天下" : "低调表白";
    UIButton* button =
        layout_.add(this, isPublic ? ui::newRedButton(text, {180, 56}) : ui::newBlueButton(text, {180, 56}), name);
    // Grey until a friend is chosen. propose() tests chosen_ all the same, so it does not depend
    // on whether a grey button takes clicks.
    button->setGrey(true);
    button->onClick([this, way] { propose(way); });
    ways_.push_back(button);
}

// The first check that fails gives its notice and ends the attempt, so the player hears of one
// thing at a time.
void MarriageProposeView::propose(Way way) {
    const bool isPublic = way == Publicly;
    // Chosen by the same rule as in addWay(), so the price asked is the price shown on the
    // button's card.
    const int cost = isPublic ? rules().high_pay : rules().lower_pay;
    if (!chosen_) return NotifyOnScreen::add("请先选择好友");
    // A vow of nothing but blanks counts as empty. The trimming is for this test only; the text is
    // sent as typed.
    if (trimmed(vow_->getString()).empty()) return NotifyOnScreen::add("你的求婚不是真心的，请先输入求婚誓言");
    // Gold equal to the price is enough.
    if (myRole().attr.gold < cost) return NotifyOnScreen::add("亲，你的元宝不足何以求婚");
    // Way, friend and vow are copied now, so what the player consents to is what goes out, even if
    // the window behind the question changes or closes. The value of the way itself travels as op,
    // so the numbers of that enum are part of the protocol.
    const auto send = [way, to = chosen_, vow = vow_->getString()] {
        askOnceOf<MarriageProposeView>().send(m_marriage_propose_tos{.op = way, .role_id = to, .text = vow});
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MARRIAGE_PROPOSE_VIEW, kClose);
    };
    // The first button has no action; the second runs send. The sentence about reward mails is put
    // in front for the public way only.
    ui::createAlertView({.btns = {{}, {.action = send}},
                         .text = std::string(isPublic ? "其他玩家和自己都会收到一封奖励邮件，" : "") + "确认消耗" +
                                 std::to_string(cost) + "元宝" + (isPublic ? "公众天下" : "低调表白") + "？",
                         .silence = AlertView::Silence::Ignore});
}
