-- Somebody lives behind the gate, and is out for a walk.
local isClear = statics.CheckCompleteMission("AREA02_PATH")
local who = whoComes(isClear and {41, 30, 40, 30, 40, 29} or {38, 29, 37, 28, 36, 29}, tobble, quenby, pibbo)
if not who then return pibbo.muse() end
if not isClear then
    who.mutter("So many thistles. One glove." "엉겅퀴는 많고, 장갑은 한 짝.")
    return
end
meanwhile(playProp("hedgehog", 44, 28, "idle1"))
wait(2)
who.gesture "wave1"
if who == tobble then tobble.mutter("After you, sir." "먼저 지나가세요.")
elseif who == quenby then quenby.mutter("He beats my last machine." "내 지난번 기계보다 빠르네.")
else pibbo.mutter("Still sorry about the noise!" "그때 시끄러웠던 거, 아직도 미안해!") end
