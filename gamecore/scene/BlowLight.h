#pragma once

class Element;
class MyPlayer;

/// The light of blows and spells, so that one sees who strikes and is hidden by none of it.
namespace BlowLight {
/// What a skill looks like, on him who casts it and on him it meets.
void showSkill(Element& striker, int skillId, int direction, Element* target);
/// The own plain spell is seen from its first moment, before its skill's light: a bolt or a talisman on its way.
void showPlain(const MyPlayer& me, int skillId, Element& target);
}  // namespace BlowLight
