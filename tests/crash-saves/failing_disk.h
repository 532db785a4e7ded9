#pragma once

// Stands between this program and the system: every call that changes the disk is counted, and one of them
// can be made to go wrong.
namespace FailingDisk {

enum class Fault {
  Full,        // this call and all later ones find no room
  NoRights,    // this call and all later ones are refused
  Hiccup,      // this call alone fails
  ShortWrite,  // a write takes half of its bytes, and then the disk is full
  Death,       // the process is killed before the call
};

// At the call of this number, counted from 0 and from now.
void Plan(Fault fault, int call);
bool HasStruck();
void Repair();

}  // namespace FailingDisk
