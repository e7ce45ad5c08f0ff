#pragma once
#include <string>
#include <string_view>

#include "engine/node/Label.h"
#include "engine/node/Progress.h"
#include "engine/node/Shapes.h"
#include "engine/node/Sprite.h"
#include "gamecore/ui/Layout.h"
#include "gamecore/ui/Theme.h"
#include "gamecore/ui/UIButton.h"

/// The everyday makers. Larger widgets have headers of their own in this folder.
namespace ui {

Owned<Label> newLabel(std::string text, TextStyle style = {});
/// Outlined text in the colour of an item's quality.
Owned<Label> newLabelViaGoodsColor(std::string text, float size, int quality);
/// Digits out of a strip picture; its cells show consecutive characters from `first` on.
Owned<DigitLabel> newLabelAtlas(std::string text, std::string_view image, float cellWidth, float cellHeight, char first = '0');

/// Nothing when the picture is missing; adding nothing is harmless.
Owned<Sprite> newSpr(std::string_view path);
Owned<Sprite9> new9Spr(std::string_view path, Size size = {});
void changeSpr(Sprite* sprite, std::string_view path);
Owned<Node> newNode(Size size);
Owned<Node> newLayer(Size size, Color color = {0, 0, 0, 0});

// The standard buttons. Their faces stretch to a size that is given.
Owned<UIButton> newBlueButton(std::string text, Size size = {});
Owned<UIButton> newBlueButtonSmall(std::string text, Size size = {});
Owned<UIButton> newRedButton(std::string text, Size size = {});
Owned<UIButton> newRedSmallButton(std::string text, Size size = {});
Owned<UIButton> newYellowButton(std::string text, Size size = {});
Owned<UIButton> newCommonButton(std::string text, Size size = {});
Owned<UIButton> newCustomButton(UIButton::Images images, std::string text = {}, float fontSize = 24, Size size = {});
/// An invisible hot area.
Owned<UIButton> newHotArea(Size size);
Owned<UIButton> newCloseButton();
Owned<UIButton> newWenHaoButton();

/// "#common/reddot.png" with "!", "N" or a count in it.
Owned<Node> newRedPoint(const std::string& mark = {});

/// False when the sheet cannot be loaded; the caller then opens nothing.
bool addPlist(std::string_view path);
void removePlist(std::string_view path);

/// Centres it on its parent (or at a fraction of it), shifted.
void alignCenter(Node& parent, Node& child, Vec2 fraction = {0.5f, 0.5f}, Vec2 shift = {});

void clickSound();

}  // namespace ui
