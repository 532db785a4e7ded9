/*
 * Puts a harbour where the ship lies, moves the ship over the chart and answers the questions that
 * come up. Build ties a detector to the event of the given id, LookOut lets enough frames pass for
 * it to act, and Choose presses a button of the message that may follow. SailTo opens the chart
 * before it moves the ship, then closes it and looks out again.
 */
#pragma once

#include "engine/interface/control.h"
#include "game/town/town_detector.h"
#include "game/ui/v_message.h"
#include "tests/outfit/outfit_test.h"

// A captain who comes to harbours without their land.
class TownTest : public OutfitTest {
 protected:
  static constexpr int Pirates = 0, Traders = 4;

  static std::shared_ptr<NewEvent> Harbour(const char* id) {
    return Events::NewEventsList()[Events::GetEventIndex(id)];
  }
  // So far from the ship.
  static Ref<Object> Build(const char* id, float distance = 0) {
    Ref<Object> place = Object::Create(id);
    place->SetPosition(Mine().Owner().Position() + Forward * distance);
    place->Add<TownDetector>()->eventLink = Harbour(id);
    return place;
  }
  // Until each harbour has looked out, and once more.
  static void LookOut() { Frames(130); }

  static void OpenChart() {
    ConfigPanel::Singleton->Call_Exit();
    while (!Now::Map() || !Now::Settled() || !Now::Clear()) Frames(1);
  }
  static void ComeOut() {
    NewGlobalMap::singletone->ShowMap(false, {}, false);
    while (Now::Map() || !Now::Clear()) Frames(1);
    LookOut();
  }
  // By the chart.
  static void SailTo(Vec2 place) {
    OpenChart();
    NewGlobalMap::singletone->PutShipAt(place);
    NewGlobalMap::AnyMapMovement = true;
    ComeOut();
  }

  static bool IsAsked() { return V_Message::singletone->IsOpened(); }
  static void Choose(int button) {
    V_Message::singletone->Btns[button]->Click();
    // The caller reads the outcome right away, so the click is given two frames to work.
    Frames(2);
  }
  static void SetReputation(int reputation) {
    for (int masters : {Pirates, Traders}) SavesManager::Fractions().fractionToPlayer[masters] = reputation;
  }
  static int Gold() { return Profile().piastresAmount; }
};
