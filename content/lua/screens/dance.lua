-- The dance at the party: all leave the table, and the player leads. With each great present they learn another step; whoever calls one has
-- all of them do it with the next beat.
local clock = require "clock"
local music = require "music"
local panels = require "panels"
local popups = require "popups"
local sights = require "sights"
local texts = require "texts"

local BEAT = 60 / 116       -- seconds, of the tune at the coffee house. Steps and lights keep to it, too
local BEATS, LONGEST = 24, 32       -- of a dance for a present after the last call, and on the big night
local FIGURE = 4        -- beats, after each of which there is something to see
local THINGS = 20       -- that the party can have
local GROUPS = { 5, 6, 8 }          -- guests who can dance together: rows of tables/TableTaskPrefab.txt
local GROUP = 2200      -- the row before theirs
local CONFETTI = 10004      -- in tables/CommonEffectConfig.txt
local PLACES = { "Left", "Right", "Middle" }
local STEPS = {         -- states of their animator, after "Dance"; what flies about, one of the "effects" of sights.lua; and the stage of the party with which they learn it
    { name = "Sway", effect = "Hearts", stage = 1 }, { name = "Hop", effect = "Notes", stage = 5 }, { name = "Whirl", effect = "Petals", stage = 8 }, { name = "Twist", effect = "Notes", stage = 12 },
    { name = "Star", effect = "Stars", stage = 15 }, { name = "Glide", effect = "Stars", stage = 18 }, { name = "Rocket", effect = "Rocket", stage = 20 },
}

local Dance = panels.dialog { name = "CollectDance", sound = "Harp" }

--- @param party What is there: name, the key of what the dance is called; things, the number of the last one; guests, how many; isNight; isFeast
--- when it is for a present, and ends by itself; and the function after.
function Dance:opened(party)
    self.party, self.began, self.called = party, clock.now, 0
    self:text("Words", party.name)
    for number = 1, THINGS do
        local thing = self:find("Scene/Things/Part" .. number)
        UIImageExport.DisableOneSingleColor(thing)
        UIWindowExport.SetVisible(thing, number <= party.things)
    end
    self.dancers = GROUPS[1]
    for _, count in ipairs(GROUPS) do
        if count <= party.guests then self.dancers = count end
        self:show("Scene/Dancers" .. count, false)
    end
    clock.later(function() self:show("Scene/Dancers" .. self.dancers, true) end)     -- whoever leaves the stage of portraits darkens it
    SoundEngineAudioServiceExport.Play("Music_Coffee")
    self:offer()
    self:figure(0)
end

--- A button for each step that they know, and one for the next that they will learn.
function Dance:offer()
    local steps = {}
    for _, step in ipairs(STEPS) do
        steps[#steps + 1] = step
        if step.stage > self.party.things then break end
    end
    self:each("Steps/Step", steps, function(button, step)
        local isKnown = step.stage <= self.party.things
        button:text("Label", isKnown and "Party_Step_" .. step.name or "?")
        button:picture("", isKnown and "button_blue" or "button_orange")
        button:glint("", self.party.isFeast and step.stage == self.party.things)
        button:listen("", "OnClick", function()
            if isKnown then return self:call(step) end
            popups.tip(button.id, texts.of("Party_Step_Later", { dance = texts.of("Party_Dance_" .. step.stage) }))
        end)
    end)
end

--- With the next beat all do the step.
function Dance:call(step)
    clock.cancel(self.calling)
    SoundEngineAudioServiceExport.Play("Tock")
    self.calling = clock.after(BEAT - (clock.now - self.began) % BEAT, function()
        self.called = self.beat
        OuesideLevelGuideExport.AllDo(GROUP + self.dancers, "Dance" .. step.name)
        for i, place in ipairs(PLACES) do
            clock.after((i - 1) * BEAT, function() self:burst(place, step.effect) end)
        end
    end)
end

--- Petals fly and notes rise; on the big night there are rockets, too.
function Dance:figure(beat)
    self.beat = beat
    if self.party.isFeast and beat >= self.called + (self.party.isNight and LONGEST or BEATS) then return self:close() end
    if beat % (2 * FIGURE) == 0 then UIEffectExport.PlayByID(self:find("Scene/Confetti"), CONFETTI, 0, false, "") end
    if self.party.isNight then UITweenScaleExport.Play(self:find("Scene/Things/Part" .. self.party.things), true, true) end
    for i, place in ipairs(PLACES) do
        if self.party.isNight then
            clock.after(i * BEAT, function() self:burst(place, "Rocket") end)
        elseif i < #PLACES then
            self:burst(place, "Notes")
        end
    end
    self.coming = clock.after(FIGURE * BEAT, function() self:figure(beat + FIGURE) end)
end

function Dance:burst(place, effect)
    if not self.isOpen then return end
    UIEffectExport.PlayByID(self:find("Scene/" .. place), sights.effects[effect], 0, false, "")
    if effect == "Rocket" then SoundEngineAudioServiceExport.Play("Firework") end
end

function Dance:closed()
    clock.cancel(self.coming)
    clock.cancel(self.calling)
    music.goOn()
end

--- The guests may wear something else at the next one. Only now others can stand on their stage.
function Dance:gone()
    OuesideLevelGuideExport.ForgetPics()
    self.party.after()
end

Dance.clicks = { ["Leave"] = function(self) self:close() end }

return Dance
