-- The way into a level, and what follows its result.
local events = require "events"
local loading = require "loading"
local popups = require "popups"
local texts = require "texts"

local level = {}

local hasWon = false

--- Starts a level by its place on the road. Without a heart nobody plays.
--- Boosters are chosen as { plane = 1, bomb = 1, rainbow = 1 }.
function level.play(number, boosters)
    local hearts = {}
    PlayerHeartExport.UpdateHeart(hearts)
    if not hearts.isInfinity and hearts.heart < PlayerHeartExport.HeartConsumePerMatch() then
        return popups.toast(texts.of("Hearts_None", { minutes = math.ceil(hearts.timeRecoverNext / 60) }))
    end
    boosters = boosters or {}
    GameLevelExport.ChooseLevel(number)
    GameLevelExport.SetGameMode(0)
    GameLevelExport.SetOutSideItem(boosters.plane or 0, boosters.bomb or 0, boosters.rainbow or 0)
    LuaGamePlayExport.SetGameUseItems({}, 0, 0)
    GameLevelExport.RequestStartGame()
    loading.go("Battle")
end

local function toGarden()
    loading.go("Garden")
end

--- A lost level can go on for coins, as often as the player likes.
local function offerMoves(left)
    local offer = {}
    GameLevelExport.GetContinueStepTable(offer)
    local message = texts.of("Level_Continue", { left = left, moves = offer.add_step, coins = offer.dollar_cost })
    popups.ask(texts.of("Level_Lost"), message, function()
        if LuaGamePlayExport.ContinueStep(offer.dollar_cost) then return end
        popups.toast(texts.of("Gold_NotEnough"))
        offerMoves(left)
    end, toGarden)
end

events.on("OnNotifyGameStart", function() hasWon = false end)

events.on("OnNotifyGameResult", function(result)
    hasWon = result.Result
    if hasWon then return end
    local left = 0
    for _, target in ipairs(result.Target) do left = left + target.MaxCount - target.Count end
    offerMoves(left)
end)

--- None is left of the item that the player wants to use.
events.on("OnEnterBuyInsideItem", function()
    popups.toast(texts.of("Item_None"))
    LuaGamePlayExport.EnablePlayInput(true)
end)

--- Coins, stars and the next level are the player's by now.
events.on("OnBattleEnd", function()
    if not hasWon then return end
    hasWon = false
    local next = GameLevelExport.GetReachedIndex()
    if next > GameLevelExport.GetLastLevelIndex() then return toGarden() end
    popups.ask(texts.of("Level_Won"), texts.of("Level_Next"), function() level.play(next) end, toGarden)
end)

return level
