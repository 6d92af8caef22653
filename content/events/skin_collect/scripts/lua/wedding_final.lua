-- "I do."
gatherRoundTree(hasMetPipwick() and pipwick or quenby, tobble, pibbo, tamsin, ferrow)
if hasMetPipwick() then
    pipwick.cheer "Announcing: they said yes! Both of them! At the same time!" "알립니다! 둘 다 \"네\"라고 했습니다! 동시에요!"
else
    quenby.cheer "They said yes! Both of them! At the same time!" "둘 다 \"네\"라고 했어! 동시에!"
end
effect("hearts", 33, 19)
sound "Story_Fanfare"
tobble.happy "I'm not crying. It's the onions." "우는 거 아니야. 양파 때문이야."
pibbo "There are no onions in a wedding cake." "웨딩 케이크엔 양파 안 들어가."
tobble.surprised "..." "..."
ferrow "Hm. It is a good cake. Nobody ask." "흠. 맛있는 케이크군. 아무도 묻지 마라."
tamsin.happy "And now the tree, dears. It has waited in its best dress." "자, 이제 나무 차례구나. 제일 예쁜 옷을 입고 기다렸단다."
