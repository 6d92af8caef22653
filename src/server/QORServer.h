#pragma once

#include "server/calls/AccountCalls.h"
#include "server/calls/CampaignCalls.h"
#include "server/calls/FriendCalls.h"
#include "server/calls/LoginCalls.h"
#include "server/calls/PaymentCalls.h"
#include "server/calls/PlatformCalls.h"
#include "server/calls/PlayerCalls.h"
#include "server/calls/QuestCalls.h"
#include "server/calls/RaceCalls.h"
#include "server/calls/RankingCalls.h"
#include "server/calls/RewardCalls.h"
#include "server/calls/ServiceCalls.h"
#include "server/calls/TeamCalls.h"
#include "server/calls/WorldCalls.h"

// Every call of the game server in its plain form: one row each, in calls/. The game calls through Server. Where Server
// has a form of its own under the same name, the plain one is QORServer::payment_cash_accept(...).
struct QORServer : AccountCalls,
                   CampaignCalls,
                   FriendCalls,
                   LoginCalls,
                   PaymentCalls,
                   PlatformCalls,
                   PlayerCalls,
                   QuestCalls,
                   RaceCalls,
                   RankingCalls,
                   RewardCalls,
                   ServiceCalls,
                   TeamCalls,
                   WorldCalls {};
