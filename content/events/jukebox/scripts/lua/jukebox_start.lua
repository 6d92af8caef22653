-- The player has all parts of the jukebox and puts it up on the square.
meanwhile(quenby.run(28, 31))   -- she may be far away, or in the mill
together(camera.to("JUKEBOX", 1), pibbo.walk(25, 34))
pibbo.happy "Records in, lamps on. Ready?" "레코드 넣고, 전구 켜고. 준비됐지?"
build "JUKEBOX"
together(sound "Story_Sparkle", music "BGM_Jukebox")
pibbo.cheer "Now we have a reason to dance!" "이제 춤출 이유가 생겼어!"
meanwhile(pibbo.act("cheer1", 2))
quenby.greedy "And a reason to get hungry." "배고파질 이유도."
