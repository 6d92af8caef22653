-- The screw that was left over.
local who, x, y = whoComes({42, 30, 41, 29, 43, 30, 40, 30}, quenby, tobble, pibbo)
if not who then return pibbo.muse() end
if who == quenby then
    prop("keepsake", x - 1.5, y, "idle1") {SkinName = "screw"}
    quenby.mutter("You again. Where do you go?" "또 너구나. 넌 어디 나사니?",
                  "Not left over. A souvenir." "남은 거 아니야. 기념품이야.")
else
    who.gesture "wave1"
    who.mutter("Keep turning! Please, turn." "계속 돌아! 제발 계속 돌아.")
end
