/*
 * Runs the relay as a program of its own on this machine and, if asked, has the home router open
 * its port. Open starts the program and notes the address at home; the answers about the router
 * come from a HomeRouter, which exists from AskRouter on.
 */
#include "game/online/home_relay.h"

#include "engine/app/application.h"
#include "engine/base/log.h"
#include "game/online/home_router.h"
#include "game/online/own_network.h"
#include "relay/talk.h"

HomeRelay::HomeRelay() = default;

HomeRelay::~HomeRelay() { Close(); }

bool HomeRelay::Open() {
  if (IsOpen()) return true;
  try {
    // As many as a house has friends.
    program.Start("relay", {"--with-game", "--captains", "64"});
    address = OwnNetwork::MyAddress();
    return true;
  } catch (const IoError& error) {
    EngineLog::Warning(error.what());
    return false;
  }
}

void HomeRelay::Close() {
  // The HomeRouter itself stays, and says NotAsked from here on.
  if (router) router->GiveBack();
  program.End();
}

int HomeRelay::Port() const { return RelayPort; }

void HomeRelay::AskRouter() { router = std::make_unique<HomeRouter>(Port(), Application::Name()); }

OwnRelay::Router HomeRelay::WhatRouterSays() const { return router ? router->Says() : Router::NotAsked; }

std::string HomeRelay::AddressOutside() const { return router ? router->Address() : ""; }
