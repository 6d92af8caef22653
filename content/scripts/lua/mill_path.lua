together(camera.to(43, 29), pibbo.walk(40, 30), tobble.walk(40, 29))
pibbo "Thistles. Stand back, I have a plan and one glove." "엉겅퀴잖아. 물러서, 나한테 계획이랑 장갑 한 짝이 있어."
wait(0.3)
meanwhile(pibbo.act("work1", 4))
removeGroup "WEEDS"
meanwhile(playProp("hedgehog", 45, 29, "idle1"))
camera.to(43, 28)
beat(1)
tobble.surprised "That thistle just walked off!" "저 엉겅퀴가 방금 걸어갔어!"
pibbo.happy "That's a hedgehog. Somebody lives here. Sorry about the noise!" "고슴도치야. 여기 누가 살고 있었네. 시끄럽게 해서 미안!"
