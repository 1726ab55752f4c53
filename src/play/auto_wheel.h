#pragma once

// Turns the lucky wheel again and again until the switch is off, whenever the player is on its map.
void startWheel();
