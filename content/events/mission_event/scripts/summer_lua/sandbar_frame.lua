-- The other half of the frame, and the tide.
together(camera.to(37, 35), camera.zoom(0.15))
ferrow "Half a frame. On my beach. Give me that hammer." "반쪽짜리 액자라니. 내 모래톱에서. 망치 이리 줘라."
if hasMetPipwick() then comes(pipwick, 34, 30, "top_left") end
together(ferrow.walk(38, 32), hasMetPipwick() and pipwick.run(37, 33) or wait(0))
meanwhile(ferrow.act("work1", 2))
build "AREA_SUMMER01_FRAME_RIGHT"
sound "Story_Fanfare"
effect("confetti", 37, 34)
together(pibbo.act("cheer1", 2), tobble.act("happy1", 2), quenby.act("cheer1", 2),
         hasMetPipwick() and pipwick.act("cheer1", 2) or wait(0))
sound "Story_Splash"
effect("splash", 35, 34)
pibbo.surprised "Why are my feet wet?" "왜 발이 축축하지?"
ferrow "Eight o'clock. The sea would like its sand back." "여덟 시다. 바다가 모래를 돌려 달라는군."
pibbo.sad "Already?" "벌써요?"
ferrow.happy "Same time next year?" "내년에도 이 시간에 보는 거다. 알겠지?"
tobble.cheer "I'll just stay packed!" "그럼 짐은 안 풀게요!"
sound "Story_Boat_Horn"
together(camera.to(32, 32, 2), camera.zoom(1, 2), settle(ferrow, 30, 38, "bottom_left"), settle(tobble, 33, 36, "bottom_left"),
         settle(pibbo, 34, 31, "bottom_left"), settle(tamsin, 24, 34, "bottom_right"), settle(quenby, 39, 28, "bottom_left"),
         hasMetPipwick() and settle(pipwick, 30, 27, "bottom_left") or wait(0))
