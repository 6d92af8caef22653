-- The freezer still works.
local who, x, y = whoComes({38, 28, 38, 29, 39, 29, 38, 30}, pibbo)
if not who then return end
pibbo.face "bottom_left"
pibbo.gesture "greedy1"
wait(0.8)
prop("keepsake", x - 0.2, y - 0.2, "stuck1") {SkinName = "spoon", DetailPosition = "-8,-30,0"}
sound "Story_Bump"
pibbo.gesture("surprise1", 2)
pibbo.mutter("Fe fpoon! Again!" "또 후까라기야!", "Juft one lick, I faid." "항 입만 머그려고 해써.")
removeProp "keepsake"
sound "Story_Bump"
pibbo.gesture "happy1"
pibbo.mutter("Worth it." "그래도 맛있었어.", "Same again, please!" "같은 걸로 하나 더!")
