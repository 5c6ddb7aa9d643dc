-- Pieces for the player's home that hidden things lead to, so that each is new to the player.
local rewards = require "rewards"

local prizes = {}

local PIECES, LATER = { 34031, 34032, 34033, 34034, 34035, 34036, 34037 }, 34030       -- rows of tables/TableRewardGroup.txt
local COINS = 34021     -- for whoever has a secret's own piece already

--- The next one: a row.
--- @param isGarden It is for all of a garden: that brings the last of them first, so that both promise something else.
function prizes.next(isGarden)
    for i = 1, #PIECES do
        local piece = PIECES[isGarden and #PIECES + 1 - i or i]
        if not LuaGamePlayExport.HasHadFurniture(rewards.best(piece).item_id) then return piece end
    end
    return LATER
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
