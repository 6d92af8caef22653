together(camera.to "WOOD", pibbo.run(28, 38), tobble.walk(29, 36))
pibbo "First the wood pile. I'll lift, you worry." "나무 더미부터 치우자. 내가 들 테니까 너는 걱정을 맡아."
tobble.sad "I started worrying on the boat." "걱정은 배에서부터 하고 있었어."
wait(0.3)
meanwhile(pibbo.act("work1", 3))
sound "Story_Hammer"
effect("dust", 29, 38)
remove "WOOD"
removeEffect "dust"
together(camera.to "DOOR", tobble.walk(30, 33))
tobble.surprised "Ow! My toe has found something." "아야! 발가락이 뭘 찾았어."
tobble.happy "It's a doorstep! There must be a door behind those boards." "문 앞 계단이야! 저 판자 뒤에 문이 있을 거야."
