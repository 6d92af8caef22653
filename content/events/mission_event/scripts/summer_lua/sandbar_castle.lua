-- A castle, slightly larger than planned.
if hasMetPipwick() then comes(pipwick, 25, 30, "bottom_right") end
together(camera.to(33, 25), camera.zoom(0.15), pibbo.walk(30, 28), quenby.walk(33, 28), tobble.walk(28, 25),
         hasMetPipwick() and pipwick.walk(30, 26) or wait(0))
build "AREA_SUMMER01_CASTLE"
pibbo.happy "There. A small castle, with one bucket. As we said." "됐다. 양동이 하나로 작은 성 하나. 약속대로야."
quenby.happy "Yes. And then I improved the bucket." "그랬지. 그다음에 내가 양동이를 개량했어."
sound "Story_Rumble"
camera.shake(1, 10)
build "AREA_SUMMER01_CASTLE" {AnimationName = "Build_2", CompleteAnimationName = "Complete_2"}
tobble.surprised "It has a moat. It has a bell tower. It has a queue!" "해자가 있어. 종탑도 있어. 벌써 줄까지 섰어!"
if hasMetPipwick() then pipwick "Is the tower taken? It could do with a light." "탑에 누가 살아요? 불 하나 있으면 좋겠던데요."
else tobble "Is the tower taken? I've packed a spare pillow." "탑에 누가 살아? 나 베개를 하나 더 싸 왔거든." end
pibbo.happy "It's yours. As long as you stay dry." "네가 살아. 물에만 안 젖으면 돼."
sound "Story_Splash"
if hasMetPipwick() then
    effect("splash", 30, 26)
    pipwick.sad "Announcing... low tide? Please?" "알립니다... 썰물입니다? 제발요."
    tobble.happy "Look up. I packed an umbrella." "위를 봐. 내가 우산을 챙겨 왔지."
else
    effect("splash", 28, 25)
    tobble.sad "Was that the tide? Already?" "방금 그거 밀물이야? 벌써?"
    tobble.happy "Never mind. I packed an umbrella." "괜찮아. 우산을 챙겨 왔지."
end
stays(pibbo, 30, 28, "top_right")
if hasMetPipwick() then stays(pipwick, 30, 26, "bottom_left") end
together(camera.to(32, 32), camera.zoom(1), settle(quenby, 36, 28, "bottom_left"), settle(tobble, 35, 36, "bottom_left"))
