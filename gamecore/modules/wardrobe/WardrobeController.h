#pragma once

namespace WardrobeController {
void sendLoad(int type, bool isOn);       // wear it, or take it off
void sendShown(int place, bool isShown);  // whether others see what is worn there
void showCard(int type);                  // of a garment, from which he can put it on
void askOnce();                           // who opens the wardrobe before the server has told
}  // namespace WardrobeController
