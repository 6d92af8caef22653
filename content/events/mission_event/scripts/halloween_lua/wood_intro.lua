-- Two eyes in the dark.
music "BGM_Halloween_Ingame"
camera.zoom(0.1, 0)
camera.cut(22, 48)
pibbo.enter(15, 50, "top_right")
tobble.enter(14, 50, "top_right")
quenby.enter(13, 50, "top_right")
together(pibbo.walk(25, 48), tobble.walk(22, 49), quenby.walk(20, 49))
tobble.sad "A wood. At night. Do we have enough lamps?" "숲이라니. 그것도 밤에. 등불은 충분해?"
pibbo "There are three of us, and you're holding four." "우린 셋인데 네가 네 개나 들고 있잖아."
camera.to("HALLOWEEN_EVENT_OBJECT_EYES", 2)
wait(1.2)
tobble.surprised "Pibbo. That bush is looking at me." "피보. 저 덤불이 날 쳐다봐."
pibbo "Bushes don't blink." "덤불은 눈을 안 깜박여."
beat(0.6)
quenby.surprised "This one does." "얘는 깜박이는데."
remove "HALLOWEEN_EVENT_OBJECT_EYES"
wendel.enter(30, 49, "bottom_left")
sound "Story_Sparkle"
wendel "Um. It's me." "음. 나야."
together(pibbo.run(28, 48), tobble.walk(25, 48), quenby.walk(23, 49))
pibbo.happy "Wendel! Are you lost?" "웬델! 길을 잃었어?"
wendel.sad "I'm not lost. I'm just... nowhere near home." "잃은 건 아니야. 그냥... 집이 안 보일 뿐이야."
tobble.happy "Here, take the fourth. I knew it was for somebody." "자, 네 번째 거 들어. 누군가 쓸 줄 알았어."
stays(pibbo, 28, 48, "top_right")
stays(tobble, 25, 48, "top_right")
stays(quenby, 23, 49, "top_right")
stays(wendel, 30, 49, "bottom_left")
together(camera.to(31, 48, 2), camera.zoom(0.5, 2))
camera.home(31, 48)
