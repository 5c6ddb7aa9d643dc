-- More of an item that is used up while a level is played.
local events = require "events"
local host = require "host"
local panels = require "panels"
local popups = require "popups"
local purses = require "purses"
local texts = require "texts"

local FIRST_ITEM = 100

local ItemShop = panels.dialog { name = "ItemShop" }

function ItemShop:loaded()
    self.purse = purses.of(self)
end

--- @param offer The number of the offer, in tables/TableCommodity.txt.
function ItemShop:opened(offer)
    local goods, things, item = {}, {}, {}
    SystemUnlockExport.GetCommodityInfo(offer, goods)
    LuaRewardExport.GetRewardGroupInfo(goods.reward_id, things)
    LuaGamePlayExport.GetQmItemInfo(things[1].item_id, item)
    self.offer, self.price = offer, goods[1].cost
    self.purse:open()
    self:text("Sheet/Heading/Title", item.Name)
    self:picture("Sheet/Item/Icon", LuaGamePlayExport.GetItemIcon(things[1].item_id))
    self:text("Sheet/Item/Count", things[1].count)
    self:text("Sheet/Words", item.Des)
    self:text("Sheet/Buy/Price/Amount", self.price)
    host.stand(self, "Idle_head2")
end

--- The board waits until the player has decided.
function ItemShop:back()
    self:close()
    LuaGamePlayExport.EnablePlayInput(true)
end

ItemShop.clicks = { ["Sheet/Buy"] = function(self)
    local lacking = self.price - purses.owned().Coins
    if lacking > 0 then return popups.refuse(texts.of("Coins_Missing", { coins = lacking })) end
    LuaGamePlayExport.BuyInsideItemStep(self.offer)
    SoundEngineAudioServiceExport.Play("Buy")
    self:close()
end }

events.on("OnEnterBuyInsideItem", function(offer) ItemShop:open(offer) end)
events.on("OnNotifyShowBuySingleItemBattle", function(item) ItemShop:open(item - FIRST_ITEM + 1) end)

return ItemShop
