#pragma once

class Message;

// The handlers of the command table, by the file that they live in. Each reads its message in wire order.
using Handler = void(Message&);
