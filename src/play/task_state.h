#pragma once

// Tells the hint of the own task's step, and opens what the player may use from there on: keys, menu, tabs.
void applyTaskState(bool showHint);
