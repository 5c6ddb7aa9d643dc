-- Winning in a row: each win brings one more gift into the next level, up to three. A defeat ends the row.
local events = require "events"
local texts = require "texts"

local streak = {}

local OPENS = 1000601       -- in tables/TableSystemUnlock.txt
local MOST_COUNTED = 3

local counts, isWon = false, false      -- the level that is played counts; it is won

events.on("OnNotifyGameStart", function()
    counts, isWon = LuaGamePlayExport.IsRepeatWinOpen() and LuaGamePlayExport.IsCurLevelRepeatWin(), false
end)
events.on("OnNotifyGameResult", function(result) isWon = result.Result end)
events.on("OnBattleEnd", function()
    if counts and not isWon and LuaGamePlayExport.IsLevelCounted() then LuaGamePlayExport.ClearRepeatWinNum() end
    counts = false
end)

--- Old levels from before winning in a row began get no gifts.
function streak.reaches(number)
    return LuaGamePlayExport.IsRepeatWinOpen() and number >= tonumber(SystemUnlockExport.GetInsideUnlockLevelName(OPENS))
end

--- What to say to somebody who has won so often in a row: which gifts the next level gets.
function streak.words(wins) return texts.of("item_Reward_" .. math.min(wins, MOST_COUNTED), { wins = wins }) end

--- What to say to somebody who has lost the row with a level.
function streak.lost() return texts.of("Streak_Lost", { wins = LuaGamePlayExport.GetRepeatWinNum() }) end

return streak
