// The soft shade where things meet, for RoomAir.
#define SHADE
#like RoomAir
