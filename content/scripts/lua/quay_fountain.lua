together(camera.to "FOUNTAIN", quenby.run "FOUNTAIN", tobble.run(30, 25))
quenby "Something is stuck in the pipe. Tobble, look down it while I pump." "관에 뭐가 걸렸어. 토블, 내가 펌프질할 동안 들여다봐."
tobble.sad "Why do I have a bad feeling about this?" "왜 이렇게 불길하지?"
quenby.act("work1", 3)
sound "Story_Rumble"
camera.shake(1, 16)
together(wait(0.8), inTurn(move("BARREL_2", 33, 30.2, 0.3), move("BARREL_2", 33, 30.9, 0.4)))
effect("splash", 30, 27)
sound "Story_Splash"
build "FOUNTAIN"
removeEffect "splash"
tobble.wear "spoon"
tobble.surprised "A spoon. It was a spoon. It's in my hat now." "숟가락이야. 숟가락이었어. 지금은 내 모자 안에 있고."
quenby.happy "Keep it. And if you need quiet, give the fountain a tap." "너 가져. 시끄러우면 분수를 톡 건드려. 그럼 멈춰."
toggle "FOUNTAIN"
wait(1)
toggle "FOUNTAIN"
