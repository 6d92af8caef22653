-- How to find somebody's home in the dark: cook.
tamsin.enter(48, 48, "bottom_left")
together(camera.to(50, 45), camera.zoom(0.15), tobble.walk(45, 46), pibbo.walk(46, 44), wendel.walk(44, 43), quenby.walk(47, 42))
tamsin "When somebody can't find home, dear, lay the table." "누가 집을 못 찾거든 상부터 차리렴."
build "HALLOWEEN_EVENT_OBJECT_TABLE"
buildGroup "CHAIRS"
effect("steam", 51, 45)
tamsin.happy "Home has a nose." "집에도 코가 있단다."
tobble "Pumpkin soup. It says it serves eight. Or one Quenby." "호박 수프야. 팔 인분이래. 아니면 퀸비 한 명."
beat(1)
pibbo.surprised "Did that bush just say \"um\"?" "방금 저 덤불이 \"음\"이라고 했어?"
camera.to(51, 42)
buildGroup "PEAS" {MinTimeSpace = 0.8}
quenby.surprised "One um. Two. Three. Four. Five ums!" "음 하나. 둘. 셋. 넷. 음이 다섯이야!"
wendel.run(49, 41)
wendel.happy "Um!" "음!"
tobble.cheer "That's the loudest um I've ever heard." "저렇게 큰 \"음\"은 처음 들어."
removeEffect "steam"
stays(pibbo, 46, 44, "top_right")
stays(tobble, 45, 46, "top_right")
stays(quenby, 47, 42, "top_right")
stays(tamsin, 48, 48, "top_right")
stays(wendel, 49, 41, "top_right")
camera.home(48, 45)
