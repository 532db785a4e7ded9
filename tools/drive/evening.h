#pragma once

class Words;

// A captain plays on, and how things stand at the end of each frame is remembered beyond the end of the game.
// The next evening begins with that: it has to find the game of one of the frames in the last minute, or,
// with the word "whole" behind the seconds, that of the last one.
void PlayEvening(Words& secondsAndWhole);
// The last evening ends when he has served everybody. Then he has each of these goods once.
void PlayToTheEnd(Words& secondsAndGoods);
