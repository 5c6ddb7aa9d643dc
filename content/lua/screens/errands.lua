-- A scene of the story waits while the player does something in the garden: takes a thing away, walks to a mark, or cooks.
local clock = require "clock"
local events = require "events"
local panels = require "panels"
local popups = require "popups"
local story = require "story"
local texts = require "texts"

local SECONDS_UNTIL_PASS = 5

local Errand = panels.notice { name = "Errand" }
local Broadcast = panels.notice { name = "Broadcast" }
local Cooking = panels.screen { name = "Cooking" }

--- @param errand The key of its hint, where the thing or the hand is, and "skip", which does it for the player.
function Errand:opened(errand)
    self.errand = errand
    story.lend(true)
    self:text("Hint/Title", errand.hint)
    self:show("Thing", errand.thing ~= nil)
    self:show("Hand", errand.hand ~= nil)
    self:show("Pass", false)
    self.patience = clock.after(SECONDS_UNTIL_PASS, function() self:show("Pass", true) end)
end

function Errand:closed()
    clock.cancel(self.patience)
    story.lend(false)
end

Errand.clicks = { ["Pass"] = function(self) self.errand.skip() end }

--- A thing lies in the garden. A tap or a flick takes it away, and the scene goes on by itself.
events.on("OnGotoShowInteractableObject", function(thing)
    local function take()
        Errand:close()
        SoundEngineAudioServiceExport.Play("Collect")
        ChooseOneExport.LuaDestroyInteractableObject(thing.appearName, thing.disappearName, thing.disappearTime, thing.ShowTrailing, thing.objectTrailingName)
    end
    Errand:open { hint = thing.isClick and "Errand_Tap" or "Errand_Flick", thing = thing, skip = take }
    local place = Errand:find("Thing")
    UIWindowExport.SetWorldPosX(place, thing.x)
    UIWindowExport.SetWorldPosY(place, thing.y)
    UIWindowExport.SetWidth(place, thing.width)
    UIWindowExport.SetHeight(place, thing.height)
    Errand:show("Thing/Tap", thing.isClick)
    Errand:show("Thing/Flick", not thing.isClick)
    Errand:listen("Thing/Tap", "OnClick", take)
    if not thing.isClick then
        ChooseOneExport.InitInteractableObjectOnDrag(Errand:find("Thing/Flick"), thing.appearName, thing.disappearName, thing.disappearTime, thing.ShowTrailing, thing.objectTrailingName)
    end
end)
events.on("LeaveInteractableObjectSystem", function()
    SoundEngineAudioServiceExport.Play("Collect")
    Errand:close()
end)

--- The player walks to a mark by tapping the ground. In another window it lies elsewhere, and the event comes again.
events.on("ShowMoveToPositionSkipButton", function(_, x, y)
    if not Errand.isOpen then Errand:open { hint = "Errand_Walk", hand = true, skip = GameCinematicExport.SetGoalSkip } end
    UIWindowExport.SetWorldPosX(Errand:find("Hand"), x)
    UIWindowExport.SetWorldPosY(Errand:find("Hand"), y)
end)
events.on("StopMoveToPosition", function() Errand:close() end)

events.on("OpenDirectBroadcast", function() Broadcast:open() end)
events.on("CloseDirectBroadcast", function() Broadcast:close() end)

--- What goes into the pot can be taken out again. A dish that nobody knows is emptied.
function Cooking:opened(task)
    local info = {}
    TaskExport.GetFoodTaskInfo(info, task)
    self.shelf, self.wanted, self.pot, self.dish = {}, info.FoodNum, {}, nil
    for i, food in ipairs(info.FoodList) do
        self.shelf[i] = {}
        TaskExport.GetFoodMaterialInfo(self.shelf[i], food)
    end
    self:each("Sheet/Shelf/Food", self.shelf, function(card, food)
        card:picture("Icon", food.Texture)
        card:text("Name", food.Name)
        card:listen("", "OnClick", function() self:add(food) end)
    end)
    self:update()
end

function Cooking:add(food)
    if #self.pot == self.wanted then return end
    self.pot[#self.pot + 1] = food
    SoundEngineAudioServiceExport.Play("Collect")
    if #self.pot == self.wanted then self:taste() end
    self:update()
end

function Cooking:taste()
    local foods, found = {}, {}
    for i, food in ipairs(self.pot) do foods[i] = food.Id end
    if TaskExport.GetFoodRecipeId(found, foods) then
        self.dish = {}
        TaskExport.GetFoodRecipeInfo(self.dish, found.RecipeID)
        return
    end
    popups.refuse("Cooking_Odd")
    self.pot = {}
end

function Cooking:update()
    local places = {}
    for i = 1, self.wanted do places[i] = self.pot[i] or {} end
    self:each("Sheet/Pot/Place", places, function(place, food)
        place:show("Icon", food.Id ~= nil)
        if food.Id then place:picture("Icon", food.Texture) end
        place:listen("", "OnClick", function() self:remove(food) end)
    end)
    self:text("Sheet/Words", self.dish and self.dish.Name or texts.of("Cooking_Hint", { count = self.wanted }))
    self:enable("Sheet/Serve", self.dish ~= nil)
end

function Cooking:remove(food)
    for i, one in ipairs(self.pot) do
        if one == food then
            table.remove(self.pot, i)
            self.dish = nil
            return self:update()
        end
    end
end

function Cooking:serve(dish)
    self:close()
    clock.after(0, function() TaskExport.FinishFoodMakeTask(dish) end)
end

--- Whoever doesn't want to cook gets what the scene has in mind.
function Cooking:back() self:serve(0) end

Cooking.clicks = { ["Sheet/Serve"] = function(self) self:serve(self.dish.Id) end }

events.on("ShowMakeFood", function(task) Cooking:open(task) end)

--- Who skips the scene has nothing to do any more, and nothing stays there.
events.on("StorySkipped", function()
    if not Errand.isOpen then return end
    local thing = Errand.errand.thing
    if thing then ChooseOneExport.LuaDropInteractableObject(thing.appearName, thing.ShowTrailing and thing.objectTrailingName or "") end
    Errand:close()
end)

for _, ending in ipairs { "OnMainCinematicFinish", "OnMainCinematicStop" } do
    events.on(ending, function()
        Errand:close()
        Broadcast:close()
        Cooking:close()
    end)
end
