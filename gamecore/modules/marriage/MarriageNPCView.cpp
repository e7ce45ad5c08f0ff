/*
 * Shows the envoy, his words and the buttons that fit the player's state. The constructor builds
 * what stays; refresh() rebuilds the love value and the buttons under now_, at entry and whenever
 * the record changes. A button works in one of two ways: leave() closes this window and goes on
 * elsewhere, while asks() puts a question and sends a request on consent. The latter keeps the
 * window open, so a changed record can replace the buttons.
 */
#include "gamecore/modules/marriage/MarriageNPCView.h"

#include "gameconfig/npcBaseVo.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/marriage/MarriageController.h"
#include "gamecore/modules/marriage/MarriageEvents.h"
#include "gamecore/modules/marriage/MarriageModel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"

static MarriageModel& model() { return MarriageModel::getInstance(); }

// Returns a click handler that owns a copy of the request, since it runs long after this call. The
// question is kept as a bare pointer, so it must be a string literal or live as long. The second
// button of the alert sends; the first has no action.
template <class Request>
static auto asks(const char* question, Request request) {
    return [=] {
        ui::createAlertView({.btns = {{}, {.action = [request] { ProtoManager::send(request); }}},
                             .text = question,
                             .silence = AlertView::Silence::Ignore});
    };
}

MarriageNPCView::MarriageNPCView() : BasePanel({.style = 2, .size = {760, 430}, .title = "婚 使"}) {
    constexpr int kEnvoy = 10000315;
    const Rect inner = getInner();
    addChild(ui::newPage({inner.width, inner.height}), inner.center(), -2);
    const auto* npc = gameconfig::npcBaseVo[kEnvoy];
    Stage* hall = layout_.add(this, make<Stage>(Size{250, 346}), "envoy");
    hall->furnish(Stage::kSpring);
    // Without a row for the envoy the window still opens, with no portrait and no words.
    if (npc) hall->showNear("icon/head/halfhead/" + std::string(npc->head) + ".png");
    layout_.add(this,
                make<HtmlLabel>(std::string(npc ? npc->content : ""), HtmlLabel::Options{.width = 446, .fontSize = 23, .lineGap = 9}),
                "words", Vec2{0, 1});
}

void MarriageNPCView::onEnter() {
    BasePanel::onEnter();
    // The listener is in place before the request goes out, and the refresh below does not wait
    // for the answer.
    model().registerModelChanged(scope, &MarriageModel::marriage_info, [this] { refresh(); });
    MarriageController::m_marriage_info_tos();
    refresh();
}

void MarriageNPCView::refresh() {
    // The old node goes with all its buttons, so those of an earlier state cannot remain beside
    // the new ones.
    if (now_) now_->removeSelf();
    now_ = addChild(ui::newNode(getContentSize()));
    const auto add = [this](Owned<UIButton> button, const char* place, auto act) {
        layout_.add(now_, std::move(button), place)->onClick(act);
    };
    // Wraps an action so that this window is told to close before the next step begins. The action
    // is copied, because the handler outlives this call.
    const auto leave = [](auto then) {
        return [then] {
            Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MARRIAGE_NPC_VIEW, kClose);
            then();
        };
    };
    // Engaged and married alike see the love value, the very thing both questions below say will
    // be lost.
    if (model().isBound())
        layout_.add(now_,
                    make<MultiLabel>(MultiLabel::Parts{
                        {"当前爱意值："}, {std::to_string(model().marriage_info.intimacy), ui::color::pink}}),
                    "love", Vec2{0, 0.5f});
    switch (model().getStatus()) {
        // No record yet, so no buttons: offering a proposal now might be wrong for someone already
        // bound.
        case MarriageModel::Unknown:
            break;
        case MarriageModel::Single:
            add(ui::newRedButton("求 婚", {180, 56}), "main",
                leave([] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MARRIAGE_PROPOSE_VIEW, kOpen); }));
            break;
        case MarriageModel::Engaged:
            // Breaking an engagement sends the same request as a divorce; only the question
            // differs.
            add(ui::newCommonButton("取消订婚", {136, 56}), "part",
                asks("取消订婚后双方爱意值会清除，确认取消订婚？", m_marriage_divorce_tos{}));
            add(ui::newBlueButton("献 花", {136, 56}), "flowers", leave(MarriageController::giveFlowers));
            add(ui::newRedButton("完 婚", {136, 56}), "wed",
                asks("确定与对方完婚？", m_marriage_wedding_req_tos{.op = 1}));
            break;
        case MarriageModel::Married:
            add(ui::newCommonButton("离 婚", {180, 56}), "main",
                asks("离婚后双方爱意值会清除，确认离婚吗？", m_marriage_divorce_tos{}));
    }
}
