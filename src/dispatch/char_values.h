#pragma once

class ByteReader;
class Char;
class Message;

// Life, body and speed of the others on the map.
void readSpeed(Char& character, ByteReader& in);
void readLife(Char& character, ByteReader& in);
void readVitals(Char& character, ByteReader& in);
void readBody(Char& character, ByteReader& in);
void readLeg(Char& character, ByteReader& in);
void readHit(Char& character, Message& message);
void updateInfo(Message& message);
