// A thing that fades: the less of it is to be seen, the fewer of its points are drawn.
#define FADES
#value float _Alpha 1
#like Room
