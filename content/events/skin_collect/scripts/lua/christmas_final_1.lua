-- The tree lacks a top.
gatherRoundTree(hasMetPipwick() and pipwick or quenby, tobble, ferrow, pibbo)
tobble.happy "It's perfect. It only needs something on top." "완벽해. 꼭대기만 비었어."
ferrow "Something that shines, and fears nothing." "빛나고, 겁이 없는 것이라야지."
if hasMetPipwick() then
    pibbo "Why is everybody looking at Pipwick?" "왜 다들 핍윅을 봐?"
    pipwick.surprised "Announcing... I have made a star. It's my size. I've practised on a chair." "알립니다... 별을 만들었어요. 제 키만 해요. 의자에서 연습도 했고요."
else
    pibbo "Why is everybody looking at Quenby?" "왜 다들 퀸비를 봐?"
    quenby.surprised "Well... I've built a star. It's my size. I've practised on a chair." "그게... 별을 만들었어. 내 키만 해. 의자에서 연습도 했어."
end
ferrow "Up you go. I shall hold the ladder." "올라가라. 사다리는 내가 잡지."
sound "Story_Fanfare"
