-- The party: won levels bring pieces for it, stage after stage, and each stage pays.
local activities = require "activities"
local host = require "host"
local level = require "level"
local panels = require "panels"
local purses = require "purses"
local rewards = require "rewards"
local start = require "start"
local texts = require "texts"

local PICTURES = {      -- of the pieces that stages want
    [50001] = "red", [50002] = "yellow", [50003] = "blue", [50004] = "green", [50005] = "pink",
    [50101] = "area", [50103] = "rainbow", [50104] = "plane", [50106] = "line_v", [50107] = "line_h",
}

--- How many there are of a gift: a single thing needs no number.
local function amount(text) return text == "x1" and "" or (text:gsub("^x", "")) end

local collect = {}
local Collect = panels.dialog { name = "Collect" }

--- Shows a piece, how many the player has, and what they are for. The description is that of LuaGamePlayExport.GetDqCollectData.
function collect.show(panel, path, stage)
    panel:picture(path .. "/Piece", PICTURES[stage.CollectToolIcon])
    panel:text(path .. "/Done/Text", stage.progress < 1 and stage.progressText or texts.of("Collect_Full"))
    panel:picture(path .. "/Gift/Icon", stage.CollectAwardIcon)
    panel:text(path .. "/Gift/Count", amount(stage.AwardNumber))
end

--- Shows on the panel of a won level what it has brought for the party. Tells whether it has.
function collect.showWon(panel, path)
    if not LuaGamePlayExport.ConvertBdSuccessTask() then return false end
    local before, now = {}, {}
    LuaGamePlayExport.GetOldCollectData(before)
    LuaGamePlayExport.GetDqCollectData(now)
    collect.show(panel, path, now)
    local bar = panel:find(path .. "/Done")
    UITweenSliderExport.Reset(bar, 1.2, before.progress, now.progress)
    UITweenSliderExport.Play(bar, true, true)
    return true
end

--- What so many of a piece are called: "strawberries".
function collect.name(piece, count)
    return texts.of((count == 1 and "Piece_" or "Piece_Several_") .. PICTURES[piece])
end

function Collect:loaded() self.purse = purses.of(self) end

function Collect:opened()
    self.purse:open()
    self:refresh()
    host.stand(self, "Idle_head2")
end

function Collect:refresh()
    local all = {}
    self.now = {}
    LuaGamePlayExport.GetAllCollectDate(all)
    LuaGamePlayExport.GetDqCollectData(self.now)
    self:text("Sheet/Message", all.DqCollectMessage)
    collect.show(self, "Sheet/Now", self.now)
    UISliderExport.SetValue(self:find("Sheet/Now/Done"), self.now.progress)
    table.remove(all.items)     -- the last one only ends it
    self:each("Sheet/Stages/All/Stage", all.items, function(view, stage)
        view:picture("Gift/Icon", stage.icon)
        view:text("Gift/Count", stage.finish and "" or amount(stage.awardNumber))
        view:show("Check", stage.finish)
        view:show("Halo", stage.canClock == true)
        UITweenScaleExport.SetEnabled(view.id, stage.canClock == true)
        UIImageExport.SetGrayEffectEnable(view:find("Gift/Icon"), stage.finish)
    end)
    self:text("Sheet/Take/Label", LuaGamePlayExport.CanGetCollectAward() and "Collect_Take" or "Level_Play")
    self:glint("Sheet/Take", LuaGamePlayExport.CanGetCollectAward())
end

--- Takes the gift, or goes where more pieces are.
Collect.clicks = { ["Sheet/Take"] = function(self)
    if not LuaGamePlayExport.CanGetCollectAward() then return self:giveWay(start, level.next()) end
    local gift = { picture = self.now.CollectAwardIcon, count = tonumber(self.now.AwardNumber:match("%d+")) }
    LuaGamePlayExport.GetCollectAward()
    LuaGamePlayExport.GetAwardPassedID()
    LuaGamePlayExport.SetAwardPassedIDOnNotReset(0)
    local coins = LuaGamePlayExport.GetCollectAwardLastNumber()
    LuaGamePlayExport.ResetCollectAwardLastNumber()
    self.purse:open { Coins = coins }
    rewards.show({ gift }, function()
        if coins > 0 then self.purse:take("Coins", coins) end
        if LuaGamePlayExport.CollectActiveOpen() then self:refresh() else self:close() end
    end, texts.of("Collect_Gift"))
    activities.update()
end }

activities.add(activities.COLLECTING, {
    open = function() Collect:open() end,
    isThere = LuaGamePlayExport.CollectActiveOpen,
    hasNews = LuaGamePlayExport.CanGetCollectAward,
    calls = LuaGamePlayExport.CanGetCollectAward,
})

return collect
