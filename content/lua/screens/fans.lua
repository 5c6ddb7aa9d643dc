-- Who comes to the gate of the player's home, and why: each has a name and words of their own in the texts that begin with Fame_Fan.
local rewards = require "rewards"
local texts = require "texts"

local fans = {}

local ALL = 30          -- who come one after the other; then they come again
local WAYS = 2          -- to tell each reason, and who comes next
local ROW = 3           -- wins in a row that are talked of

--- What the player has done last, in each of the ways that make people come.
local function reasons()
    local piece, deed, wins = LuaGamePlayExport.GetNewestFurniture(), TaskExport.GetTaskProgress().latest, LuaGamePlayExport.GetRepeatWinNum()
    local all = { { "Level", math.max(GameLevelExport.GetReachedIndex() - 1, 1) } }
    if piece > 0 then all[#all + 1] = { "Piece", rewards.name(piece, 1) } end
    if deed ~= "" then all[#all + 1] = { "Deed", deed } end
    if wins >= ROW then all[#all + 1] = { "Row", wins } end
    return all
end

function fans.name(number) return texts.of("Fame_Fan_" .. (number - 1) % ALL + 1) end

--- Who the fan of that number is, with a reason to have come or words of their own: "Tilda the baker: I came because you've won level 12!"
function fans.words(number, hasReason)
    local who, all = "Fame_Fan_" .. (number - 1) % ALL + 1, reasons()
    local reason = all[math.random(#all)]
    return texts.of(who) .. ": " .. (hasReason and texts.of("Fame_Why_" .. reason[1] .. "_" .. math.random(WAYS), { what = reason[2] }) or texts.of(who .. "_Says"))
end

--- The words of one fan about another, who comes tomorrow.
function fans.announce(number, other) return texts.of("Fame_Tomorrow_" .. math.random(WAYS), { who = fans.name(number), other = fans.name(other) }) end

return fans
