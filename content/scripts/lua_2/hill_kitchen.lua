camera.to "JAM_KITCHEN"
together(pibbo.walk(31, 35), quenby.walk(34, 34), tobble.walk(32, 32))
quenby "The lid is stuck. It has been stuck for thirty years." "뚜껑이 안 열려. 삼십 년째 이 모양이래."
tobble "Have you tried running it under warm water?" "따뜻한 물에 담가 봤어?"
quenby.happy "Better. I have brought a bigger hammer." "더 좋은 게 있어. 더 큰 망치를 가져왔지."
meanwhile(quenby.act("work1", 3))
sound "Story_Hammer"
camera.shake()
build "JAM_KITCHEN"
tamsin "Now, what shall we cook first?" "자, 무슨 잼부터 만들까?"
choose "KITCHEN"
effect("steam", 34, 36)
sound "Story_Sparkle"
pibbo.surprised "This jam is... nobody we know, is it?" "이 잼 말인데요... 우리가 아는 누구는 아니죠?"
tamsin.happy "Garden fruit only, dear. The kind without shoes." "밭에서 딴 과일만 쓴단다. 신발 안 신은 애들로."
