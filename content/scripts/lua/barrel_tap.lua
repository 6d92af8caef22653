-- A good place to look at the sea and to think.
local who = whoComes({27, 36, 25, 36, 27, 34, 25, 34}, quenby, tobble, pibbo) or pibbo
who.muse()
