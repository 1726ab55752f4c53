#pragma once

// Once for each client: connects its sessions with their listener, tells the rooms below whom to ask, and
// makes the canvas and the first screen.
void setUpClient();
