/*
 * Draws a name's first character on a ground chosen by the name's bytes, or a class picture
 * without a letter when a category is given. An empty name hides the whole sign until show gets
 * another.
 */
#include "gamecore/common/NameSign.h"

#include <algorithm>

#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ui.h"

const TextStyle NameSign::kLetter{.size = 25,
                                  .color = Color::hex(0xfff0b8),
                                  .face = Face::Title,
                                  .stroke = 1.2f,
                                  .strokeColor = {20, 8, 4, 200},
                                  .gradientEnd = Color::hex(0xf0b850)};

std::string NameSign::pictureOf(std::string_view name, Kind kind) {
    constexpr unsigned kColors = 6;
    unsigned sum = 0;
    // Bytes are taken unsigned, so the colour is the same wherever char is signed; overflow just
    // wraps. "AB" gives 65 * 31 + 66 = 2081, remainder 5, picture 6.
    for (const char c : name) sum = sum * 31 + uint8_t(c);
    return (kind == Kind::Guild ? "#common/guildsign" : "#common/namesign") + std::to_string(sum % kColors + 1) +
           ".png";
}
std::string NameSign::letterOf(std::string_view name) {
    std::string_view rest = name;
    if (!name.empty()) Font::next(rest);
    // Font::next has moved `rest` past one character, so the difference in length is that
    // character's bytes.
    return std::string(name.substr(0, name.size() - rest.size()));
}

NameSign::NameSign(Kind kind, std::string_view name) : Node({kSize, kSize}), kind_(kind) {
    setAnchorPoint({0.5f, 0.5f});
    ground_ = addChild(std::make_unique<Sprite>(), getBox().center());
    letter_ = addChild(ui::newLabel("", kLetter), getBox().center());
    show(name);
}
void NameSign::show(std::string_view name, int category) {
    setVisible(!name.empty());
    if (name.empty()) return;
    ui::changeSpr(ground_, category ? RoleModel::getRoleImg(category, 2) : pictureOf(name, kind_));
    ground_->setScale(kSize / std::max(1.f, ground_->getContentSize().height));
    letter_->setString(category ? "" : letterOf(name));
}
