#pragma once
#include <cstdint>

struct p_goods;

/// What the pages of soul artifacts ask of the server.
namespace HorcruxController {
void askAll();
void hunt();  // once until the answer comes
void train(int type, bool asOftenAsItGoes);
void openHole(int position);
void changeElement(int type, bool forGold);
void showCard(const p_goods& artifact, bool withButtons);
void showInChat(int hole);  // what is worn in it, to all
}  // namespace HorcruxController
