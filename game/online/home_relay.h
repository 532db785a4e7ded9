/*
 * Declares a relay that runs as a background program; whether it is open is read from that
 * program, so no flag has to be kept in step.
 */
#pragma once

#include <memory>

#include "engine/app/background_program.h"
#include "game/online/own_relay.h"

class HomeRouter;

// The program `relay` beside this one.
class HomeRelay : public OwnRelay {
 public:
  // Defined where HomeRouter is complete, since `router` must be able to delete it.
  HomeRelay();
  ~HomeRelay() override;

  bool Open() override;
  void Close() override;
  bool IsOpen() const override { return program.IsRunning(); }
  int Port() const override;

  void AskRouter() override;
  Router WhatRouterSays() const override;
  // `address` outlives the program, hence the question.
  std::string AddressAtHome() const override { return IsOpen() ? address : ""; }
  std::string AddressOutside() const override;

 private:
  BackgroundProgram program;
  std::string address;
  std::unique_ptr<HomeRouter> router;
};
