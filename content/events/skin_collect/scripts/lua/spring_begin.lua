-- The old tree wakes up, and everybody has a plan for its branches.
fadeOut("The first warm morning" "따뜻한 첫 아침")
gatherRoundTree(quenby, tobble, pibbo, tamsin)
fadeIn()
quenby.cheer "The old tree is awake! It's got buds on it!" "늙은 나무가 깼어! 꽃눈이 났어!"
tobble "It's a tree. It doesn't know that it's a party." "나무잖아. 잔치인 줄도 모를걸."
tamsin.happy "Oh, it knows, dear. It has listened to this square for ninety years." "알고말고, 얘야. 구십 년 동안 이 광장 얘기를 다 들었단다."
pibbo.surprised "Everything? Even my singing?" "전부요? 제 노래도요?"
tamsin "It still lost its leaves that autumn. I wouldn't worry." "그해 가을에도 잎만 졌단다. 걱정 말렴."
pibbo.cheer "Let's dress it up! Every blossom from the stages is for the tree!" "예쁘게 꾸며 주자! 스테이지에서 피운 꽃은 모두 나무한테!"
camera.zoom(0.5)
