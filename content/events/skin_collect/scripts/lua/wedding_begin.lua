-- Two hedgehogs, one cake, and nobody who dares to hug them.
fadeOut("The day has come" "드디어 그날이에요")
gatherRoundTree(pibbo, tobble, quenby, tamsin)
fadeIn()
tamsin.happy "A wedding under the old tree! My grandmother danced here, dears." "늙은 나무 아래 결혼식이라니! 우리 할머니도 여기서 춤추셨단다."
tobble.sad "I have to hug the groom. He's a hedgehog." "신랑을 안아 줘야 하는데, 고슴도치야."
quenby.cheer "I've built you a hugging machine! It has oven gloves." "포옹 기계를 만들었어! 오븐 장갑도 끼웠어."
pibbo.happy "Every stage you clear rings the bells. Let the whole coast hear it!" "스테이지를 깰 때마다 종이 울려. 온 바닷가에 들리게 해 줘!"
camera.zoom(0.5)
