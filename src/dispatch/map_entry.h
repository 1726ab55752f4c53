#pragma once

class ByteReader;

// How the player comes into a map; any other number is the kind of the craft that brings the character.
enum MapArrival { PlainArrival = 0, OwnCraftArrival = 1, FlashArrival = 2 };

// Puts the client into the new map, whose objects are in place.
void finishMapEntry(int arrival);
// The server's description of the map was damaged: the player gets what is there.
void abandonMapEntry();
// The tiles of a map that the client didn't have.
void receiveMapTiles(ByteReader& in);
