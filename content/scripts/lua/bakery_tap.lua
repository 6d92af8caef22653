if statics.CheckCompleteMission("AREA01_FRONT") then
    pibbo.mutter("Mind the oven, it's hot!" "오븐 조심해, 뜨거워!", "It smells of cinnamon." "시나몬 냄새가 나.")
else
    pibbo.mutter("One day it will smell of cinnamon here." "언젠가 여기서 시나몬 냄새가 날 거야.", "Mind the loose planks!" "헐거운 판자 조심해!")
end
