-- The boat lands, and the camera flies over what is left of the town.
together(camera.cut(24, 30), camera.zoom(0.1, 0))
together(build "BOAT", sound "Story_Boat_Horn")
pibbo.enter(26, 30, "top_right")
tobble.enter(26, 29, "top_right")
tobble.slide(27, 28, 0.4)
tobble.slide(26, 29, 0.4)
tobble.sad "Is the ground still moving, or is that me?" "땅이 아직도 흔들려. 아니면 내가 흔들리는 건가?"
pibbo.happy "Saffron Quay! Smell that sea air, Tobble!" "사프란 부두다! 바다 냄새 좀 맡아 봐, 토블!"
together(camera.to(27, 38, 2), camera.zoom(2 / 3, 2))    -- the usual view
camera.to(38, 32, 2.5)
together(camera.to("DOOR", 1.5), pibbo.walk(28, 33), tobble.walk(28, 32))
tobble.surprised "That's the bakery? It has a tree growing out of it." "저게 빵집이야? 벽에서 풀이 자라는데?"
pibbo.cheer "A key! Now we only need a door." "열쇠는 있어! 이제 문만 찾으면 돼."
tobble "Every batch we bake earns a star. I think we'll need a few." "빵을 구울 때마다 별을 하나씩 받잖아. 꽤 많이 필요하겠어."
stays(pibbo, 28, 33, "top_right")
stays(tobble, 28, 32, "top_right")
camera.home(31, 33)
announce "AREA01_ABORTWORK_BROKENWOOD"
