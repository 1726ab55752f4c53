#pragma once

// What the player has both a key and a button for.
void inviteToTrade();  // whoever is in focus
void showDisciple();
