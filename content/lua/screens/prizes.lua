-- Pieces for the player's home that hidden things lead to, so that each is new to the player.
local rewards = require "rewards"

local prizes = {}

local PIECES, LATER = { 34031, 34032, 34033, 34034, 34035, 34036, 34037 }, 34030       -- rows of tables/TableRewardGroup.txt
local COINS = 34021     -- for whoever has a secret's own piece already
local PROMISED = "Prizes_Promised"      -- a note of the player's: what they have read that comes, such as "0:34031 34101:34037" for three finds and for all of the garden whose own gift is 34101

--- The rows that were promised, by what for.
local function promises()
    local rows = {}
    for aim, row in PlayerNotesExport.Get(PROMISED, ""):gmatch("(%d+):(%d+)") do rows[tonumber(aim)] = tonumber(row) end
    return rows
end

local function promise(rows)
    local words = {}
    for aim, row in pairs(rows) do words[#words + 1] = aim .. ":" .. row end
    PlayerNotesExport.Set(PROMISED, table.concat(words, " "))
end

local function aimOf(isGarden) return isGarden and TaskExport.GetCurGardenReward() or 0 end

local function isNew(row) return not LuaGamePlayExport.HasHadFurniture(rewards.best(row).item_id) end

--- The first that the player has never had and that nothing else leads to.
local function choose(isGarden, promised)
    local taken = {}
    for _, row in pairs(promised) do taken[row] = true end
    for i = 1, #PIECES do
        local piece = PIECES[isGarden and #PIECES + 1 - i or i]
        if not taken[piece] and isNew(piece) then return piece end
    end
    return LATER
end

--- The next one: a row. What the player has read of it holds, unless they have it by now: chests used to bring these pieces, too.
--- @param isGarden It is for all of a garden: that brings the last of them first.
function prizes.next(isGarden)
    local rows, aim = promises(), aimOf(isGarden)
    if not rows[aim] or not isNew(rows[aim]) then
        rows[aim] = choose(isGarden, rows)
        promise(rows)
    end
    return rows[aim]
end

--- The same when the player has earned it: another one comes next.
function prizes.take(isGarden)
    local row, rows = prizes.next(isGarden), promises()
    rows[aimOf(isGarden)] = nil
    promise(rows)
    return row
end

--- What a secret brings whose own gift is the row: that row, or one with coins and another one with a chest for who has had its piece.
function prizes.of(row)
    local gifts = {}
    LuaRewardExport.GetRewardGroupInfo(row, gifts)
    for _, gift in ipairs(gifts) do
        if LuaGamePlayExport.HasHadFurniture(gift.item_id) then return COINS, LATER end
    end
    return row
end

return prizes
