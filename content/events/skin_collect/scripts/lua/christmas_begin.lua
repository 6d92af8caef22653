-- Snow, and one small fire that must not go out.
fadeOut("It has begun to snow" "눈이 내리기 시작했어요")
gatherRoundTree(hasMetPipwick() and pipwick or tamsin, tobble, pibbo, ferrow)
fadeIn()
if hasMetPipwick() then
    pipwick.cheer "Announcing: the frost market is open!" "알립니다! 서리 장터가 열렸습니다!"
    tobble.sad "Shouldn't you stand under something? You're a candle." "어디 들어가 있어야 하는 거 아니야? 넌 양초잖아."
    pipwick "I've been to nine winters, thank you. I only went out twice." "겨울만 아홉 번째예요. 꺼진 건 두 번뿐이고요."
else
    tamsin.cheer "The frost market is open, dears!" "얘들아, 서리 장터가 열렸단다!"
    tobble.sad "Shouldn't you wear a hat? Your icing will freeze." "모자 쓰셔야 하지 않아요? 크림이 얼겠어요."
    tamsin.happy "That's how it keeps its shape, dear." "그래서 모양이 안 무너지는 거란다."
end
ferrow "Hmph. Snow on deck. Somebody will have to enjoy it." "흥. 갑판에 눈이군. 누군가는 즐겨야겠지."
pibbo.happy "Gifts from the stages, please! The tree gets dressed first." "스테이지에서 선물을 모아 줘! 나무부터 꾸미자."
camera.zoom(0.5)
