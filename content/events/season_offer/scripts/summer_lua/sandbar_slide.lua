-- The reward of the season's offer: a slide that ends in the sea.
together(camera.to(25, 24), camera.zoom(0.15), quenby.enter(28, 27, "bottom_left"), pibbo.enter(23, 25, "bottom_left"),
         tobble.enter(26, 27, "bottom_left"))
quenby "I only wanted a ladder. Then it had a top." "사다리만 만들려고 했거든. 근데 꼭대기가 생겨 버렸어."
wait(0.3)
meanwhile(quenby.act("work1", 2))
build "AREA_SUMMER01_SLIDE"
pibbo.surprised "It ends in the sea!" "끝이 바다잖아!"
quenby.happy "Everything here ends in the sea. This does it on purpose." "여기선 뭐든 바다로 끝나. 이건 일부러 그런 거고."
pibbo.cheer "Me first!" "내가 먼저!"
pibbo.run(25, 24)
pibbo.slide(20, 22, 0.6)
effect("splash", 20, 22)
sound "Story_Splash"
tobble.surprised "And how does one get out again?" "그런데 나올 때는 어떻게 나와?"
pibbo.happy "Who wants to get out?" "누가 나간대?"
tobble.happy "I packed a towel for everybody. And one for the slide." "수건은 사람 수대로 챙겼어. 미끄럼틀 것도 하나."
together(camera.to(32, 32), camera.zoom(1), settle(pibbo, 23, 25, "bottom_left"))
