-- Through the window one sees a kettle.
local isMended = statics.CheckCompleteMission("AREA01_TEAROOM")
local who = whoComes({31, 38, 31, 37, 31, 36, 30, 36}, isMended and tobble or pibbo, pibbo, quenby)
if not who then return pibbo.muse() end
if not isMended then
    who.face "top_right"
    wait(1)
    who.mutter("I see a kettle. It sees me." "주전자가 보여. 쟤도 날 보고 있어.",
               "It needs a roof. And walls." "지붕만 있으면 돼. 벽도.")
    return
end
effect("steam", 31, 39)
sound "Town_Bird_Chirp"
if who == tobble then
    tobble.mutter("The kettle sings. Can't I?" "주전자도 노래하는데, 나는?",
                  "Tea's ready. Is it too ready?" "차가 다 됐어. 너무 다 됐나?")
elseif who == pibbo then
    pibbo.mutter("Coming! Oh. Only the kettle." "나가요! 아, 주전자구나.")
else
    quenby.mutter("I taught it that tune." "저 노래, 내가 가르쳤어.")
end
