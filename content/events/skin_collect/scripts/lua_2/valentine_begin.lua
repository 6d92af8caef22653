-- The post comes up the hill by tram.
fadeOut("The post comes by tram" "편지가 트램을 타고 왔어요")
gatherRoundTree(pipwick, wendel, pibbo)
fadeIn()
pipwick.cheer "Announcing: thank-you letters! One for each stage you clear." "알립니다! 감사 편지입니다! 스테이지를 깰 때마다 한 통씩 드려요."
wendel.surprised "Um. This one only says \"um\"." "음. 이건 \"음\"이라고만 적혀 있어."
pibbo.happy "That's the one you wrote to me." "그거 네가 나한테 쓴 거잖아."
camera.zoom(0.5)
