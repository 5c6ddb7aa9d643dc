-- The dance at the party: with each great present all leave the table, and the player is among them. A tap ends it.
local clock = require "clock"
local music = require "music"
local panels = require "panels"

local BEAT = 60 / 116       -- seconds, of the tune at the coffee house. Steps and lights keep to it, too
local BEATS, LONGEST = 16, 24       -- of a dance, and on the big night
local FIGURE = 4        -- beats, after each of which there is something to see
local THINGS = 20       -- that the party can have
local GROUPS = { 5, 6, 8 }          -- guests who can dance together: rows of tables/TableTaskPrefab.txt
local CONFETTI, NOTES, ROCKET = 10004, 10208, 10214      -- in tables/CommonEffectConfig.txt
local PLACES = { "Left", "Right", "Middle" }

local Dance = panels.dialog { name = "CollectDance", sound = "Harp" }

--- @param party What is there: name, the key of what the dance is called; things, the number of the last one; guests, how many; isNight; and the function after.
function Dance:opened(party)
    self.party = party
    self:text("Words", party.name)
    for number = 1, THINGS do
        local thing = self:find("Scene/Things/Part" .. number)
        UIImageExport.DisableOneSingleColor(thing)
        UIWindowExport.SetVisible(thing, number <= party.things)
    end
    local dancers = GROUPS[1]
    for _, count in ipairs(GROUPS) do
        if count <= party.guests then dancers = count end
        self:show("Scene/Dancers" .. count, false)
    end
    clock.later(function() self:show("Scene/Dancers" .. dancers, true) end)     -- whoever leaves the stage of portraits darkens it
    SoundEngineAudioServiceExport.Play("Music_Coffee")
    self:figure(0)
end

--- Petals fly and notes rise; on the big night there are rockets, too.
function Dance:figure(beat)
    if beat >= (self.party.isNight and LONGEST or BEATS) then return self:close() end
    if beat % (2 * FIGURE) == 0 then UIEffectExport.PlayByID(self:find("Scene/Confetti"), CONFETTI, 0, false, "") end
    if self.party.isNight then UITweenScaleExport.Play(self:find("Scene/Things/Part" .. self.party.things), true, true) end
    for i, place in ipairs(PLACES) do
        if self.party.isNight then
            clock.after(i * BEAT, function() self:burst(place) end)
        elseif i < #PLACES then
            UIEffectExport.PlayByID(self:find("Scene/" .. place), NOTES, 0, false, "")
        end
    end
    self.coming = clock.after(FIGURE * BEAT, function() self:figure(beat + FIGURE) end)
end

function Dance:burst(place)
    if not self.isOpen then return end
    UIEffectExport.PlayByID(self:find("Scene/" .. place), ROCKET, 0, false, "")
    SoundEngineAudioServiceExport.Play("Firework")
end

function Dance:closed()
    clock.cancel(self.coming)
    music.goOn()
end

--- The guests may wear something else at the next one. Only now others can stand on their stage.
function Dance:gone()
    OuesideLevelGuideExport.ForgetPics()
    self.party.after()
end

Dance.clicks = { ["Scene"] = function(self) self:close() end }

return Dance
