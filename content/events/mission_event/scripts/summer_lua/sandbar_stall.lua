-- The freezer works.
together(camera.to "AREA_SUMMER01_ICESTALL", camera.zoom(0.15), quenby.run(39, 28), pibbo.walk(39, 25), tobble.walk(36, 28))
quenby "Ice cream on bicycle wheels! If it rolls away, we run after it." "자전거 바퀴 달린 아이스크림 가게! 굴러가면 쫓아가면 돼."
wait(0.3)
meanwhile(quenby.act("work1", 3))
build "AREA_SUMMER01_ICESTALL"
choose "ICESTALL"
pibbo.greedy "I'll test it. Somebody has to." "맛은 내가 볼게. 누군가는 해야지."
effect("sparkles", 39, 25)
sound "Story_Sparkle"
pibbo.surprised "Fe fpoon iff ftuck." "후까라기 앙 떠러져."
tobble.surprised "What's he saying?" "뭐라는 거야?"
quenby.cheer "He says the freezer works!" "냉동고가 잘된대!"
removeEffect "sparkles"
effect("steam", 39, 25)
tobble.happy "Hold still. I packed warm tea for exactly this." "가만있어. 이럴 줄 알고 따뜻한 차를 싸 왔어."
beat(0.8)
pibbo.happy "Fank you. Thank you! Next time, no spoon." "고마어. 고마워! 다음엔 숟가락 없이 먹을래."
removeEffect "steam"
stays(quenby, 39, 28, "bottom_left")
stays(pibbo, 39, 25, "top_right")
stays(tobble, 36, 28, "bottom_right")
together(camera.to(32, 32), camera.zoom(1))
