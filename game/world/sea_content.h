#pragma once

// What is at sea only for now, and gives way to a landing, to the chart or to somebody who tells a story.
struct SeaContent {
  // All ships but the player's and the towers.
  static void DestroySeaContent();
};
