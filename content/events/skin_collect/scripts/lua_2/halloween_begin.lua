-- On the hill the owls come first.
fadeOut("As it gets dark on the hill" "언덕에 어둠이 내리면")
gatherRoundTree(wendel, tobble, pipwick)
fadeIn()
tobble.surprised "Something said hoo!" "누가 부엉 했어!"
wendel "Um. That's Beatrice. She's an owl." "음. 베아트리스야. 부엉이야."
pipwick "Announcing: Beatrice! She has brought friends, and no hats." "알립니다! 베아트리스입니다! 친구는 데려왔는데 모자가 없대요."
tobble "Hats I can do. I'm not scared of hats." "모자는 내가 만들게. 모자는 안 무서워."
camera.zoom(0.5)
