-- Whoever digs deep enough finds out how the sea was built.
local who, x, y = whoComes({32, 28, 33, 28, 32, 29, 34, 28}, quenby)
if not who then return end
quenby.face "bottom_right"
quenby.gesture("work1", 4)
wait(0.7)
effect("dust", x + 0.5, y - 1)
wait(1.3)
sound "Story_Pebble"
playProp("keepsake", x + 0.5, y - 1, "appear1") {SkinName = "screw"}
prop("keepsake", x + 0.5, y - 1) {SkinName = "screw"}
quenby.gesture "surprise1"
quenby.mutter("A screw! Who built the sea?" "나사다! 바다는 누가 조립했지?",
              "Left over! The sea still works." "나사가 남네! 바다는 멀쩡한데.")
