#pragma once
#include <string>
#include <string_view>

#include "engine/node/Label.h"
#include "engine/node/Progress.h"
#include "engine/node/Shapes.h"
#include "engine/node/Sprite.h"
#include "gamecore/ui/Layout.h"
#include "gamecore/ui/RedPoint.h"
#include "gamecore/ui/Theme.h"
#include "gamecore/ui/UIButton.h"

/// The everyday makers. Larger widgets have headers of their own in this folder; README.md lists them.
namespace ui {

Owned<Label> newLabel(std::string text, TextStyle style = {});
/// Outlined text in the colour of an item's quality.
Owned<Label> newLabelViaGoodsColor(std::string text, float size, int quality);
/// Digits out of a strip picture; its cells show consecutive characters from `first` on.
Owned<DigitLabel> newLabelAtlas(std::string text, std::string_view image, float cellWidth, float cellHeight,
                                char first = '0');
/// What stands over a window or a page: a picture ("#bag/title.png") or a text in the same gold; in brush letters from
/// size 28 on.
Owned<Node> newCaption(const std::string& pictureOrText, float fontSize = 30);

/// Never nothing: one whose picture is missing, or not painted yet, shows none until it is made anew.
Owned<Sprite> newSpr(std::string_view path);
Owned<Sprite9> new9Spr(std::string_view path, Size size = {});
/// What everything stands on in a window: dark paper with mountains in the mist along its foot, which go on in the page
/// beside it.
Owned<Sprite9> newPage(Size size);
void changeSpr(Sprite* sprite, std::string_view path);
/// A picture of which a part is shown; as a radial sweep it serves cool-downs. Bars with a groove: ProgressBar.
Owned<Progress> newProgress(Progress::Kind kind, std::string_view picture, float percent = 100);
Owned<Node> newNode(Size size);
Owned<Node> newLayer(Size size, Color color = {0, 0, 0, 0});

// The standard buttons. Their faces stretch to a size that is given.
Owned<UIButton> newBlueButton(std::string text, Size size = {});    // everyday
Owned<UIButton> newRedButton(std::string text, Size size = {});     // the main or a costly step
Owned<UIButton> newYellowButton(std::string text, Size size = {});  // gifts
Owned<UIButton> newGreenButton(std::string text, Size size = {});   // take, go on
Owned<UIButton> newCommonButton(std::string text, Size size = {});  // secondary
Owned<UIButton> newBlueButtonSmall(std::string text, Size size = {});
Owned<UIButton> newRedSmallButton(std::string text, Size size = {});
Owned<UIButton> newCustomButton(UIButton::Images images, std::string text = {}, float fontSize = 24, Size size = {});
/// The faces of a standard button ("redSmallBtn"), for one whose colour follows what it leads to.
UIButton::Images facesOf(std::string_view button);
/// An invisible hot area.
Owned<UIButton> newHotArea(Size size);
Owned<UIButton> newCloseButton();
Owned<UIButton> newWenHaoButton();  // "?": stands in the title row of its window

/// "A reward waits": a badge for the corner of a button.
Owned<Node> newJiangFlag();

/// False when the sheet cannot be loaded; the caller then opens nothing.
bool addPlist(std::string_view path);
void removePlist(std::string_view path);

/// Centres it on its parent (or at a fraction of it), shifted.
void alignCenter(Node& parent, Node& child, Vec2 fraction = {0.5f, 0.5f}, Vec2 shift = {});

void playSound(std::string_view name);  // of sounds/

}  // namespace ui
