-- A good place to lean on and to think.
local who = whoComes({37, 31, 36, 30, 38, 31, 37, 32}, tobble, quenby, pibbo) or pibbo
who.muse()
