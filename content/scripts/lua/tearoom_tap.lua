-- The kettle sings, until somebody sings along.
if not statics.CheckCompleteMission "AREA01_TEAROOM" then
    local who = whoComes({30, 35, 30, 34, 29, 35}, tobble, pibbo, quenby)
    meanwhile(playProp("tearoom_mouse", 31.8, 37.8, "visit1"))
    wait(1.4)
    if not who then return end
    who.gesture "surprise1"
    return who.mutter("The tearoom has a guest!" "찻집에 벌써 손님이 있네!",
                      "We aren't open yet, sir." "아직 영업 안 해요, 손님.")
end
local who = whoComes({29, 36, 30, 36, 29, 37}, tobble, quenby, pibbo)
effect("notes", 31, 37) {DetailPosition = "-64,95,0"}
sound "Quay_Kettle"
wait(1.6)
if not who then return wait(1) end
who.gesture("happy1", 2)
who.mutter("La, la, LAAA!" "라, 라, 라아아!", "Tra, la, LEEE!" "랄라, 룰루, 라아아!")
removeEffect "notes"
wait(0.5)
who.mutter("It's shy." "부끄럼을 타나 봐.", "Was that too loud?" "너무 컸나?")
