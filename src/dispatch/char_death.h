#pragma once

class Char;
class Message;

// Another character stands up again, with as much life as the server says.
void readRevival(Char& character, Message& message);
