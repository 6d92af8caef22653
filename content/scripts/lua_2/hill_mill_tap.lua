-- The largest spoon on the hill has a manager.
local who = whoComes({40, 31, 39, 31, 41, 31, 40, 32}, quenby, tobble, pibbo)
if not who then return quenby.muse() end
if who == quenby then
    quenby.gesture "cheer1"
    quenby.mutter("It stirs. I'm the management." "젓는 건 쟤고, 난 사장이야.",
                  "Faster! No, not that fast!" "더 빨리! 아니, 그렇게 말고!")
else
    who.mutter("I'm getting dizzy for the jam." "잼 대신 내가 어지러워.")
end
