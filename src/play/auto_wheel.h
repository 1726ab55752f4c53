#pragma once

// Walks to the lucky wheel and turns it until the switch is off.
void startWheel();
