#pragma once
#include <string>
#include <string_view>

#include "engine/draw/Font.h"
#include "engine/node/Node.h"

class Label;
class Sprite;

/// Before the names of people whose class isn't told, and of guilds: the first character on a seal or banner, whose
/// colour is always the same for a name.
class NameSign : public Node {
public:
    enum class Kind { None, Person, Guild };
    static constexpr float kSize = 44;
    static const TextStyle kLetter;

    explicit NameSign(Kind kind, std::string_view name = {});
    void show(std::string_view name, int category = 0);  // of a known class: his face

    static std::string pictureOf(std::string_view name, Kind kind);
    static std::string letterOf(std::string_view name);

private:
    Kind kind_;
    Sprite* ground_;
    Label* letter_;
};
