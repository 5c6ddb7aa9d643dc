-- The dance at the party: all leave the table, and the player leads. With each great present they learn another step; whoever calls one has
-- all of them do it with the next beat. One after the other asks for a step, and after a few of these all get their applause.
local clock = require "clock"
local guests = require "guests"
local music = require "music"
local panels = require "panels"
local popups = require "popups"
local sights = require "sights"
local texts = require "texts"
local voices = require "voices"

local BEAT = 60 / 116       -- seconds, of the tune at the coffee house. Steps and lights keep to it, too
local BEATS, LONGEST = 24, 32       -- of a dance for a present after the last call, and on the big night
local FIGURE = 4        -- beats, after each of which there is something to see
local WISHES = 3        -- steps that the others ask for until the applause, if they know so many
local BEGINS = 6        -- beats until the first one,
local PLEASED = 5       -- and from one that all do to the next; so long whoever has asked for it is glad
local APPLAUSE = 8      -- beats
local IN_A_ROW, ACROSS, DOWN = 4, 264, 152          -- buttons in upright windows, and from one to the next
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

--- @param party What is there: name, the key of what the dance is called; things, the number of the last one; people, in the order in which they come, and
--- guests, how many of them have; isNight; isFeast when it is for a present, and ends by itself; and the function after, which hears whether they have done all that was asked for.
function Dance:opened(party)
    self.party, self.began, self.called = party, clock.now, 0
    self.granted, self.wanted, self.asker, self.isOver = 0, nil, nil, false
    self:title(party.name)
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
    self:askAfter(BEGINS)
end

--- A button for each step that they know, and one for the next that they will learn.
function Dance:offer()
    local steps = {}
    self.known, self.buttons = {}, {}
    for _, step in ipairs(STEPS) do
        steps[#steps + 1] = step
        if step.stage > self.party.things then break end
        self.known[#steps] = step
    end
    self.wishes = math.min(WISHES, #self.known)
    self:each("Steps/Step", steps, function(button, step)
        local isKnown = step.stage <= self.party.things
        self.buttons[#self.buttons + 1] = button
        button:text("Label", isKnown and "Party_Step_" .. step.name or "?")
        button:picture("", isKnown and "button_blue" or "button_orange")
        button:glint("", self.party.isFeast and step.stage == self.party.things)
        button:listen("", "OnClick", function()
            if isKnown then return self:call(step) end
            popups.tip(button.id, texts.of("Party_Step_Later", { dance = texts.of("Party_Dance_" .. step.stage) }))
        end)
    end)
    self:inEveryWindow(function() self:lay() end)
end

--- The buttons stand in lines that are about equally long, each in the middle; wide windows have room for all in one.
function Dance:lay()
    local count = #self.buttons
    local lines = panels.areWide() and 1 or math.ceil(count / IN_A_ROW)
    local most = math.ceil(count / lines)
    for i, button in ipairs(self.buttons) do
        local line = math.ceil(i / most)
        local inLine = math.min(most, count - (line - 1) * most)
        UIWindowExport.SetAnchoredPosition(button.id, ((i - 1) % most - (inLine - 1) / 2) * ACROSS, ((lines + 1) / 2 - line) * DOWN)
    end
end

function Dance:title(words)
    self:text("Words", words)
    self:show("Words", true)
    self:show("Wish", false)
end

--- Somebody says something, beside the hearts that all have by now.
function Dance:say(words)
    self:text("Wish/Words", words)
    self:picture("Wish/Face", guests.face(self.asker))
    for i = 1, WISHES do
        self:show("Wish/Hearts/" .. i, i <= self.wishes)
        self:show("Wish/Hearts/" .. i .. "/Full", i <= self.granted)
    end
    self:show("Words", false)
    self:show("Wish", true)
    voices.greet(self.asker)
end

function Dance:askAfter(beats)
    self.asking = clock.after(beats * BEAT, function() self:ask() end)
end

--- One of the first of a list at random, but not the same again.
local function another(list, count, last)
    local drawn = list[math.random(last and count - 1 or count)]
    return drawn == last and list[count] or drawn
end

--- Somebody asks for a step; the first one at a feast for that which has come with it.
function Dance:ask()
    local newest = self.party.isFeast and not self.wanted and self.known[#self.known]
    self.asker = another(self.party.people, self.dancers, self.asker)
    self.wanted, self.isWaiting = newest or another(self.known, #self.known, self.wanted), true
    self:say(texts.of("Party_Wants", { who = self.asker, step = texts.of("Party_Step_" .. self.wanted.name):lower() }))
    self:beckon()
end

--- A light runs over the button with the step that somebody waits for.
function Dance:beckon()
    for i, step in ipairs(self.known) do self.buttons[i]:glint("", self.isWaiting and step == self.wanted) end
end

--- All do what somebody has asked for.
function Dance:grant()
    self.granted, self.isWaiting = self.granted + 1, false
    self:say("Party_Danced_" .. self.asker)
    self:beckon()
    UITweenScaleExport.Play(self:find("Wish/Hearts/" .. self.granted), true, true)
    SoundEngineAudioServiceExport.Play("Heart")
    if self.granted < self.wishes then return self:askAfter(PLEASED) end
    self.asking = clock.after(PLEASED * BEAT, function() self:applaud() end)
end

--- All throw up their arms, and then the dance is over.
function Dance:applaud()
    clock.cancel(self.asking)
    clock.cancel(self.calling)
    self.isOver, self.isWaiting = true, false
    self:beckon()
    self:title("Party_Applause")
    SoundEngineAudioServiceExport.Play("Win")
    OuesideLevelGuideExport.AllDo(GROUP + self.dancers, "Happy")
    for i, place in ipairs(PLACES) do
        clock.after((i - 1) * BEAT, function() self:burst(place, "Hearts") end)
    end
    self.asking = clock.after(APPLAUSE * BEAT, function() self:close() end)
end

--- With the next beat all do the step.
function Dance:call(step)
    if self.isOver then return end
    clock.cancel(self.calling)
    SoundEngineAudioServiceExport.Play("Tock")
    self.calling = clock.after(BEAT - (clock.now - self.began) % BEAT, function()
        self.called = self.beat
        OuesideLevelGuideExport.AllDo(GROUP + self.dancers, "Dance" .. step.name)
        for i, place in ipairs(PLACES) do
            clock.after((i - 1) * BEAT, function() self:burst(place, step.effect) end)
        end
        if self.isWaiting and step == self.wanted then self:grant() end
    end)
end

--- Petals fly and notes rise; on the big night there are rockets, too.
function Dance:figure(beat)
    self.beat = beat
    if self.party.isFeast and not self.isOver and beat >= self.called + (self.party.isNight and LONGEST or BEATS) then self:applaud() end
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
    clock.cancel(self.asking)
    music.goOn()
end

--- The guests may wear something else at the next one. Only now others can stand on their stage.
function Dance:gone()
    OuesideLevelGuideExport.ForgetPics()
    self.party.after(self.granted == self.wishes)
end

Dance.clicks = { ["Leave"] = function(self) self:close() end }

return Dance
