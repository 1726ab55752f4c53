#pragma once

// Asks for what lies around the player, one thing after the other. Nobody waits for it.
void pickUp();
