-- Three friends get off the tram, and find out who wrote the letter.
camera.cut(45, 32)
pibbo.enter(46, 32, "bottom_left")
tobble.enter(46, 31, "bottom_left")
quenby.enter(46, 30, "bottom_left")
tamsin.enter(32, 38, "top_right")
quenby.greedy "Apples. Apples everywhere. Nobody is guarding them." "사과다. 온통 사과야. 지키는 사람도 없어."
tobble "We are here to work, Quenby." "우린 일하러 온 거야, 퀸비."
together(camera.to(34, 34, 3), pibbo.run(33, 32), tobble.run(34, 30), quenby.run(36, 31))
tobble.surprised "Is that a house, or a very large jar?" "저거 집이야, 아니면 아주 큰 병이야?"
tamsin.happy "Both, dear. It was my grandmother's jam kitchen." "둘 다란다. 우리 할머니의 잼 부엌이었지."
pibbo.surprised "Tamsin! You wrote the letter? You live next door to us!" "탬신! 편지를 쓴 게 탬신이에요? 바로 옆집에 살잖아요!"
tamsin "One doesn't ask a favour over a fence. One posts it." "부탁은 담 너머로 하는 게 아니야. 편지로 하는 거지."
tamsin.happy "And one pays the tram fare. Hold out your hand." "그리고 전차 삯도 내 줘야지. 손 내밀어 보렴."
reward "HILL_INTRO"
pibbo.cheer "Good bread deserves good jam. Where do we start?" "좋은 빵에는 좋은 잼이 있어야죠. 어디서부터 할까요?"
pibbo.enter(33, 32, "top_left")
tobble.enter(34, 30, "top_left")
quenby.enter(36, 31, "top_left")
camera.home(33, 34)
