-- Something groans. It has a reason.
together(camera.to(40, 47), camera.zoom(0.1), pibbo.walk(39, 47), tobble.walk(35, 48), quenby.walk(37, 47), wendel.walk(33, 48))
sound "Story_Rumble"
camera.shake(0.8, 4)
tobble.surprised "It groaned! The gate groaned at me!" "끙끙댔어! 저 문이 나한테 끙끙댔어!"
pibbo "Maybe it's a warning." "경고하는 걸지도 몰라."
quenby "Maybe it's thirsty. I have oil." "목마른 걸지도 몰라. 나 기름 있어."
tobble "You took oil for a walk in the wood?" "숲에 산책 오면서 기름을 챙겼어?"
quenby.happy "I always have oil." "기름은 늘 있지."
quenby.walk(40, 46)
meanwhile(quenby.act("work1", 2))
build "HALLOWEEN_EVENT_OBJECT_GATE"
sound "Story_Sparkle"
wendel "Um. It says thank you." "음. 고맙대."
together(camera.to(46, 46, 2), camera.zoom(0.5, 2), pibbo.walk(47, 46), quenby.walk(47, 48), tobble.run(45, 47), wendel.walk(44, 48))
tobble "It let me through. I think it likes me now." "날 들여보내 줬어. 이제 내가 좋은가 봐."
stays(pibbo, 47, 46, "top_right")
stays(quenby, 47, 48, "top_right")
stays(tobble, 45, 47, "top_right")
stays(wendel, 44, 48, "top_right")
camera.home(43, 46)
