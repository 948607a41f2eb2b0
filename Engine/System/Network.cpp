/*
 * Calls the device reachable if at least one of its network interfaces leads out, unless Simulate
 * has fixed the answer for this world. Nothing is sent, and a failed query counts as unreachable.
 */
#include "Engine/System/Network.h"

#include <ifaddrs.h>
#include <net/if.h>
#include <sys/socket.h>

#include <optional>

#include "Engine/Core/PerWorld.h"

namespace {

PerWorld<std::optional<bool>> simulated;

/// An address that leads out of this machine, on a connection that is up.
bool LeadsOut(const ifaddrs& each) {
    constexpr unsigned Running = IFF_UP | IFF_RUNNING;
    // One comparison checks three flags: up and running must be set, loopback must not.
    const bool isUp = (each.ifa_flags & (Running | IFF_LOOPBACK)) == Running;
    return isUp && each.ifa_addr && (each.ifa_addr->sa_family == AF_INET || each.ifa_addr->sa_family == AF_INET6);
}

}    // namespace

namespace Network {

bool IsReachable() {
    if (*simulated) return **simulated;
    ifaddrs* addresses = nullptr;
    if (getifaddrs(&addresses) != 0) return false;
    bool isReachable = false;
    for (const ifaddrs* each = addresses; each; each = each->ifa_next) isReachable = isReachable || LeadsOut(*each);
    freeifaddrs(addresses);
    return isReachable;
}

void Simulate(bool isReachable) { *simulated = isReachable; }

}    // namespace Network
