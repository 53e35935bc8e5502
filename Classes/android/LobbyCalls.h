#pragma once

#include <string>

// What the bridge asks of the lobby and the reports above it.
namespace lobbycalls {

// Whether the services of this build know players' devices by the new form of the identifier.
bool usesNewDeviceIdentifier();

// The answer is the order's id; then the player can pay.
void requestOrder(const char* product);
void reportPurchaseStarted();
std::string currentOrderId();
// The server has booked the purchase: a new session shows it, and the receipt is used up.
void finishPurchase();
void cancelPurchase();

} // namespace lobbycalls
