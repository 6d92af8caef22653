-- Somebody once paid for a jar with a song.
local who, x, y = whoComes({43, 34, 43, 33, 46, 31}, tobble, pibbo, quenby)
if not who then return playProp("jam_jar", 43.8, 33, "plead1") end
local isOnTheLeft = x < 45
who.face(isOnTheLeft and "bottom_right" or "bottom_left")
who.gesture("talk1", 2)
sound "Hill_Song"
meanwhile(playProp("song", x, y, "sing1"))
wait(1.8)
if isOnTheLeft then meanwhile(playProp("jam_jar", x + 0.6, y - 0.9, "plead1"))
else meanwhile(playProp("jam_jar", x - 0.9, y + 0.6, "plead1") {Flip = 1}) end
wait(1)
who.gesture "happy1"
who.mutter("It's mine if I stop." "그만 부르면 준대.",
           "Sold! For half a song." "노래 반 곡에 팔렸어!")
