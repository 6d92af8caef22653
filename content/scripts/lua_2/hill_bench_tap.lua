-- Grandmother did her waiting here. Pibbo practises.
if not whoComes({28, 29, 30, 28, 31, 30, 28, 28}, pibbo) then return pibbo.muse() end
if statics.CheckCompleteMission("HILL_BENCH") then
    wait(1.5)
    pibbo.mutter("Sitting still: one, two... done!" "가만히 있기. 하나, 둘... 끝!",
                 "Am I waiting right?" "나 제대로 기다리고 있어?",
                 "Ferrow makes this look easy." "페로우 선장님은 쉽게 하시던데.")
else
    pibbo.mutter("It still thinks it's a bench." "얘는 아직도 자기가 벤치인 줄 알아.")
end
