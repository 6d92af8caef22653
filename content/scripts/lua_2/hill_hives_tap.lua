-- The note said: please hum.
local who = whoComes({40, 30, 39, 30, 40, 28, 39, 31}, tobble, pibbo)
if not who then return tobble.muse() end
who.face "bottom_right"
sound "EasterEgg_BeesFly"
who.gesture "talk1"
if who == pibbo then
    pibbo.mutter("Hmm-hmm! Am I buzzing right?" "흠흠! 나 제대로 윙윙거리고 있어?")
elseif statics.CheckCompleteMission("HILL_HIVES") then
    tobble.mutter("Hmm-hmm. I'm a flower. Hmm." "흠흠. 난 꽃이야. 흠흠.",
                  "They like my song. Or my hat." "내 노래가 좋은가 봐. 아니면 모자가.")
else
    tobble.mutter("Anybody in? Please say no." "안에 누구 있어? 없다고 해 줘.")
end
