// Where the light of a room comes from, for all that reckon with it.
#global vec4 _RoomAt
#global vec4 _RoomTone
#global vec4 _Lamp0
#global vec4 _Lamp1
#global vec4 _Lamp2
#global vec4 _LampColor0
#global vec4 _LampColor1
#global vec4 _LampColor2
#global vec4 _OpenAt0
#global vec4 _OpenAt1
#global vec4 _OpenTo0
#global vec4 _OpenTo1
#global vec4 _OpenSize0
#global vec4 _OpenSize1
#global vec4 _OpenColor0
#global vec4 _OpenColor1
