/*
 * Builds a question-mark button whose click opens the help view with name and text of one config
 * row, looked up once at creation; a missing row is logged and hides the button.
 */
#include "gamecore/common/tell/HelpButton.h"

#include "gameconfig/gameDesc.h"
#include "gamecore/common/tell/IntroduceView.h"
#include "gamecore/log/Log.h"
#include "gamecore/ui/ui.h"

Owned<UIButton> ui::newHelpButton(int gameDescRow) {
    auto button = newWenHaoButton();
    const auto* help = gameconfig::gameDesc[gameDescRow];
    if (!help) logFailure("help button", "gameDesc has no row " + std::to_string(gameDescRow));
    button->setVisibleEnable(help != nullptr);
    button->onClick([help] { createIntroduceView(std::string(help->name), std::string(help->desc)); });
    return button;
}
