#pragma once

/// The one place where the game asks for an order and hands it to whoever takes the money. The gold itself comes from
/// the server.
namespace RechargeController {
void requestGoldShopList();
}
