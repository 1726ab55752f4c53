#pragma once

class ByteReader;
class Message;

// The versions of the four sets of game data, and three of the sets themselves; see game_data.cpp.
void readDataVersions(ByteReader& in);
void receiveMapData(ByteReader& in);
void receiveSkillData(ByteReader& in);
void receiveItemData(Message& message);
