-- Mist on the quay, and a ghost that smells of vanilla.
fadeOut("A foggy evening" "안개 낀 저녁")
gatherRoundTree(quenby, tobble, ferrow, pibbo)
fadeIn()
quenby.happy "Boo!" "왁!"
tobble.sad "That's my tablecloth." "그거 내 식탁보잖아."
quenby.surprised "How did you know it was me?" "나인 줄 어떻게 알았어?"
tobble "You're eating." "먹고 있잖아."
ferrow "In my day a ghost had manners. And a ship." "나 때는 유령도 예의가 있었지. 배도 있었고."
pibbo.cheer "Bring pumpkins from the stages! The tree wants to be scary too." "스테이지에서 호박을 모아 줘! 나무도 무서워지고 싶대."
camera.zoom(0.5)
