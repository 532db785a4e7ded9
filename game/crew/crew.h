#pragma once

#include <string>

#include "game/catalogue/slot_type.h"

class V_delegate;
struct Tovar;

// What happens to the men of the ship that the screens show. They are goods of four kinds, in five ranks.
// Each of these moves is done whole or not at all: a man is never in two places, or in none. The ship's
// numbers follow at once.
namespace Crew {

using KOR_global::SlotType;

constexpr int MaxRank = 5;

// The goods are `kind`: sailors, boarders, gunners or wounded, and `rank` begins with 1.
int Aboard(SlotType kind, int rank);
// Of all ranks.
int Aboard(SlotType kind);

// Where the crew does worse, at the sails or at the guns.
SlotType DeckInNeed();
// As many as find room on the deck in a fight.
int PlacesOfBoarders();
// Whether one more man would be of use there. A lesson has work for any number of boarders.
bool HasWorkFor(SlotType deck);
// Whoever comes aboard goes there, or to the boarders while they lack more of their men. But the captain may
// choose another deck, and a lesson wants him among the boarders.
SlotType DeckOfRecruit();
void ChooseDeck(SlotType deck);  // NONE: no choice
// Whoever comes back from the medbay first helps out a few boarders.
SlotType DeckOfHealed();

// How well a deck does, in percent: the sails or the guns. Or how well it would do with more experience.
int Efficiency(SlotType deck, int moreExperience = 0);

// To another deck.
bool Retrain(SlotType kind, int rank, SlotType deck);

// ---- ashore

bool HasTavern();
// Whether this town has such men, and for how much.
bool IsForHire(int rank);
int PriceOf(int rank);

// The men who wait in this harbour, whatever they were aboard.
int Ashore(int rank);
// For hire, or to be taken back.
bool HasMenAshore();

// The man waits in the town's tavern. One of the first rank is dismissed, and gone.
bool LeaveAshore(SlotType kind, int rank);
// The same for the captain's hand: it asks him first whom he would lose. False until he has said yes.
bool SendAshore(SlotType kind, int rank);
// Only the question.
void AskToDismiss(V_delegate dismiss);
// As a boarder.
bool TakeBack(int rank);
// Whether one more finds a berth. A full ship says so.
bool HasBerth();
// In the player's words: how many are free, or how many men have none. Stories may bring more than she has
// room for.
std::string TellOfBerths();

// One of them costs a wounded man his bed.
const Tovar& Medicine();
// `isPaid` is false for whoever is healed for nothing.
bool Heal(int rank, bool isPaid);

// In scrolls.
constexpr int CostOfPromotion(int rank) { return rank + 1; }
bool Promote(SlotType kind, int rank);

}  // namespace Crew
