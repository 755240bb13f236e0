// The picture of a room that rests.
#define FINE
#like RoomAir
