together(camera.to "TEAROOM", quenby.run "TEAROOM", tamsin.walk(30, 36))
together(build "TEAROOM", remove "LADDER")
sound "Story_Sparkle"
quenby.cheer "Done! It would have been four minutes, but I found a biscuit." "완성! 과자를 발견하지만 않았어도 사 분이면 됐는데."
tamsin.happy "It is just as it was. Except that the door used to squeak." "예전 그대로구나. 문이 삐걱거리던 것만 빼고."
quenby "I can put that back in." "그것도 다시 넣어 드릴 수 있어요."
quenby.run(28, 31)
stays(quenby, 28, 31, "bottom_left")
