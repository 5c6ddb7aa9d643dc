-- Presents that nobody asks for: some of a new tool before the first level with it, looks of the garden that have been earned, clothes of levels
-- that brought none when the player won them, and what was still on its way when the game ended.
local activities = require "activities"
local events = require "events"
local host = require "host"
local looks = require "looks"
local panels = require "panels"
local places = require "places"
local purses = require "purses"
local rewards = require "rewards"
local texts = require "texts"

local LOOKS = 35000     -- and the number of a look: the reward group that brings it

--- Levels that once brought no clothes, each with the reward group that makes up for that.
local CLOTHES = {
    [14] = 38041, [22] = 39022, [25] = 39025, [28] = 39028, [35] = 39035, [36] = 38042, [44] = 39044, [52] = 38043,
    [58] = 38044, [64] = 38045, [65] = 39065, [67] = 38046, [72] = 38047, [74] = 38048, [78] = 38049,
}

local NewTool = panels.dialog { name = "NewTool", sound = "Reward" }

function NewTool:loaded()
    self.purse = purses.of(self)
end

--- @param gift What has come: item_id and count.
--- @param look The look that it is, with "id" and "gardenId"; nil for a tool, which others may follow.
function NewTool:opened(gift, look)
    local item = {}
    self.look, self.isVisiting = look, false
    self:text("Sheet/Thanks/Label", look and "Task_Look" or "Lovely!")
    LuaGamePlayExport.GetQmItemInfo(gift.item_id, item)
    self.purse:open()
    self:text("Sheet/Heading/Title", item.Name)
    self:picture("Sheet/Item/Icon", LuaGamePlayExport.GetItemPicture(gift.item_id))
    -- Players begin with some of each tool: the level will show all of them.
    self:text("Sheet/Item/Count", rewards.amount(gift.item_id, look and gift.count or LuaGamePlayExport.GetItemsCountWithID(gift.item_id)))
    self:text("Sheet/Words", item.Des)
    host.stand(self, "Process_win")
end

NewTool.clicks = {
    ["Sheet/Thanks"] = function(self)
        self.isVisiting = self.look ~= nil
        self:close()
    end,
}

local visited       -- the look for which the player comes to another garden

--- The player stands before what can have the look, and chooses.
local function visit(look)
    if look.gardenId == GardenExport.LuaGetCurrGardenId() then
        local known = {}
        TaskExport.LuaGetSkinTable(look.id, known)
        looks.wanted = look.id
        return TaskObjectExport.OfferSkins(known.taskId, TaskExport.LuaGetPrefabIdWithSkinId(look.id))
    end
    visited = look
    LuaGamePlayExport.SetMapPointGarden(tostring(look.gardenId))
    LuaGamePlayExport.EnterMapPointGarden()
end

--- Who came past several levels at once gets all tools before the next one. Whatever else wants to open waits for them.
function NewTool:gone()
    if self.isVisiting then return visit(self.look) end
    if not self.look and SystemUnlockExport.CheckSystemUnlockReward() then return end
    activities.goOn()
end

--- It is the player's before he sees it: whoever leaves now has lost nothing.
events.on("OnShowClaimInsideItem", function(part, group)
    local gifts = {}
    SystemUnlockExport.AddSystemUnlock(part)
    LuaRewardExport.GetRewardGroupInfo(group, gifts)
    NewTool:open(gifts[1])
end)

--- The looks of the gardens that come as items: see TaskExport.LuaGetBagSkinReddots.
local function earnedLooks()
    local all = {}
    TaskExport.LuaGetBagSkinReddots(all)
    return all
end

--- A look comes as soon as the player has done all that it waits for.
local function bringLooks()
    for _, look in ipairs(earnedLooks()) do
        local known, lacking = {}, {}
        TaskExport.LuaGetSkinTable(look.id, known)
        TaskExport.LuaGetBagSkinConditions(look.id, lacking)
        if known.count == 0 and #lacking == 0 then LuaRewardExport.ReqLevelReward(LOOKS + look.id, {}, true) end
    end
end

local waiting = {}      -- looks that have come, and are to be shown

--- A new look is shown once, at a quiet moment in the garden.
local function showLooks()
    for _, look in ipairs(earnedLooks()) do
        if look.reddot and not waiting[look.id] then
            waiting[look.id] = true
            activities.present(function()
                local gifts = {}
                TaskExport.LuaSetBagSkinReddot(look.id)
                LuaRewardExport.GetRewardGroupInfo(LOOKS + look.id, gifts)
                NewTool:open(gifts[1], look)
            end)
        end
    end
end

local function bringClothes()
    for number, group in pairs(CLOTHES) do
        local gifts = {}
        LuaRewardExport.GetRewardGroupInfo(group, gifts)
        local isMissing = number < GameLevelExport.GetReachedIndex() and LuaGamePlayExport.GetItemsCountWithID(gifts[1].item_id) == 0
        if isMissing then LuaRewardExport.ReqLevelReward(group, {}, true) end
    end
end

events.on("OnBagSkinsReddotRefresh", bringLooks)
events.on("OnBagSkinsReddotChange", showLooks)
places.entered(function(place)
    if place ~= "Garden" then return end
    if visited then
        local look = visited
        visited = nil
        activities.present(function()
            if look.gardenId == GardenExport.LuaGetCurrGardenId() then visit(look) else activities.update() end
        end, true)
    end
    bringLooks()
    showLooks()
    bringClothes()
end)

events.on("OnParcelsArrived", function(things)
    if #things > 0 then activities.present(function() rewards.showItems(things, activities.goOn, texts.of("Parcel_Title")) end) end
end)
