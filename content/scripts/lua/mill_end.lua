tobble.roam(40, 30)
together(camera.to "MILL", tobble.walk(42, 29))
build "MILL"
quenby.enter(43, 29, "bottom_left")
sound "Story_Sparkle"
quenby.cheer "It turns! And I have one screw left over." "돌아간다! 그리고 나사가 하나 남았어."
tobble.sad "Is that good?" "그거 좋은 거야?"
quenby.happy "It's my best result so far. Now we only need grain." "지금까지 중에 최고 기록이야. 이제 곡식만 있으면 돼."
