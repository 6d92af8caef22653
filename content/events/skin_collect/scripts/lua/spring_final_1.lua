-- Every branch is full but one.
gatherRoundTree(tamsin, pibbo, tobble, quenby)
quenby.cheer "All full of flowers! Only this one branch is free." "꽃으로 가득해! 이 가지 하나만 비었어."
tamsin "That one's mine, dears. I had a swing there when I was seven." "그건 내 자리란다. 일곱 살 때 거기에 그네가 있었지."
tobble.sad "A swing? That high? With nothing underneath?" "그네? 저 높이에? 밑에 아무것도 없는데?"
pibbo.happy "I've got a rope! Who goes first?" "밧줄은 내가 가져올게! 누가 먼저 탈래?"
tamsin.cheer "Age before beauty. Push!" "어른 먼저란다. 밀어 주렴!"
sound "Story_Fanfare"
