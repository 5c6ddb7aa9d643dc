-- Winning in a row: each win brings one more gift into the next level, up to three. A defeat ends the row.
local events = require "events"

local counts, isWon = false, false      -- the level that is played counts; it is won

events.on("OnNotifyGameStart", function()
    counts, isWon = LuaGamePlayExport.IsRepeatWinOpen() and LuaGamePlayExport.IsCurLevelRepeatWin(), false
end)
events.on("OnNotifyGameResult", function(result) isWon = result.Result end)
events.on("OnBattleEnd", function()
    if counts and not isWon and LuaGamePlayExport.IsLevelCounted() then LuaGamePlayExport.ClearRepeatWinNum() end
    counts = false
end)
