#pragma once
#include <cstdint>

class Element;

/// Blows as the server tells them: who strikes, whom it hits, what it looks like.
namespace Fight {
constexpr int kMissed = 1, kHealed = 2;  // kinds of hits

void init();
bool isMine(bool monster, int64_t id);
Element* elementOf(bool monster, int64_t id);
/// Towards where somebody is by now, as it is seen.
int wayTo(const Element& from, const Element* to, int otherwise);
Element* getStriker();             // the boss that has just hit the own hero
bool isAssailant(int64_t player);  // he has struck the own hero a while ago
void pickUp(int64_t dropId);
void fetch(Element& drop);    // goes there and picks it up
bool isOn();                  // he has struck a moment ago
int pickedUp();               // things, since the game began
void gather(Element& point);  // goes there and asks to begin
void gather(int typeId);      // the nearest of that kind
/// The own strike is seen at once; its hits come with the server's answer.
void showStrike(Element& striker, int skillId, int direction, Element* target);
}  // namespace Fight
