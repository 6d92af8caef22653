together(camera.to(28, 39), pibbo.walk(30, 37), tobble.walk(29, 35))
pibbo "Tables out here, I think. With parasols, for the gulls." "여기에 테이블을 놓자. 갈매기 때문에 파라솔도 같이."
wait(0.3)
meanwhile(pibbo.act("work1", 2))
buildGroup "TABLES"
tamsin.run(28, 39)
tamsin "This one is mine. It has always been mine." "이 자리는 내 거란다. 언제나 내 자리였지."
tobble "It's been here for ten seconds." "놓은 지 십 초밖에 안 됐는데요."
tamsin.happy "And I have missed it every day." "그리고 나는 날마다 이 자리가 그리웠단다."
stays(tamsin, 28, 39, "bottom_right")
