/*
 * Tells the player that the engagement is made, with rings, a text from gameDesc and a button for
 * flowers. All of it is built once in the constructor and does not follow the marriage record.
 */
#include "gamecore/modules/marriage/MarriageProposeSuccView.h"

#include "gameconfig/gameDesc.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/modules/marriage/MarriageController.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/Layout.h"
#include "gamecore/ui/ui.h"

MarriageProposeSuccView::MarriageProposeSuccView()
    : BasePanel({.style = 2, .size = {500, 460}, .title = "订婚成功", .isQuestion = true}) {
    constexpr int kWords = 146;
    Layout layout("MarriageProposeSuccView");
    const Rect inner = getInner();
    addChild(ui::newPage({inner.width, inner.height}), inner.center(), -2);
    // Rays and rings share one place; the -1 puts the rays behind.
    layout.add(this, ui::newRays(), "rings", -1)->setScale(0.8f);
    layout.add(this, ui::newSpr("#marriage/rings.png"), "rings");
    // If the row is absent the text stays empty and the window still opens.
    const auto* words = gameconfig::gameDesc[kWords];
    layout.add(this,
               make<HtmlLabel>(std::string(words ? words->desc : ""), HtmlLabel::Options{.width = 430, .fontSize = 20}),
               "words");
    layout.add(this, ui::newRedButton("献 花", {180, 56}), "flowers")->onClick([this] {
        MarriageController::giveFlowers();
        onCloseClickedHandler();
    });
}
