#pragma once

// The fight that the server grants: once the player has begun, the character goes on from mob to mob.
void goOnFighting();  // now and then
void fightAsGranted();
