#pragma once

class Words;

// A pupil takes the lessons of the academy, and the first battle. He reads its pages, presses what the ring
// shows, sails on and fights whoever comes. Nothing that he does may leave him stuck, or change what he had:
// he ends with the reward, once, or as he was.
//
//   learn                 each lesson that there is
//   learn t_quest_1       this one
//   learn clumsily        each; he also presses what is wrong, looks away, and lets minutes pass
//   learn eagerly         each; he presses Fire all the while, also as a page opens
//   learn briefly         each; he leaves it again and again, a little later each time
//   learn by keys         each; in harbours he touches nothing. Or by pad
void Learn(Words& words);

// The same for whoever meets a lesson on his way: its next step, and the way out of it.
void DoWhatIsWanted();
void LeaveLesson();
// And in a boarding.
void ActOnDeck();
