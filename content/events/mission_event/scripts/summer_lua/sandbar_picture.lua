-- One picture before the sea comes back. Whoever knows Pipwick sees him take it, so the picture suits everybody.
together(camera.to(37, 35), camera.zoom(0.15), quenby.run(35, 35), tobble.walk(36, 34))
build "AREA_SUMMER01_FRAME_LEFT"
quenby.happy "Half a frame, at half past seven. Right on time." "일곱 시 반에 액자 반쪽. 시간 딱 맞췄어."
fadeOut("Five minutes to eight" "여덟 시 오 분 전")
camera.cut(36, 34)
ferrow.enter(38, 37, "bottom_left")
tamsin.enter(39, 36, "bottom_left")
quenby.enter(40, 35, "bottom_left")
pibbo.enter(35, 35, "bottom_left")
tobble.enter(36, 34, "bottom_left")
if hasMetPipwick() then pipwick.enter(34, 30, "top_left") end
fadeIn()
if hasMetPipwick() then pipwick "Everybody hold still! Announcing: three, two..." "다들 가만히 계세요! 알립니다! 셋, 둘..."
else ferrow "Hold still, all of you. Three, two..." "다들 가만히 있어라. 셋, 둘..." end
tobble "Wait, which one is my good side?" "잠깐, 나 어느 쪽이 잘 나와?"
quenby "You're round." "넌 동그랗잖아."
tobble.face "top_left"
effect("sparkles", 33, 31)
sound "Story_Sparkle"
picture "picture_sandbar"
pibbo.happy "We all shut our eyes. Except Tobble. We can't tell." "다들 눈을 감았네. 토블만 빼고. 토블은 모르겠어."
tobble.happy "That's my good side." "그쪽이 잘 나오는 쪽이야."
reward "SANDBAR_PICTURE"
together(camera.to(32, 32), camera.zoom(1))
