fadeOut("The next morning" "다음 날 아침")
weather("fine", "day")
camera.cut(30, 32)
pibbo.enter(30, 32, "bottom_left")
tobble.enter(29, 32, "top_right")
fadeIn()
tobble.cheer "Flour! Flour up to the ceiling! I may never worry again." "밀가루다! 천장까지 밀가루야! 이제 다시는 걱정 안 할지도 몰라."
pipwick.run(28, 33)
pipwick "Announcing: a letter, from up the hill!" "알립니다! 언덕 위에서 편지가 왔습니다!"
picture "picture_letter"
pibbo.surprised "It is from Orchard Hill. They have heard about us, and they need help." "과수원 언덕에서 왔어. 우리 소문을 들었대. 도움이 필요하대."
tobble.sad "That was a lovely ten seconds." "행복한 십 초였어."
camera.home(31, 33)
