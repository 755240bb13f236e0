// People and pets: no snow lies on them.
#define ALIVE
#like Room
