-- Without water one sees who lives in the fountain.
local isBroken = statics.GetObjectAnimationName "FOUNTAIN" == "Idle_1"
local who = whoComes({28, 28, 28, 29, 27, 28}, pibbo, tobble, quenby)
if who then who.face "bottom_right" end
if who and isBroken then
    who.gesture "wave1"
    who.mutter("Hello? Any water in there?" "여보세요? 안에 물 있어요?",
               "Anybody home? Any water?" "누구 없어요? 물은요?")
end
meanwhile(playProp("bathing_frog", 30, 27, isBroken and "peek1" or "bath1", isBroken and 1 or 2) {
    DetailPosition = isBroken and "0,30,0" or "0,22,0"})
sound "Quay_Croak"
wait(1)
if not who then return end
who.gesture "surprise1"
if isBroken then
    who.mutter("Oh. I didn't know you were in." "앗, 계신 줄 몰랐어요.",
               "Sorry! Wrong fountain." "죄송해요! 분수를 착각했어요.")
else
    who.mutter("He was still rinsing." "아직 헹구는 중이었대.",
               "Eyes shut, everybody!" "다들 눈 감아!",
               "Who took his bath away?" "누가 목욕물을 뺐어?")
end
