-- Something groans again. It has another reason.
local who = whoComes({40, 46, 39, 48, 38, 47, 43, 46}, quenby)
if not who then return end
sound "Story_Rumble"
quenby.face "bottom_right"
quenby.mutter("Groaning again? I have oil." "또 끙끙대? 나 기름 있어.", "Sh. Here comes your oil." "쉿. 지금 기름 줄게.") {Duration = 1.8}
quenby.gesture("work1", 3)
wait(1.6)
sound "Story_Rumble"
quenby.gesture "surprise1"
quenby.mutter("Oh. That's my tummy." "아. 내 배에서 나는 소리네.", "Not the gate. Lunchtime!" "문이 아니었어. 점심시간이야!") {Duration = 1.8}
