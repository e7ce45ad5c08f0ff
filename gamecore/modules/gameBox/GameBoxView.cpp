/*
 * Builds the window that offers the app: a framed picture, three lines of reasons and one button.
 * Nodes are placed by their names through the Layout, and nothing is kept afterwards. The button
 * calls installGameBox(), while the window is closed by the controller's event once the phone
 * reports success.
 */
#include "gamecore/modules/gameBox/GameBoxView.h"

#include "gamecore/common/tell/Outcome.h"
#include "gamecore/modules/gameBox/GameBoxController.h"
#include "gamecore/modules/gameBox/GameBoxEvents.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/ui/ui.h"

GameBoxView::GameBoxView() : BasePanel({.title = "#gameBox/title.png"}) {
    Layout layout("GameBoxView");
    const Rect inner = getInner();
    addChild(ui::newPage(Size{inner.width, inner.height}), inner.center(), -2)->setName("bg");
    layout.add(this, ui::newSpr("#gameBox/bg.png"), "bgSpr", -1);
    layout.add(this, ui::new9Spr("#common/pictureframe.png", {392, 490}), "bgSpr");
    for (const Vec2 wide :
         {Vec2{3.9f, 1.9f}, {3.3f, 1.25f}, {3.3f, 1.25f}})  // the sun stands behind it: darkest where it touches
        layout.add(this, ui::newSpr("#common/shadow.png"), "shadow")->setScale(wide.x, wide.y);
    layout.add(this, ui::newSpr("#gameBox/icon.png"), "iconSpr")->setScale(1.05f);
    const char* const kWhy[] = {"好玩的游戏，都装在这一个盒子里", "新版本先到先下，装好就能玩",
                                "安装之后，自有好礼送到手上"};
    int number = 0;
    for (const char* why : kWhy) {
        // The number goes into the node names and the picture's name, so the third reason uses
        // row3, why3 and mark3.png; a fourth would need its own picture.
        const std::string row = std::to_string(++number);
        layout.add(this, ui::new9Spr("#common/celBg1_1.png", {474, 74}), "row" + row);
        layout.add(this, ui::newSpr("#gameBox/mark" + row + ".png"), "mark" + row);
        layout.add(this, ui::newLabel(why, {.size = 26, .color = ui::color::def}), "why" + row, {0, 0.5f});
    }
    auto install = ui::newBlueButton("", {190, 60});
    // The caption is an image, hence the empty text above. It is set before std::move hands the
    // button over.
    install->setBtnNameImg("#gameBox/xiazai.png");
    layout.add(this, std::move(install), "installBtn", 1)->onClick(GameBoxController::installGameBox);
}

SHOW_VIEW(GameBoxView) { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GAMEBOX_VIEW, kOpen); }
