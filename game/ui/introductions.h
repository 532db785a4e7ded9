#pragma once

// What a new captain has to be told, in the order in which it is when several things wait. Saved games know
// these by their numbers: a new one comes last.
enum class Topic {
  Harbours,  // one lies near, and has work for him
  Enemies,   // they cross his course
  Tasks,     // his journal keeps them
  Crew,      // men are missing
  Boarding,
  Skills,
  Ways,  // to hold, crew and equipment, also at sea
  Spyglass,
  Gifts,
  Equipment,
  Ships,  // larger ones are for sale
  Reputation,
  Morale,
  Boosters,
  Flags,
  GoldRush,
  SeaEvents,
  Waterspouts,
  Shares,
  Handbills,
  Shop,
  Friends,
  FreeWork,
  Rivals,
  Rating,
  Chart,
  Lessons,
  Helmsman  // in a fight, too, he steers for any spot of the sea that is pressed
};

// A new captain is told one new thing at a time: a minute of play lies between two. Whoever would speak to
// him of something that he doesn't know yet, or show him the way to it, asks here, and keeps quiet until its
// turn has come. Captains who were at sea before know it all.
namespace Introductions {

bool Knows(Topic topic);
// Yes if he knows it, or if it is its turn. Ask when all else is ready: what comes later in the list waits
// for whoever has asked.
bool MayTell(Topic topic);
// The same, and if so he hears of it now: for whoever speaks at once.
bool Tell(Topic topic);
// He has been told, or has come upon it by himself.
void Meet(Topic topic);
// He looks at something else that is new to him. Only what goes on with that does not wait: a task that he
// has just promised, the ways to what harbours have shown him, and boarding in a fight.
void PutOff();
// He knows nothing but his first battle.
void BeginAnew();
// A new captain has not won a fight yet, wherever he has been before.
bool AwaitsFirstVictory();

}  // namespace Introductions
