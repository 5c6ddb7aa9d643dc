-- What a player loses with a level, in words.
local collect = require "collect"
local texts = require "texts"

local stakes = {}

--- "a heart, your row of 4 wins and 3 strawberries for the party"; nil when there is nothing to lose.
--- @param pieces A phrase for what the party would get, if it would get anything.
function stakes.name(hasHeart, wins, pieces)
    local all = {}
    if hasHeart then all[1] = texts.of("Lost_Heart") end
    if wins > 1 then all[#all + 1] = texts.of("Lost_Streak", { wins = wins }) end
    all[#all + 1] = pieces
    local last = table.remove(all)
    return #all > 0 and texts.of("Lost_And", { some = table.concat(all, ", "), last = last }) or last
end

--- The same for the level that is played.
function stakes.now(hasHeart)
    local wins = LuaGamePlayExport.GetRepeatWinStr() ~= "" and LuaGamePlayExport.GetRepeatWinNum() or 0
    local lost = {}
    LuaGamePlayExport.GetDqFailCollectData(lost)
    local count = math.min(lost.Panel2Text or 0, LuaGamePlayExport.GetFinishCollectFailNumber() - LuaGamePlayExport.GetFinishCollectDqNumber())     -- the party needs no more
    return stakes.name(hasHeart, wins, count > 0 and texts.of("Lost_Pieces", { count = count, things = collect.name(lost.CollectToolIcon, count) }) or nil)
end

return stakes
