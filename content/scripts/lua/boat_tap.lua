-- A fish takes a look at whoever looks at the sea.
local who, x, y = whoComes({25, 30, 26, 30, 25, 28}, tobble, quenby, pibbo)
local function leaps(animation)
    sound "Quay_Plop"
    playProp("curious_fish", 22, 28.2, animation) {Flip = true}
end
if who == pibbo then
    pibbo.gesture "wave1"
    pibbo.mutter("Hello, fish! A bun?" "안녕, 물고기야! 빵 먹을래?",
                 "Special offer! First bun free!" "특별 행사! 첫 빵은 공짜!")
    together(playProp("morsel", x, y, "toss1"), moveProp("morsel", 22, 28.2, 0.7))
    leaps "leap2"
    pibbo.gesture "happy1"
    return pibbo.mutter("Tell your friends!" "친구들한테도 소문내 줘!",
                        "Our first guest from below!" "바닷속 첫 손님이다!")
end
leaps "leap1"
if not who then return end
who.gesture "surprise1"
if who == tobble then
    tobble.mutter("That fish looked at me." "저 물고기가 날 쳐다봤어.", "It stared at me. Rudely." "나를 빤히 쳐다봤어.")
    leaps "leap1"
    tobble.mutter("Twice." "두 번이나.", "There! Again!" "봐! 또 그러잖아!")
else
    quenby.mutter("Let's not eat each other." "우리 서로 먹지 말자.",
                  "You're not lunch. Nor am I." "넌 점심 아니야. 나도 아니고.")
end
