#include "gamecore/modules/marriage/MarriageReceiveProposeView.h"

#include <algorithm>

#include "gamecore/figures/Doll.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/marriage/MarriageEvents.h"
#include "gamecore/modules/marriage/MarriageModel.h"
#include "gamecore/ui/Layout.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/ui.h"

static std::string orEmpty(const std::string& text) { return text.empty() ? "empty" : text; }

/// Bride and groom under the lanterns, near enough to see their faces; between them they hold a heart of roses.
static Owned<Node> newCouple() {
    constexpr Size kNight{474, 240};
    constexpr int kWeddingClothes = 5020008;
    constexpr float kRim = 2, kMiddle = kNight.width / 2 - kRim;
    constexpr Vec2 kRaisedHands[] = {{41, 192}, {30, 192}};
    auto night = ui::newScene("#marriage/wedding.png", kNight);
    Node* within =
        night->addChild(make<ClipNode>(Size{kNight.width - 2 * kRim, kNight.height - 2 * kRim}), {kRim, kRim}, 1);
    for (const int sex : {1, 2}) {
        const float way = sex == 1 ? -1 : 1;
        Node* side = within->addChild(ui::newNode({}), {kMiddle + 62 * way, -70});
        side->setScale(way, 1);  // he is mirrored: their scarves fall to both sides
        Node* who = side->addChild(make<Doll>(sex, p_skin{.clothes = kWeddingClothes}, 0.98f));
        who->addChild(ui::newSpr("#marriage/rose1.png"), kRaisedHands[sex - 1], 9)->setScale(0.33f);
    }
    within->addChild(ui::newSpr("#marriage/rose2.png"), {kMiddle, 56}, 1)->setScale(0.46f);
    return night;
}

MarriageReceiveProposeView::MarriageReceiveProposeView(const p_proposal& asked)
    : BasePanel({.style = 2, .size = {500, 530}, .title = "求 婚", .needCloseBtn = false, .isQuestion = true}),
      asked_(asked) {
    Layout layout("MarriageReceiveProposeView");
    const Rect inner = getInner();
    addChild(ui::newPage({inner.width, inner.height}), inner.center(), -2);
    layout.add(this, newCouple(), "couple", -1);
    layout.add(this,
               make<MultiLabel>(MultiLabel::Parts{{orEmpty(asked.role_name), ui::color::yellow, 24}, {" 向你求婚"}}),
               "who", Vec2{0.5f, 0.5f});
    auto* vow =
        layout.add(this, ui::newLabel("“" + orEmpty(asked.text) + "”", {.size = 20, .color = ui::color::def}), "vow");
    vow->setDimensions(400);
    vow->setAlign(Label::Align::Center);
    layout.add(this, ui::newCommonButton("拒绝T_T", {170, 56}), "no")->onClick([this] { answer(false); });
    layout.add(this, ui::newRedButton("接受^o^", {170, 56}), "yes")->onClick([this] { answer(true); });
}

void MarriageReceiveProposeView::onCloseClickedHandler() { answer(false); }

void MarriageReceiveProposeView::answer(bool yes) {
    MarriageModel& model = MarriageModel::getInstance();
    model.isAccepting = yes;
    // he may have asked once more meanwhile: that is what the server waits for
    const auto latest = std::ranges::find(model.proposals, asked_.role_id, &p_proposal::role_id);
    ProtoManager::send(m_marriage_deal_propose_tos{
        .op = yes ? 1 : 2,
        .role_id = asked_.role_id,
        .timestamp = latest == model.proposals.end() ? asked_.timestamp : latest->timestamp});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_RECEIVE_MARRIAGE_PROPOSE_VIEW, kClose);
}
