-- There is a place for one more. Once everybody knows for whom, nobody wants to be less polite than he is.
if not statics.CheckCompleteMission("HILL_FINISHED") then
    local who = whoComes({28, 33, 29, 34}, pibbo, tobble, quenby)
    meanwhile(playProp("hedgehog", 29, 35, "idle1"))
    if not who then return end
    wait(2)
    who.gesture "bow1"
    who.mutter("A table for one?" "한 분이세요?", "Have you booked, sir?" "예약하셨어요?") {Duration = 1.6}
    wait(0.6)
    who.mutter("Just looking, he says." "그냥 구경만 하신대.", "He'll think about it." "생각해 보신대.") {Duration = 2}
    return
end
local who = whoComes({28, 33, 29, 33}, tobble, pibbo, quenby)
meanwhile(playProp("raccoon", 26, 34, "bows1") {Flip = 1})
if not who then return end
wait(2)
who.gesture "bow1"
wait(2.1)
who.gesture "bow1"
wait(1.2)
who.mutter("He's better at this." "나보다 잘하네.",
           "We'll be here all day." "이러다 해 지겠다.")
