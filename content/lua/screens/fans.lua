-- Who comes to the gate of the player's home, and why: each has a name and words of their own in the texts that begin with Fame_Fan.
local rewards = require "rewards"
local texts = require "texts"

local fans = {}

local ALL = 30          -- who come one after the other; then they come again
local WAYS = 2          -- to tell each reason, and who comes next
local ASKS = 4          -- ways to ask for a choice
local OWN = 2           -- things that only they say
local ROW = 3           -- wins in a row that are talked of

--- What the player has done last, in each of the ways that make people come.
local function reasons()
    local piece, deed, wins = 0, TaskExport.GetTaskProgress().latest, LuaGamePlayExport.GetRepeatWinNum()
    local all = { { "Level", math.max(GameLevelExport.GetReachedIndex() - 1, 1) } }
    if piece > 0 then all[#all + 1] = { "Piece", rewards.name(piece, 1) } end
    if deed ~= "" then all[#all + 1] = { "Deed", deed } end
    if wins >= ROW then all[#all + 1] = { "Row", wins } end
    return all
end

local said = {}         -- how often the player has heard each text

--- The first of the texts that the player has heard least, so that none comes again while others are left.
function fans.freshest(all)
    local best = all[1]
    for _, words in ipairs(all) do
        if (said[words] or 0) < (said[best] or 0) then best = words end
    end
    said[best] = (said[best] or 0) + 1
    return best
end

--- Who the fan of that number is, with words of their own, then with a reason to have come: "Tilda the baker: I came because you've won level 12!"
function fans.words(number)
    local who, all, known = "Fame_Fan_" .. (number - 1) % ALL + 1, {}, reasons()
    for own = 1, OWN do all[own] = texts.of(who .. "_Says_" .. own) end
    for way = 1, WAYS do
        for _, reason in ipairs(known) do all[#all + 1] = texts.of("Fame_Why_" .. reason[1] .. "_" .. way, { what = reason[2] }) end
    end
    return texts.of(who) .. ": " .. fans.freshest(all)
end

function fans.name(number) return texts.of("Fame_Fan_" .. (number - 1) % ALL + 1) end

--- The fan asks the player to choose what they want to be known for next.
function fans.ask(number)
    local all = {}
    for way = 1, ASKS do all[way] = texts.of("Fame_Choose_" .. way) end
    return fans.name(number) .. ": " .. fans.freshest(all)
end

--- The words of one fan about another, who comes tomorrow.
function fans.announce(number, other) return texts.of("Fame_Tomorrow_" .. math.random(WAYS), { who = fans.name(number), other = fans.name(other) }) end

return fans
