together(camera.to(30, 32), pibbo.walk(30, 32), tobble.walk(29, 33), quenby.walk(28, 34))
build "MENU"
tobble.sad "What if nobody comes? What if everybody comes?" "아무도 안 오면 어쩌지? 다 와 버리면 어쩌지?"
pibbo.cheer "Only one way to find out. We're open!" "열어 보면 알겠지. 영업 시작!"
sound "Story_Fanfare"
music "BGM_Title"
cutScene("cut_scenes", "OpeningDay")
effect("confetti", 30, 32)
tobble.cheer "Sold out by noon! Even the burnt one!" "정오에 다 팔렸어! 탄 빵까지!"
ferrow "I like them burnt." "난 탄 게 좋다."
tamsin.happy "There is a light in that window again. Thank you, dears." "저 창에 다시 불이 켜졌구나. 고맙다, 얘들아."
removeEffect "confetti"
music "BGM_Town"
