// A thing whose picture moves on it: _Part is the piece that it shows, from its lower left corner.
#define MOVES
#value vec4 _Part 0 0 1 1
#like Room
