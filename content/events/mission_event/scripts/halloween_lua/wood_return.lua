-- Whenever the lanterns are lit again: a line for each.
fadeOut()
camera.zoom(0.4, 0)
camera.cut(36, 47)
pibbo.enter(33, 48, "top_right")
tobble.enter(32, 48, "top_right")
quenby.enter(34, 48, "top_right")
tamsin.enter(38, 46, "bottom_left")
ferrow.enter(38, 47, "bottom_left")
if hasMetPipwick() then pipwick.enter(37, 44, "bottom_left") end
wendel.enter(35, 48, "bottom_left")
fadeIn()
wendel.happy "Um. I know the way now. I came to fetch you." "음. 이제 길 알아. 데리러 왔어."
tobble "I only screamed once on the way. It was a leaf." "오는 길에 비명은 한 번만 질렀어. 나뭇잎이었어."
quenby "The gate wants more oil. I think it just likes me." "문이 또 기름을 달래. 그냥 내가 좋은가 봐."
ferrow "Somebody has given my pumpkin a hat. It may stay." "누가 내 호박에 모자를 씌웠군. 그냥 둬라."
tamsin.happy "I have counted the chairs, dears. Eight, and one for luck." "의자를 세어 뒀단다. 여덟, 그리고 행운을 부르는 하나 더."
if hasMetPipwick() then pipwick.cheer "Announcing: boo! Sorry. Was that too much?" "알립니다! 왁! 죄송해요. 너무했나요?" end
pibbo.cheer "Then let's make the whole wood smell of soup!" "그럼 온 숲에 수프 냄새를 풍겨 볼까!"
together(camera.to(46, 46, 2), camera.zoom(0.8, 2), settle(wendel, 49, 41, "bottom_left"))
camera.home(46, 46)
