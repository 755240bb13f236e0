// A thing that was just bought.
#define FLOOD
#like RoomWhite
