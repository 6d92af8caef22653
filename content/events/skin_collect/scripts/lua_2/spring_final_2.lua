-- Somebody would like to move in.
gatherRoundTree(wendel, quenby, pibbo)
wendel.happy "Um. My bees like it here. They'd like to move in." "음. 내 벌들이 여기가 좋대. 이사 오고 싶대."
quenby "Do they pay rent?" "집세는 낸대?"
wendel "In honey." "꿀로."
quenby.greedy "Welcome home, dear neighbours!" "어서 오세요, 이웃님들!"
sound "Story_Fanfare"
