// What is tried: a light runs over it from below to its top.
#define CHOSEN
#value float _Frame               how far the light has come
#global vec4 _Chosen              where it begins and ends
#global vec4 _ChosenColor
#like Room
