-- Winning in a row: each win brings one more gift into the next level, up to three. A defeat ends the row. Long rows have their prizes, each once.
local events = require "events"
local rewards = require "rewards"
local texts = require "texts"

local streak = {}

local MOST_GIFTS = 3        -- wins in a row that count for the next level
local ROUND = 5             -- every so many wins deserve a word
local WORDS = 54            -- up to so many wins each has words of its own in the catalogue; then they begin anew
local NEAR = 2              -- so many wins before a prize the player hears of it
local GIVEN = "Streak_Prize"        -- a note of the player's: for how long a row the last one was
local PRIZES = {            -- rows of tables/TableRewardGroup.txt
    { wins = 5, group = 37005 }, { wins = 10, group = 37010 }, { wins = 20, group = 37020 }, { wins = 30, group = 37030 },
    { wins = 40, group = 37040 }, { wins = 50, group = 37050 }, { wins = 75, group = 37075 }, { wins = 100, group = 37100 },
}

local counts, isWon = false, false      -- the level that is played counts; it is won

events.on("OnNotifyGameStart", function()
    counts, isWon = LuaGamePlayExport.IsRepeatWinOpen() and LuaGamePlayExport.IsCurLevelRepeatWin(), false
end)
events.on("OnNotifyGameResult", function(result) isWon = result.Result end)
events.on("OnBattleEnd", function()
    if counts and not isWon and LuaGamePlayExport.IsLevelCounted() then LuaGamePlayExport.ClearRepeatWinNum() end
    counts = false
end)

local function nextPrize()
    local given = tonumber(PlayerNotesExport.Get(GIVEN, "0"))
    for _, prize in ipairs(PRIZES) do
        if prize.wins > given then return prize end
    end
end

--- The prize that the row has just brought, as a row of tables/TableRewardGroup.txt; nil when there is none. It counts as given.
function streak.takePrize()
    local prize = nextPrize()
    if not prize or LuaGamePlayExport.GetRepeatWinNum() < prize.wins then return end
    PlayerNotesExport.Set(GIVEN, tostring(prize.wins))
    return prize.group
end

--- The next prize, as an aim of the panel "LevelWon"; nil when there is none.
function streak.aim()
    local prize, gifts, wins = nextPrize(), {}, LuaGamePlayExport.GetRepeatWinNum()
    if not prize or wins == 0 or not LuaGamePlayExport.IsRepeatWinOpen() then return end
    LuaRewardExport.GetRewardGroupInfo(prize.group, gifts)
    local best = gifts[1]
    return { piece = "cup", picture = LuaGamePlayExport.GetItemPicture(best.item_id), amount = rewards.amount(best.item_id, best.count), before = wins - 1, now = wins, needs = prize.wins }
end

--- Says how long the row is when it has brought something, or is a round number; else nothing.
function streak.praise(hasPrize)
    local wins = LuaGamePlayExport.GetRepeatWinNum()
    if not LuaGamePlayExport.IsRepeatWinOpen() then return end
    return (hasPrize or wins > 1 and (wins <= MOST_GIFTS or wins % ROUND == 0)) and texts.of("Streak_Prize", { wins = wins }) or nil
end

--- What to say to somebody who has won so often in a row: what is near, or what the neighbours say.
function streak.words(wins)
    local prize, gifts = nextPrize(), {}
    if prize and prize.wins - wins <= NEAR then
        LuaRewardExport.GetRewardGroupInfo(prize.group, gifts)
        local left = math.max(prize.wins - wins, 1)
        return texts.of(left == 1 and "Streak_Next" or "Streak_Near", { wins = wins, left = left, gift = rewards.phrase(gifts[1].item_id, gifts[1].count) })
    end
    if wins <= MOST_GIFTS then return texts.of("item_Reward_" .. wins, { wins = wins }) end
    return texts.of("Streak_" .. MOST_GIFTS + 1 + (wins - MOST_GIFTS - 1) % (WORDS - MOST_GIFTS), { wins = wins })
end

return streak
