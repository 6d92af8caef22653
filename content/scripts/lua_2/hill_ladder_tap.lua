-- One apple is a present, two are an opinion.
local who, x, y = whoComes({36, 23, 35, 22}, pibbo, tobble, quenby)
meanwhile(playProp("apple", x or 36, y or 23, "drop1"))
wait(0.6)
sound "Hill_Bonk"
if not who then return end
who.gesture "surprise1"
wait(0.3)
who.mutter("Thank you, tree!" "고마워, 나무야!", "For me? How kind!" "나 주는 거야? 고마워!") {Duration = 1}
sound "Hill_Bonk"
who.gesture "surprise1"
wait(0.8)
who.mutter("...One was enough." "...하나면 되는데.",
           "...I said thank you!" "...고맙다고 했잖아!")
