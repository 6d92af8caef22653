if statics.CheckCompleteMission("AREA01_FRONT") then
    effect("steam", 31, 35)
    pibbo.mutter("Mind the oven, it's hot!" "오븐 조심해, 뜨거워!",
                 "It smells of cinnamon." "시나몬 냄새가 나.",
                 "The next batch is nearly done." "다음 빵이 거의 다 됐어.",
                 "Who has licked the spoon?" "누가 숟가락을 핥았어?",
                 "Flour on my nose? Always." "코에 밀가루? 늘 묻어 있지.")
elseif statics.CheckCompleteMission("AREA01_ROOF") then
    pibbo.mutter("One day it will smell of cinnamon here." "언젠가 여기서 시나몬 냄새가 날 거야.",
                 "Listen! It doesn't drip any more." "들어 봐! 이제 물이 안 새.",
                 "A dry oven is a happy oven." "오븐은 뽀송해야 행복하지.",
                 "All it needs now is a pretty face." "이제 앞모습만 예쁘면 돼.")
else
    pibbo.mutter("One day it will smell of cinnamon here." "언젠가 여기서 시나몬 냄새가 날 거야.",
                 "Mind the loose planks!" "헐거운 판자 조심해!",
                 "Is that a window or a hole?" "저건 창문이야, 구멍이야?",
                 "A hundred nails, and it's as good as new." "못 백 개만 박으면 새집이야.")
end
