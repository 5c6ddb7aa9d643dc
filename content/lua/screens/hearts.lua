-- Hearts: how many there are, when the next one grows, and more of them for coins.
local events = require "events"
local host = require "host"
local panels = require "panels"
local popups = require "popups"
local purses = require "purses"
local texts = require "texts"

local COINS_A_HEART = 30

local Hearts = panels.dialog { name = "Hearts" }

function Hearts:loaded()
    self.purse = purses.of(self)
end

function Hearts:opened()
    self.purse:open()
    host.stand(self, purses.hearts().heart > 0 and "Idle_head1" or "Idle_5step")
end

function Hearts:heartsChanged(hearts)
    local missing = hearts.isInfinity and 0 or hearts.heart_max_count - hearts.heart
    self.price = missing * COINS_A_HEART
    self:picture("Sheet/Heart", hearts.isInfinity and "heart_endless" or "heart")
    self:show("Sheet/Heart/Count", not hearts.isInfinity)
    self:text("Sheet/Heart/Count", hearts.heart)
    self:text("Sheet/Message", hearts.isInfinity and texts.of("Hearts_Endless", { time = purses.time(hearts.infinityTime) })
        or missing == 0 and "Hearts_AllThere" or texts.of("Hearts_Next", { time = purses.time(hearts.timeRecoverNext) }))
    self:show("Sheet/Offer", missing > 0)
    self:show("Sheet/Ok", missing == 0)
    self:text("Sheet/Offer/Buy/Price/Amount", self.price)
end

Hearts.clicks = {
    ["Sheet/Ok"] = function(self) self:close() end,
    ["Sheet/Offer/Buy"] = function(self)
        local lacking = self.price - purses.owned().Coins
        if lacking > 0 then return popups.refuse(texts.of("Coins_Missing", { coins = lacking })) end
        PlayerHeartExport.RequestFillUpHeart(1, self.price)
        SoundEngineAudioServiceExport.Play("Heart")
        host.act(self, "Process_win")
    end,
}

events.on("OpenHearts", function()
    if not Hearts.isOpen then Hearts:open() end
end)

return Hearts
