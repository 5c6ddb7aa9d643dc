-- A lost level can go on for coins, as often as the player likes.
local events = require "events"
local host = require "host"
local level = require "level"
local panels = require "panels"
local popups = require "popups"
local purses = require "purses"
local stakes = require "stakes"
local start = require "start"
local texts = require "texts"

local TOOLS = { [100] = 101, [101] = 102, [102] = 103 }        -- each in tables/ItemBase.txt, and what opens it in tables/TableSystemUnlock.txt
local SHEET_PARTS = { "Message", "Goals", "Lost", "Offer", "Buy" }
local FORM = { top = 84, gap = 26, bottom = 84, beside = { Lost = true, Offer = true, Buy = true } }

local MoreMoves = panels.dialog { name = "MoreMoves", sound = "NoMoves" }

function MoreMoves:loaded()
    self.purse = purses.of(self)
end

--- Who buys moves may win with what they have already. Secret levels have no tools, and old ones those that they had at first.
local function hasTools()
    if GameLevelExport.CurrentLevelIsEgg() then return false end
    for tool, opens in pairs(TOOLS) do
        if SystemUnlockExport.CheckOutLevelGuide(opens) and LuaGamePlayExport.GetItemsCountWithID(tool) > 0 then return true end
    end
    return false
end

--- @param missing A list of targets that are not reached, each with its ID and count; "count" is all of it.
function MoreMoves:opened(missing)
    self.missing = missing
    self.number = level.current()
    self.offer = {}
    GameLevelExport.GetContinueStepTable(self.offer)
    local atStake = GameLevelExport.CurrentLevelIsEgg() and 0 or PlayerHeartExport.HeartConsumePerMatch()
    self.purse:open(nil, atStake)        -- the level has taken it, and gives it back when it is won
    self:text("Sheet/Offer/Flower/Count", "+" .. self.offer.add_step)
    self:text("Sheet/Buy/Price/Amount", self.offer.dollar_cost)
    self:show("Sheet/Offer/Tools", hasTools())
    local lost = stakes.now(atStake > 0 and not purses.hearts().isInfinity)
    self:show("Sheet/Lost", lost ~= nil)
    if lost then self:text("Sheet/Lost", texts.of("Level_Stake", { what = lost })) end
    local info = level.info(self.number)
    self:text("Sheet/Message", level.encourage("Missing", info, missing.count))
    level.showGoals(self, "Sheet/Goals", info, function(target) return missing[target.ID] end)
    host.stand(self, "Idle_5step")
end

function MoreMoves:fit() host.lay(self, SHEET_PARTS, FORM) end

MoreMoves.clicks = { ["Sheet/Buy"] = function(self)
    if not LuaGamePlayExport.ContinueStep(self.offer.dollar_cost) then
        return popups.refuse(texts.of("Coins_Missing", { coins = self.offer.dollar_cost - purses.owned().Coins }))
    end
    events.raise("LevelGoesOn")
    self:close()
end }

--- The level is lost. It can be played anew.
function MoreMoves:back()
    self:giveWay(start, self.number, self.missing.count)
end

events.on("OnNotifyGameResult", function(result)
    if result.Result then return end
    local missing = { count = 0 }
    for _, target in ipairs(result.Target) do
        local left = target.MaxCount - target.Count
        if left > 0 then missing[tostring(target.ID)] = left end
        missing.count = missing.count + math.max(0, left)
    end
    if result.NeedReload then return start:open(level.current(), missing.count) end      -- nothing on the board can be moved any more, however many moves there are
    MoreMoves:open(missing)
end)

return MoreMoves
