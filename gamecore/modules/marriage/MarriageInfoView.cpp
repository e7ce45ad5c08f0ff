/*
 * Shows the player beside the partner, with what can be done in their present state. The
 * constructor lays out the parts that stay; refresh() sets the partner's picture, name and bond,
 * and rebuilds under now_ whatever belongs to one state only. onEnter() asks for the record and
 * draws what is known already, and a later change of the record draws it once more. The buttons
 * change nothing here: they open or close windows, or hand over to MarriageController.
 */
#include "gamecore/modules/marriage/MarriageInfoView.h"

#include "gameconfig/marriage.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/marriage/MarriageController.h"
#include "gamecore/modules/marriage/MarriageEvents.h"
#include "gamecore/modules/marriage/MarriageModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"

static MarriageModel& model() { return MarriageModel::getInstance(); }
// The number is held between 1 and 3, so 0 still gives head1 and 7 gives head3.
static std::string headOf(int category) {
    return "#marriage/head" + std::to_string(std::clamp(category, 1, 3)) + ".png";
}

MarriageInfoView::MarriageInfoView() : BaseLayer({.swallow = false}) {
    setContentSize(kSize);
    layout_.add(this, ui::newPage(kSize), "page", -2);
    constexpr Size kAbove{306, 214};
    layout_.add(this, make<Stage>(kAbove, Stage::Hall::Empty), "place", -1)->showLand(MarriageModel::rules().map);
    layout_.add(this, ui::newLayer(kAbove, {40, 6, 6, 120}), "veil", -1);
    const std::string own = headOf(myRole().attr.category);
    layout_.add(this, ui::newSpr(own), "me")->setFlipped(true);
    // The player's own picture only fills the place; refresh() puts the right one in when the view
    // is entered.
    lover_ = layout_.add(this, ui::newSpr(own), "lover");
    // Shares the partner's place, so the question mark lies on the dark shape while there is
    // nobody.
    asks_ = layout_.add(this, ui::newLabel("?", {.size = 46, .color = ui::color::gold, .stroke = 2}), "lover");
    bond_ = layout_.add(this, ui::newSpr("#marriage/bond0.png"), "bond");
    layout_.add(this, ui::newLayer({kAbove.width - 6, 36}, {16, 6, 4, 215}), "names", -1);
    const TextStyle names{.size = 18, .color = ui::color::def};
    layout_.add(this, ui::newLabel(myRole().base.role_name, names), "myName");
    name_ = layout_.add(this, ui::newLabel("", names), "loverName");
}

void MarriageInfoView::onEnter() {
    BaseLayer::onEnter();
    // Listening starts before the request goes out, so the answer finds its listener.
    model().registerModelChanged(scope, &MarriageModel::marriage_info, [this] { refresh(); });
    MarriageController::m_marriage_info_tos();
    refresh();
}

void MarriageInfoView::refresh() {
    // Unknown is -1 and is raised to 0 here, which gives bond0.png and the dark shape just as for
    // Single. That shape is head1 if the player's category is 2, otherwise head2.
    const int status = std::max(0, int(model().getStatus()));
    // nobody yet: somebody's shape in the dark
    ui::changeSpr(lover_, headOf(status ? model().marriage_info.category : myRole().attr.category == 2 ? 1 : 2));
    lover_->setColor(status ? Color{255, 255, 255, 255} : Color{78, 58, 52, 255});
    asks_->setVisible(!status);
    ui::changeSpr(bond_, "#marriage/bond" + std::to_string(status) + ".png");
    name_->setString(status ? model().getLoverName() : "暂无");
    // Removing the one node takes away all that the last state had put there, so nothing of it
    // mixes with the new. On the first call there is none yet.
    if (now_) now_->removeSelf();
    now_ = addChild(ui::newNode(kSize));
    // This asks for the true status, not the raised one: while it is Unknown neither part is
    // shown, and nobody is urged to propose before the server has spoken.
    if (model().isBound()) showBound();
    else if (model().getStatus() == MarriageModel::Single) showSingle();
}

void MarriageInfoView::showSingle() {
    layout_.add(now_, ui::newLabel("赶紧向你心仪的对象求婚吧！", {.size = 20, .color = ui::color::def}), "call");
    auto* words = layout_.add(now_, ui::newLabel("‘公众天下’求婚方式\n更有惊喜礼包赠送！", {.size = 18}), "present");
    words->setAlign(Label::Align::Center);
    layout_.add(
        now_, make<RewardRow>(MarriageModel::rules().myself_reward, RewardRow::Options{.width = 100, .centered = true}),
        "gift");
    layout_.add(now_, ui::newRedButton("求 婚", {180, 56}), "propose")->onClick([] {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MARRIAGE_PROPOSE_VIEW, kOpen);
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MARRIAGE_VIEW, kClose);
    });
}

void MarriageInfoView::showBound() {
    const auto& m = model().marriage_info;
    const bool isMarried = model().getStatus() == MarriageModel::Married;
    int line = 0;
    // Numbers the places as it goes, line1 to line3. Engaged and married both come to three lines,
    // since the wedding date and the love value take turns in the last.
    const auto tell = [&](const char* what, const std::string& value, Color color) {
        layout_.add(now_, make<MultiLabel>(MultiLabel::Parts{{what}, {value, color}}), "line" + std::to_string(++line),
                    Vec2{0, 0.5f});
    };
    tell("对方状态：", m.is_online ? "在线" : "离线", m.is_online ? ui::color::green : ui::color::grey);
    tell("订婚时间：", GameUtil::getFormatDate(m.propose_stamp), ui::color::def);
    if (isMarried) tell("完婚时间：", GameUtil::getFormatDate(m.marriage_stamp), ui::color::def);
    else tell("爱意值：", std::to_string(m.intimacy), ui::color::pink);

    // Once married, flowers are the chief thing and take the large button at "main". While engaged
    // that place belongs to the wedding, so flowers get a smaller button of their own.
    layout_
        .add(now_, isMarried ? ui::newRedButton("献 花", {180, 56}) : ui::newBlueButton("献 花", {140, 50}),
             isMarried ? "main" : "flowers")
        ->onClick([] {
            // The handler captures nothing, so it needs nothing of this view once the window is
            // closed.
            Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MARRIAGE_VIEW, kClose);
            MarriageController::giveFlowers();
        });
    if (isMarried) {
        // Nothing is dissolved here; the request itself is sent from the envoy's window. Here he
        // is sent to the envoy in the city, whereas the engaged go to the nearest.
        layout_.add(now_, ui::newCommonButton("离 婚", {140, 50}), "divorce")->onClick([] {
            MarriageController::goToEnvoy(false);
        });
        return;
    }
    // Wedding and parting both merely lead to the envoy, where the choice is made again and
    // confirmed.
    layout_.add(now_, ui::newRedButton("完 婚", {180, 56}), "main")->onClick([] { MarriageController::goToEnvoy(); });
    layout_.add(now_, ui::newCommonButton("取消订婚", {140, 50}), "part")->onClick([] {
        MarriageController::goToEnvoy();
    });
}
