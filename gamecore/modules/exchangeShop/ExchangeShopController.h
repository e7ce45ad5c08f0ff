#pragma once

namespace ExchangeShopController {
void askScore(int type);
void deal(int exchangeId, int count = 1);
void askLog(int log = 1);  // who got what lately
void askActivity();
}  // namespace ExchangeShopController
