-- Pibbo learns to speak pea.
local who = whoComes({47, 44, 47, 45, 47, 46, 47, 43, 50, 41}, pibbo)
if not who or not statics.CheckActorEnabled(wendel.id) then return end
pibbo.gesture "wave1"
pibbo.mutter("Um?" "음?", "Um, um?" "음, 음?") {Duration = 1}
wendel.gesture("happy1", 3)
wendel.mutter("Um!" "음!", "Um! Um, um!" "음! 음, 음!") {Duration = 1}
pibbo.think("What did I say?" "내가 뭐라고 한 거지?", "I think I've ordered soup." "나 수프 시킨 것 같아.") {Duration = 1.8}
