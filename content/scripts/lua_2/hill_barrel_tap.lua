-- Whoever wants to lean on the barrel learns that it is taken.
local who = whoComes({37, 32, 36, 31, 37, 31}, tobble, pibbo, quenby)
meanwhile(playProp("frog", 36, 32.9, "peek1"))
wait(0.5)
sound "Hill_Frog"
if not who then return end
who.gesture "surprise1"
wait(1.4)
who.gesture "bow1"
who.mutter("Oh! It's taken. Sorry." "앗, 계신 줄 몰랐어요.",
           "Is the water nice?" "물은 따뜻해요?")
