camera.to(28, 37)
tamsin.enter(27, 43, "bottom_right")
together(tamsin.walk(28, 36), pibbo.walk(28, 34), tobble.walk(29, 33))
tamsin "So that is who has been hammering since breakfast." "아침부터 망치질하던 게 너희였구나."
tamsin.happy "Forty years I woke up to the smell of that oven, dear. Look." "사십 년 동안 저 오븐 냄새에 잠을 깼단다. 이것 좀 보렴."
picture "picture_bakery_once"
pibbo.surprised "There are tables! And a fountain! And people!" "테이블이 있어! 분수도! 사람들도!"
tamsin "The queue went twice round the square. Three times on Saturdays." "줄이 광장을 두 바퀴나 돌았지. 토요일에는 세 바퀴였고."
pibbo.cheer "Then we'll make it four." "그럼 우리는 네 바퀴로 만들게요."
stays(tamsin, 28, 36, "bottom_right")
