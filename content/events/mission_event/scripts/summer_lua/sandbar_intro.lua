-- The ferry runs aground, on purpose.
camera.zoom(0.15, 0)
camera.cut(31, 41)
together(build "AREA_SUMMER01_FERRY", inTurn(wait(2.55), sound "Story_Bump", camera.shake(0.6)))
tobble.enter(31, 37, "bottom_left")
ferrow.enter(33, 36, "bottom_left")
tobble.surprised "We've hit something! Captain, we've hit something!" "뭔가에 부딪혔어요! 선장님, 부딪혔다고요!"
ferrow.happy "I should hope so. Here we are. Nowhere!" "부딪혀야 내리지. 다 왔다. 여기는 아무 데도 아니다!"
pibbo.enter(30, 38, "bottom_left")
quenby.enter(29, 38, "bottom_left")
tamsin.enter(31, 38, "bottom_left")
if hasMetPipwick() then pipwick.enter(30, 37, "bottom_left") end
together(camera.to(31, 36), pibbo.walk(30, 34), quenby.run(27, 37), tamsin.walk(33, 34),
         hasMetPipwick() and pipwick.run(30, 32) or wait(0))
pibbo "It isn't on any map." "지도 어디에도 없는 곳이네요."
ferrow "I asked them to leave it off. People would only come." "빼 달라고 했다. 알면 다들 올 것 아니냐."
buildGroup "LUGGAGE"
pibbo.surprised "Tobble, what's all this?" "토블, 이게 다 뭐야?"
tobble "I packed for a week. To be safe." "일주일 치 짐이야. 혹시 모르니까."
ferrow "The tide is back at eight." "여덟 시면 밀물이다."
together(camera.to(32, 32, 2.5), camera.zoom(1, 2.5), settle(pibbo, 32, 32, "bottom_left"),
         settle(quenby, 37, 30, "bottom_left"), settle(tamsin, 27, 33, "bottom_left"),
         hasMetPipwick() and settle(pipwick, 29, 30, "bottom_left") or wait(0))
camera.home(32, 32)
