#pragma once

/// Whether the device has a way to the internet. Tests say so themselves.
namespace Network {

bool IsReachable();
/// From now on it is always so in this world.
void Simulate(bool isReachable);

}    // namespace Network
