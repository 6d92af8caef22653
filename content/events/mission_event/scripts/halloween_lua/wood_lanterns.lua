-- Everybody carves a lantern, and everybody's lantern looks like somebody.
together(camera.to(33, 48), camera.zoom(0.15), quenby.run(34, 48), pibbo.walk(32, 48), tobble.walk(30, 48), wendel.walk(28, 48))
ferrow.enter(40, 47, "bottom_left")
if hasMetPipwick() then pipwick.enter(40, 48, "bottom_left") end
together(ferrow.walk(38, 47), hasMetPipwick() and pipwick.walk(39, 46) or wait(0))
quenby.greedy "One pumpkin each! Scary faces outside, soup inside!" "호박은 하나씩! 겉은 무서운 얼굴, 속은 수프!"
wait(0.3)
meanwhile(pibbo.act("work1", 4))
fadeOut("A lot of pumpkin later" "호박을 한참 파낸 뒤")
showGroup("LANTERNS", "Complete_1")
show("HALLOWEEN_EVENT_OBJECT_LANTERN_FERROW", "Complete_1")
fadeIn()
sound "Story_Sparkle"
camera.to(35, 48)
tobble.sad "Mine isn't worried at all. Should it be?" "내 건 하나도 걱정을 안 해. 그래도 돼?"
pibbo.happy "Mine won't stop smiling." "내 건 자꾸 웃어."
together(camera.to "HALLOWEEN_EVENT_OBJECT_LANTERN_FERROW", camera.zoom(0.1))
ferrow "Mine is a perfectly ordinary pumpkin." "내 것은 아주 평범한 호박이다."
quenby.surprised "It's you, captain. It even says hmph." "선장님이랑 똑같아요. 흥, 하는 것까지요."
ferrow "Hm. A handsome pumpkin." "흠. 잘생긴 호박이군."
together(camera.to(33, 48), camera.zoom(0.15))
choose "LANTERNS"
if hasMetPipwick() then
    pipwick.cheer "Announcing: light! Please don't all stare at once." "알립니다! 불이 켜집니다! 한꺼번에 쳐다보진 말아 주세요."
else
    wendel.surprised "Um. Now they're all looking at me." "음. 이제 다들 나만 쳐다봐."
end
stays(pibbo, 32, 48, "top_right")
stays(tobble, 30, 48, "top_right")
stays(quenby, 34, 48, "top_right")
stays(wendel, 28, 48, "top_right")
together(camera.to(36, 47), camera.zoom(0.7), settle(ferrow, 40, 49, "bottom_left"),
         hasMetPipwick() and settle(pipwick, 28, 45, "bottom_left") or wait(0))
