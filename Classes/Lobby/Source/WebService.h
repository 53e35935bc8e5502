#pragma once

#include "HttpInvoke.h"

#include <string>

// One row for each request kind: how it travels and where its service is.
struct WebService
{
    enum Method { GET, POST };

    Method method;
    // Kinds with the same value take turns: a new request of one abandons that of the other.
    HTTPREQTYPES queue;
    // Null when the caller or the room list names the address.
    std::string (*configuredAddress)();
    // The services announce new addresses under this key and the keyword. Null when they don't.
    const char* newerAddressKey;

    // Null for a number that is no kind.
    static const WebService* find(int kind);
};

// Where requests of the kind go now; empty when the service isn't configured.
std::string serviceAddress(HTTPREQTYPES kind);
