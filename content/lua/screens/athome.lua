-- A piece of furniture in a room, beside the player, before it is theirs: how large it is, and what it is good for.
local guests = require "guests"
local panels = require "panels"
local rewards = require "rewards"
local texts = require "texts"

local BACK = { x = 0, y = -0.3, z = 0.9 }      -- where the player stands on their stage: there is room above them for the highest hat
local UNPAID = 0.45         -- how much is seen of a button that asks for more than the player has

local AtHome = panels.dialog { name = "AtHome" }

--- What one can do with it besides looking at it.
local function useOf(item)
    if not LuaGamePlayExport.CanMerge(item) then return "Wish_" .. item end
    return rewards.isSecret(item) and "AtHome_Merges_Secret" or texts.of("AtHome_Merges", { thing = rewards.nameOfFiner(item) })
end

--- @param offer The item, its price in coins, what the player would keep of theirs, which is below 0 for who can't pay yet, the part of the price that they have, and the function take, which tells whether it is on its way.
function AtHome:opened(offer)
    local info, isGift = {}, offer.price == 0
    LuaGamePlayExport.GetQmItemInfo(offer.item, info)
    self.offer = offer
    self:text("Sheet/Heading/Title", info.Name)
    self:picture("Sheet/Room/Thing", LuaGamePlayExport.GetItemPicture(offer.item))
    self:text("Sheet/About/Words", info.Des)
    self:text("Sheet/About/Use", useOf(offer.item))
    self:show("Sheet/About/Saved", not isGift)
    self:text("Sheet/About/Saved/Text", offer.keeps < 0 and texts.of("Shop_Missing", { coins = -offer.keeps }) or texts.of("AtHome_Keeps", { coins = offer.keeps }))
    UISliderExport.SetValue(self:find("Sheet/About/Saved"), offer.part)
    self:show("Sheet/About/Take", isGift)
    self:show("Sheet/About/Buy", not isGift)
    self:text("Sheet/About/Buy/Price/Amount", offer.price)
    self:glint("Sheet/About/Buy", offer.keeps >= 0)
    UIImageExport.SetImageColor(self:find("Sheet/About/Buy"), 1, 1, 1, offer.keeps >= 0 and 1 or UNPAID)
    guests.poseFree(self:find("Sheet/Room/Inside/Player"), offer.keeps >= 0 and "Happy" or "Idle", BACK)
    UITweenScaleExport.Play(self:find("Sheet/Room/Thing"), true, true)
end

local function take(self)
    if self.offer.take() then self:close() end
end

AtHome.clicks = { ["Sheet/About/Buy"] = take, ["Sheet/About/Take"] = take }

return AtHome
