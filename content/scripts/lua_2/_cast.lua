-- Those who live in Orchard Hill.
pibbo = actor "CHAR_PIBBO_2"
tobble = actor "CHAR_TOBBLE_2"
quenby = actor "CHAR_QUENBY_2"
tamsin = actor "NPC_TAMSIN_2"
ferrow = actor "NPC_FERROW_2"
pipwick = actor "NPC_PIPWICK_2"
wendel = actor "NPC_WENDEL_2"

-- What they think of when nobody is near the thing in question
function pibbo.muse()
    pibbo.gesture "idle2"
    pibbo.think("What else needs mending?" "또 고칠 게 없나?",
                "I can see the bakery from here." "여기서 빵집이 보여.")
end
function tobble.muse()
    tobble.gesture "idle2"
    tobble.think("Did I turn the oven off?" "오븐을 껐던가?",
                 "Wasps. There will be wasps." "말벌. 분명 말벌이 올 거야.")
end
function quenby.muse()
    quenby.gesture "idle2"
    quenby.think("A machine that licks spoons..." "숟가락 핥는 기계라...",
                 "Eleven apples is a snack." "사과 열한 개는 간식이지.")
end

-- Under a tree with a ladder: one apple is a present, two are an opinion.
function standUnderApples(cells)
    local who, x, y = whoComes(cells, pibbo, tobble, quenby)
    meanwhile(playProp("apple", x or cells[1], y or cells[2], "drop1"))
    wait(0.6)
    sound "Hill_Bonk"
    if not who then return end
    who.gesture "surprise1"
    wait(0.3)
    who.mutter "Thank you, tree!" "고마워, 나무야!" {Duration = 1}
    sound "Hill_Bonk"
    who.gesture "surprise1"
    wait(0.8)
    who.mutter("...One was enough." "...하나면 되는데.")
end
