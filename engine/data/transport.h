#pragma once

#include <memory>

class NetworkAnswer;
struct NetworkRequest;

// The ways out of the machine, for Network. They return at once; the answer is finished on another thread.

using Transport = void (*)(NetworkRequest, std::shared_ptr<NetworkAnswer>);

void SendGet(NetworkRequest request, std::shared_ptr<NetworkAnswer> answer);
void SendPost(NetworkRequest request, std::shared_ptr<NetworkAnswer> answer);
// To an address such as "udp://host:port".
void SendUdp(NetworkRequest request, std::shared_ptr<NetworkAnswer> answer);
// To one such as "tcp://host:port".
void SendKnock(NetworkRequest request, std::shared_ptr<NetworkAnswer> answer);

// Some cable or radio of the machine is connected.
bool HasWayOut();
