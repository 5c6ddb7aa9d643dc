-- The dance at the party: all leave the table, and the player leads. With each great present they learn another step; whoever calls some has
-- all of them do these on the next beats. One after the other shows a row of steps, each longer than the last, for the player to repeat. Each great dance
-- has a trick of its own, which is all that its first row asks for, and rules for what the player makes of the others. In the end all bow, and hand over what they have collected.
local clock = require "clock"
local flights = require "flights"
local guests = require "guests"
local music = require "music"
local nights = require "nights"
local panels = require "panels"
local rewards = require "rewards"
local sights = require "sights"
local story = require "story"
local texts = require "texts"
local toys = require "toys"
local voices = require "voices"

local BEAT = 60 / 116       -- seconds, of both tunes. Steps and lights keep to it, too
local FIGURE = 4        -- beats, after each of which there is something to see
local ROWS = 3          -- until the applause: of one step, of two,
local LAST_ROW, SKILLED = 4, 12         -- and of so many; one more from the dance of this stage on, and for who has danced in a night before
local NOTES = 6         -- for the steps of the longest row with what rules add to it
local OWN = 3           -- steps of a dance that the player makes
local SHOWN = 2         -- beats for a step that somebody shows; who calls several has each of them for one
local PLEASED = 4       -- beats from a row that all have danced to the next; so long whoever has shown it is glad
local PATIENT, EXPLAINS = 32, 8         -- beats without a call, until somebody says which step comes next: who still thinks wants to find it. The trick nobody has to remember
local FORSAKEN = 160    -- and until the dance ends by itself
local APPLAUSE, CHEERED, BOW = 8, 4, 5      -- beats; from the end of the dance that the player has made until all bow; and of that, until somebody speaks
local PRIZE, COPIES, LARGE = 6, 12, 2.2         -- beats for which the treat is seen, the coins that fly out of it, and how large it is
local TIMES = 2         -- that all dance the player's own
local THINKS = 70       -- and for each step of such a dance: all wait for who makes one up
local RISES = 0.08      -- seconds from one to the next of the notes for a right step, one more for each
local IN_A_ROW, ACROSS, DOWN = 4, 264, 152          -- buttons in upright windows, and from one to the next
local THINGS = 20       -- that the party can have
local PARTINGS = 3      -- words with which somebody ends the dance,
local WELCOMES = 5      -- and for who dances in a night again
local GROUPS = { 5, 6, 8 }          -- guests who can dance together: rows of tables/TableTaskPrefab.txt
local GROUP = 2200      -- the row before theirs
local CONFETTI = 10005      -- in tables/CommonEffectConfig.txt
local MOMENT, FIRST_WORDS = 4, 6        -- beats that a great dance has for what its night brings, or half of one for each stroke; and from then to the first row
local BREATH = 2        -- beats for each stroke that blows it up
local GROWN = 2         -- how large that becomes in the middle,
local MIDDLE = 60       -- and how high that is,
local SETTLES = 0.7     -- and the seconds for both and for the way to its place
local ENTERS = 1.4      -- and for the way to the middle, where it comes from elsewhere
local LOWER, SMALLER = 40, 0.8          -- how it gives way to the last words in upright windows
local LIGHTS = 7        -- pictures on the floor
local NIGHTLY = { "Floor/Lights", "Light", "Dark", "Sign" }         -- what only great dances have
local UNTIL_LAST, LAST = { "Steps", "Leave" }, { "Said/Speech", "Scene/Treat/Gift", "End", "Name" }       -- what is there until the last bow, and only from the applause on
local PLACES = { "Left", "Right", "Middle" }
local STEPS = {         -- states of their animator, after "Dance"; what flies about, one of the "effects" of sights.lua; and the stage of the party with which they learn it: at the first dance they know three
    { name = "Sway", effect = "Hearts", stage = 1 }, { name = "Whirl", effect = "Petals", stage = 1 }, { name = "Hop", effect = "Notes", stage = 5 }, { name = "Twist", effect = "Notes", stage = 8 },
    { name = "Star", effect = "Stars", stage = 12 }, { name = "Glide", effect = "Stars", stage = 15 }, { name = "Jump", effect = "Butterflies", stage = 20 },
}

local Dance = panels.dialog { name = "CollectDance", sound = "Harp" }

function Dance:loaded()
    self.toys = toys.of(self, function(i) self:touch(i) end)
end

--- @param party What is there: things, the number of the last one; the function look, which gives the picture of each; people, in the order in which they come, and guests, how many of them have;
--- feast, the stage whose night it is, and isAgain, whether they have danced in it before; treat, what who dances all the rows gets, as rewards.of has it, or nil;
--- the function pay, which gives it; and the function after, which hears whether it has, and whether the player has seen that.
function Dance:opened(party)
    self.party, self.began = party, clock.now
    self.danced, self.row, self.asker, self.own, self.isOver = 0, nil, nil, nil, false
    self.night = nights[party.feast]
    self.lights = party.isAgain and nights.again[clock.weekday(0) % #nights.again + 1] or self.night
    self.twists = party.isAgain and nights.again[math.random(#nights.again)].rules or self.night.rules
    self.rule = {}
    self.calls, self.isDancing, self.isShowing, self.hasLed, self.isPerfect, self.isTreatSeen = {}, false, false, false, true, false
    for _, part in ipairs { "Said", "Scene/Treat" } do UIWindowExport.SetCanvasOrder(self:find(part), self.order + rewards.BEFORE_PETALS) end
    self:title("Party_Dance_" .. party.feast)
    self:show("Said/Round", false)
    for _, part in ipairs(LAST) do self:show(part, false) end
    for _, part in ipairs(UNTIL_LAST) do self:show(part, true) end
    self:show("Steps", not self:isFirst())      -- nobody presses one button when there are toys to touch
    for number = 1, THINGS do
        local thing = self:find("Scene/Things/Part" .. number)
        UIImageExport.DisableOneSingleColor(thing)
        self:picture("Scene/Things/Part" .. number, party.look(number))
        UIWindowExport.SetVisible(thing, number <= party.things)
    end
    self.dancers = GROUPS[1]
    for _, count in ipairs(GROUPS) do
        if count <= party.guests then self.dancers = count end
        self:show("Scene/Dancers" .. count, false)
    end
    clock.later(function() self:show("Scene/Dancers" .. self.dancers, true) end)     -- whoever leaves the stage of portraits darkens it
    SoundEngineAudioServiceExport.Play("Music_Dance")
    self:offer()
    self:light()
    self:fall()
    self.toys:bring(self.night.trick, self:isFirst() and function(left)
        if not self.row or not self:isFirst() then return end
        self.right = #self.row - left - 1
        self:judge(self.night.trick)
    end)
end

--- Whether all that is asked for is the night's trick: each toy is a step.
function Dance:isFirst() return self.danced == 0 and not self.party.isAgain end

--- A great dance begins in the dark: what its night brings grows large in the middle. Some of it has to be blown up, breath by breath, and everybody sees it.
function Dance:fall()
    local night, sign = self.night, self:find("Scene/Sign")
    local pause = night.isBlown and BREATH or 0.5
    local lasts = math.max(MOMENT, night.strokes * pause)
    for stroke = 0, night.strokes - 1 do
        clock.after(stroke * pause * BEAT, function()
            if not self.isOpen then return end
            SoundEngineAudioServiceExport.Play(night.sound)
            if night.isBlown and not self.row then self:swell(stroke / night.strokes, (stroke + 1) / night.strokes) end
        end)
    end
    UIWindowExport.SetColor(self:find("Scene/Light"), table.unpack(self.lights.light))
    UITweenAlphaExport.SetEnabled(self:find("Scene/Dark"), false)       -- who left another night early may have stopped them on their way
    UITweenPositionExport.SetEnabled(sign, false)
    UITweenAlphaExport.ResetToBeginning(self:find("Scene/Dark"))
    self:picture("Scene/Sign/Picture", night.picture)
    UIWindowExport.SetAnchoredPosition(sign, 0, MIDDLE)
    self:swell(0, night.isBlown and 0 or 1)
    self:enter()
    for i = 1, LIGHTS do self:picture("Scene/Floor/Lights/" .. i, self.lights.floor) end
    for _, part in ipairs(NIGHTLY) do self:show("Scene/" .. part, part ~= "Dark" or not night.isBlown) end
    self:show("Scene/Toys", true)
    if night.isThing then self:show("Scene/Things/Part" .. self.party.feast, false) end
    self.coming = self:onBeat(lasts, function() self:dawn() end)
    self:afterwards(lasts + FIRST_WORDS, self.ask)
end

--- Some of it doesn't grow there, but falls or rolls to the middle.
function Dance:enter()
    local sign, enters = self:find("Scene/Sign"), self.night.enters
    UITweenRotationExport.Reset(sign, ENTERS, 0, 0, enters and enters.turns * 360 or 0, 0, 0, 0)
    UITweenRotationExport.Play(sign, true, true)
    if not enters then return end
    self:swell(1, 1)
    UITweenPositionExport.Reset(sign, ENTERS, enters.x, enters.y, 0, 0, MIDDLE, 0)
    UITweenPositionExport.Play(sign, true, true)
end

--- It grows from one part of its size there to another.
function Dance:swell(from, to)
    local sign = self:find("Scene/Sign")
    UITweenScaleExport.Reset(sign, SETTLES, GROWN * from, GROWN * from, 1, GROWN * to, GROWN * to, 1)
    UITweenScaleExport.Play(sign, true, true)
end

--- Then it takes its place over the trees, there is light, and somebody has the first words.
function Dance:dawn()
    local night, sign, stage = self.night, self:find("Scene/Sign"), self.party.feast
    UITweenAlphaExport.Play(self:find("Scene/Dark"), true, true)
    UITweenScaleExport.Reset(sign, SETTLES, GROWN, GROWN, 1, night.size, night.size, 1)
    UITweenScaleExport.Play(sign, true, true)
    UITweenPositionExport.Reset(sign, SETTLES, 0, MIDDLE, 0, night.x, night.y, 0)
    UITweenPositionExport.Play(sign, true, true)
    if night.isThing then
        clock.after(SETTLES, function()
            self:show("Scene/Sign", false)
            self:show("Scene/Things/Part" .. stage, true)
        end)
    end
    SoundEngineAudioServiceExport.Play("Firework")
    OuesideLevelGuideExport.AllDo(GROUP + self.dancers, "Happy")
    self:figure(0)
    local speaker, words = story.said(self:isFirst() and "Party_Night_" .. stage or "Party_Again_" .. clock.day() % WELCOMES + 1)
    self.asker, self.row, self.right = speaker, {}, 0
    if self:isFirst() then
        for i = 1, toys.COUNT do self.row[i] = self.night.trick end
        self.waited = 0
        self:showRound()
        self:afterwards(EXPLAINS, self.remind)
    end
    self:say(words)
    voices.greet(speaker)
end

--- Whoever touches a toy sets it off, as long as that is what is asked for.
function Dance:touch(i)
    if self.isOver or not self:isFirst() then return end
    self.hasLed = true
    self:try(i)
end

--- As long as nothing else is asked for, the trick is done when all toys are gone. Who can't wait for it brings the light.
--- @param i The toy that the player touches; nil for the next one.
function Dance:try(i)
    if not self.row then
        clock.cancel(self.coming)
        self:dawn()
    end
    self:wait()
    self.toys:setOff(i or self.toys:nearest(1))
end

--- A button for each step that they know and for the night's trick, and a lock for the next that they will learn, with the dance that brings it.
function Dance:offer()
    local trick = self.night.trick
    self.known, self.buttons, self.moved = {}, {}, 0
    for _, step in ipairs(STEPS) do
        if step.stage <= self.party.things and not self:isFirst() then self.known[#self.known + 1] = step end
    end
    local later = not self:isFirst() and STEPS[#self.known + 1]
    self.known[#self.known + 1] = trick
    local steps = { table.unpack(self.known) }
    if later then steps[#steps + 1] = later end
    self:each("Steps/Step", steps, function(button, step)
        self.buttons[#self.buttons + 1] = button
        button:text("Label", step ~= later and "Party_Step_" .. step.name or "")
        button:show("Lock", step == later)
        if step == later then button:text("Lock/Opens", "Party_Dance_" .. step.stage) end
        button:show("Toy", step == trick)
        if step == trick then button:picture("Toy", trick.toys[1]) end
        button:picture("", "button_blue")
        UIImageExport.SetImageColor(button.id, 1, 1, 1, step == later and 0 or 1)         -- only words behind the others: nobody takes it for a step
        button:listen("", "OnPointerClick", function()       -- however soon one follows the other
            SoundEngineAudioServiceExport.Play("Tock")
            if step ~= later then return self:call(step) end
            self:promise(step)
        end)
        UITweenScaleExport.Play(button.id, true, true)
    end)
    self:inEveryWindow(function() self:lay() end)
end

--- The buttons stand in lines that are about equally long, each in the middle; wide windows have room for all in one.
function Dance:lay()
    local count = #self.buttons
    local lines = panels.areWide() and 1 or math.ceil(count / IN_A_ROW)
    local most = math.ceil(count / lines)
    for i, button in ipairs(self.buttons) do
        local place = i <= #self.known and (i - 1 + self.moved) % #self.known + 1 or i
        local line = math.ceil(place / most)
        local inLine = math.min(most, count - (line - 1) * most)
        UIWindowExport.SetAnchoredPosition(button.id, ((place - 1) % most - (inLine - 1) / 2) * ACROSS, ((lines + 1) / 2 - line) * DOWN)
    end
end

function Dance:title(words)
    self:text("Said/Words", words)
    self:show("Said/Words", true)
    self:show("Said/Row", false)
end

--- Somebody says something, above a note for each step that the player has to call; those that they knew are full. As long as some aren't, the row can be seen again.
function Dance:say(words)
    self:text("Said/Row/Words", words)
    self:picture("Said/Row/Face", guests.face(self.asker))
    for i = 1, NOTES do
        self:show("Said/Row/Notes/" .. i, i <= #self.row)
        self:show("Said/Row/Notes/" .. i .. "/Full", i <= self.right)
    end
    self:show("Said/Row/Again", not self.isShowing and not self:isFirst() and self.right < #self.row)
    self:show("Said/Words", false)
    self:show("Said/Row", true)
end

--- Tells which dance brings a step, until there is something else to say.
function Dance:promise(step)
    local words = texts.of("Party_Step_Later", { dance = texts.of("Party_Dance_" .. step.stage) })
    if self.row then self:say(words) else self:title(words) end
end

--- Calls the function on one of the next beats.
function Dance:onBeat(beats, action)
    local now = (clock.now - self.began) / BEAT
    return clock.after((math.floor(now + 0.1) + beats - now) * BEAT, action)        -- a frame may come a little early
end

--- Says what comes when nobody has called a step for so many beats.
function Dance:afterwards(beats, action)
    self.pause, self.next = beats, action
    if not self.isDancing then self:wait() end
end

function Dance:wait()
    clock.cancel(self.waiting)
    self.waiting = self:onBeat(self.pause, function() self:next() end)
end

--- What somebody says this evening: the next one it is something else.
local function tonight(words) return clock.day() % 2 == 0 and words or words .. "_2" end

--- One of the first of a list at random, but not the same again.
local function another(list, count, last)
    local drawn = list[math.random(last and count - 1 or count)]
    return drawn == last and list[count] or drawn
end

--- What a rule makes of the row that is shown.
local function wanted(row, rule, trick)
    local steps = {}
    for _, step in ipairs(row) do
        if not rule.isWithout or step ~= trick then table.insert(steps, rule.isBackwards and 1 or #steps + 1, step) end
    end
    if rule.isAgain then steps[#steps + 1] = row[1] end
    return steps
end

--- How many steps somebody shows. Backwards or quick a long row would be hard.
function Dance:length()
    local more = self.rule.isWithout and 1 or 0
    if self.danced < ROWS - 1 then return self.danced + 1 + more end
    local isSkilled = self.party.isAgain or self.party.feast >= SKILLED
    return LAST_ROW + more + (isSkilled and not (self.rule.isBackwards or self.rule.isQuick) and 1 or 0)
end

--- Somebody has a row of steps. In a new night the trick is anywhere in it, and the first of the others is the step that has come with that night.
function Dance:ask()
    local isNew = not self.party.isAgain
    if isNew and self.danced == 1 then
        self:show("Steps", true)
        self:offer()
    end
    if self.danced > 0 then self.rule = self.twists[self.danced] end
    local count, trick = self:length(), self.night.trick
    local turn = isNew and math.random(count)       -- of the trick
    self.asker = another(self.party.people, self.dancers, self.asker)
    self.shown, self.right, self.hasSeen = {}, 0, false
    for i = 1, count do
        if i == turn then self.shown[i] = trick
        elseif isNew and i == (turn == 1 and 2 or 1) then self.shown[i] = self.known[#self.known - 1]
        else self.shown[i] = another(self.known, isNew and #self.known - 1 or #self.known, self.shown[i - 1]) end
    end
    self.row = wanted(self.shown, self.rule, trick)
    self:showRound()
    self:demonstrate()
end

--- A quick row is quick once: who asks for it again can follow.
function Dance:isHurrying() return self.rule.isQuick and not self.hasSeen end

--- They show it, also once more for who would like to see it again: that costs nothing.
function Dance:demonstrate()
    self.calls, self.isShowing = {}, true
    for _, step in ipairs(self.shown) do self:follow(step) end
    self:light()
    self:say(self.rule.isQuick and self.hasSeen and "Party_Slowly" or self.rule.shown or self.rule.says and "Party_Twist" or tonight("Party_Shows_" .. self.asker))
    voices.greet(self.asker)
    self:afterwards(0, self.hear)
end

--- Which row it is, and what all of them bring.
function Dance:showRound()
    self:text("Said/Round/Words", self:isFirst() and "Party_Round_" .. self.party.feast or texts.of("Party_Round", { round = self.danced + 1, all = ROWS }))
    self:show("Said/Round/Treat", self.party.treat ~= nil)
    if self.party.treat then
        self:picture("Said/Round/Treat/Icon", self.party.treat.picture)
        self:text("Said/Round/Treat/Count", self.party.treat.count)
    end
    self:show("Said/Round", true)
    UITweenScaleExport.Play(self:find("Said/Round/Words"), true, true)
end

--- Now the player repeats it, or does what the rule says.
function Dance:hear()
    self.isShowing, self.waited = false, 0
    local says = self.rule.says
    if self.rule.isQuick and self.hasSeen then says = self.rule.isBackwards and "Backwards" end
    if self.rule.isMoved and not self.hasSeen then
        self.moved = self.moved + math.random(#self.known - 1)
        self:lay()
    end
    self.hasSeen = true
    self:light()
    self:leap()
    self:say(says and texts.of("Party_Rule_" .. says, { trick = texts.of("Party_Step_" .. self.night.trick.name):lower() }) or "Party_Your_Turn")
    self:afterwards(PATIENT, self.remind)
end

--- Whether the player has a step to call, of a row or of a dance of their own.
function Dance:isAsked() return self.own ~= nil or self.row ~= nil and self.right < #self.row end

--- The button of a step lights up and leaps; without one all are as usual. While nobody waits for a step all others are grey.
function Dance:light(step)
    for i, known in ipairs(self.known) do
        local button, isLit = self.buttons[i], known == step
        button:picture("", isLit and "button_green" or "button_blue")
        button:glint("", isLit)
        button:enable("", isLit or self:isAsked() and not self.isShowing)
        if isLit then UITweenScaleExport.Play(button.id, true, true) end
    end
end

--- All buttons leap: it is the player's turn to press them.
function Dance:leap()
    for i in ipairs(self.known) do UITweenScaleExport.Play(self.buttons[i].id, true, true) end
end

function Dance:remind()
    self.waited = self.waited + self.pause
    if self.waited >= FORSAKEN then return self:applaud() end
    if self:isFirst() then self:beckon() else self:prompt("") end
    self:wait()
end

--- Somebody says what to touch, and a button comes that does it for the player, one after the other.
function Dance:beckon()
    self:say("Party_Tap_" .. self.night.trick.name)
    self:show("Steps", true)
    self:light(self.night.trick)
    self.toys:hop()
end

--- Somebody says which step comes next, after a word of their own, and its button lights up. Those after it the player finds again by themselves.
function Dance:prompt(word)
    self.isPerfect = false
    local wanted = self.row[self.right + 1]
    self:say(texts.of(self.right == 0 and "Party_First" or "Party_Then", { laugh = word, step = texts.of("Party_Step_" .. wanted.name):lower() }))
    self:light(wanted)
end

--- The player calls a step. While somebody shows a row, only who has seen all of it is heard.
function Dance:call(step)
    if self.isOver or not self:isAsked() then return end
    self.hasLed = true
    if self.isShowing then
        if #self.calls > 0 or step ~= self.row[self.right + 1] then return end
        self:hear()
    end
    if self:isFirst() then return self:try() end
    self:follow(step)
    if self.own then self:choose(step) else self:judge(step) end
end

--- Who may choose makes a dance of their own.
function Dance:choose(step)
    table.insert(self.own, step)
    local left = OWN - #self.own
    if left > 0 then
        self:title(texts.of("Party_Own_Left_" .. left, { steps = self:named() }))
        return self:afterwards(THINKS, self.bow)
    end
    self:show("Steps", false)
    self:afterwards(1, self.christen)
end

--- What the dance is called that the player makes: "Twist-Hop-Hop".
function Dance:named()
    local names = {}
    for i, step in ipairs(self.own) do names[i] = texts.of("Party_Step_" .. step.name) end
    return table.concat(names, "-")
end

--- It gets its name, and all dance the whole of it for the player.
function Dance:christen()
    self:title("Party_Own_Danced")
    self:text("Name/Words", self:named() .. "!")
    self:show("Name", true)
    UITweenScaleExport.Play(self:find("Name"), true, true)
    SoundEngineAudioServiceExport.Play("Win")
    self:cheer()
    self.isShowing = true
    for _ = 1, TIMES do
        for _, step in ipairs(self.own) do self:follow(step) end
    end
    self:afterwards(0, self.triumph)
end

--- With each of its steps there is another light, and more flies about.
function Dance:shine()
    local lights = nights.again[#self.calls % #nights.again + 1]
    UIWindowExport.SetColor(self:find("Scene/Light"), table.unpack(lights.light))
    for i = 1, LIGHTS do self:picture("Scene/Floor/Lights/" .. i, lights.floor) end
    UIEffectExport.PlayByID(self:find("Scene/Confetti"), CONFETTI, 0, false, "")
    self:fly(lights.flies)
end

function Dance:triumph()
    self.isShowing = false
    self:title("Party_Own_Applause")
    SoundEngineAudioServiceExport.Play("Win")
    self:cheer()
    self:fly("Rocket")
    self:afterwards(CHEERED, self.bow)
end

--- Each right step fills a note. After a wrong one somebody laughs and says what comes.
function Dance:judge(step)
    self.waited = 0
    if step ~= self.row[self.right + 1] then
        voices.greet(self.asker)
        return self:prompt(texts.of("Party_Laughs_" .. self.asker) .. " ")
    end
    self.right = self.right + 1
    local isDone, isFirst = self.right == #self.row, self:isFirst()
    local words = isDone and tonight("Party_Danced_" .. self.asker) or isFirst and "Party_Tap_" .. self.night.trick.name or "Party_Right"
    if isFirst and isDone then
        self.asker, words = story.said("Party_Trick_" .. self.party.feast)
        self:show("Steps", false)
        self:cheer()
    end
    self:light()
    self:say(words)
    UITweenScaleExport.Play(self:find("Said/Row/Notes/" .. self.right), true, true)
    for i = 1, isFirst and 1 or self.right do
        clock.after((i - 1) * RISES, function() SoundEngineAudioServiceExport.Play("Gather") end)
    end
    if not isDone then return end
    self.danced = self.danced + 1
    if self.danced == ROWS and self.party.treat then self:pay() end
    SoundEngineAudioServiceExport.Play("Heart")
    voices.greet(self.asker)
    self:afterwards(PLEASED, self.danced < ROWS and self.ask or self.applaud)
end

--- The treat is the player's at once, also if they leave now.
function Dance:pay()
    self.party.pay()
    self:text("Said/Round/Words", "Collect_Take_It")
    UITweenScaleExport.Play(self:find("Said/Round/Words"), true, true)
end

--- All throw up their arms, and the treat is seen. Whoever likes goes on leading; then the dance is over.
function Dance:applaud()
    self:show("Said/Round", self:hasTreat())
    self.row, self.rule = nil, {}
    self:light()
    local isTired = self.danced < ROWS        -- nobody has called a step for long
    self.isOver = isTired
    self:title(not self.hasLed and "Party_Watched" or isTired and "Party_Tired" or self.isPerfect and "Party_Applause_Perfect" or "Party_Applause")
    SoundEngineAudioServiceExport.Play("Win")
    self:cheer()
    if self:hasTreat() then self:reward() end
    if isTired then self:afterwards(APPLAUSE, self.bow) else self:afterwards(PRIZE, self.invite) end
end

--- It stands large over their heads, with all else in the dark, and flies from there: coins one after the other.
function Dance:reward()
    self.isTreatSeen = true
    local gift, treat = self:find("Scene/Treat/Gift"), self.party.treat
    self:show("Scene/Dark", true)
    UITweenAlphaExport.ResetToBeginning(self:find("Scene/Dark"))
    self:unveil(false)
    self:picture("Scene/Treat/Gift/Icon", treat.picture)
    self:text("Scene/Treat/Gift/Count", treat.count)
    self:text("Scene/Treat/Gift/Name", treat.isFurniture and treat.name or "")
    self:show("Scene/Treat/Gift", true)
    UITweenScaleExport.SetTo(gift, LARGE, LARGE, 1)
    UITweenScaleExport.Play(gift, true, true)
    UIEffectExport.PlayByID(self:find("Scene/Confetti"), CONFETTI, 0, false, "")
    SoundEngineAudioServiceExport.Play("Reward")
    flights.send(self:find("Said/Flying"), gift, self:find("Said/Round/Treat"), treat.isFurniture and 1 or COPIES, function() SoundEngineAudioServiceExport.Play("Gather") end, treat.picture)
    clock.after(PRIZE * BEAT, function()
        self:show("Scene/Treat/Gift", false)
        UITweenAlphaExport.Play(self:find("Scene/Dark"), true, true)
        self:unveil(true)
    end)
end

--- What hangs and flies before the trees gives way to the treat.
function Dance:unveil(isSeen)
    self:show("Scene/Sign", isSeen and not self.night.isThing)
    self:show("Scene/Toys", isSeen)
end

--- Now the player may make up a dance.
function Dance:invite()
    self.own = {}
    self:title("Party_Own_Ask")
    self:light()
    self:leap()
    self:afterwards(THINKS, self.bow)
end

--- All bow, toys fly once more, and nobody calls any more.
function Dance:bow()
    self.row, self.own, self.isOver = nil, nil, true
    self.toys:shower()
    self:title("Party_Bow")
    self:show("Name", false)
    self:show("Said/Round", false)
    for _, part in ipairs(UNTIL_LAST) do self:show(part, false) end
    OuesideLevelGuideExport.AllDo(GROUP + self.dancers, "DanceBow")
    UIEffectExport.PlayByID(self:find("Scene/Confetti"), CONFETTI, 0, false, "")
    SoundEngineAudioServiceExport.Play("Restored")
    self:afterwards(BOW, self.part)
end

--- Somebody hands over what the guests have collected, or says that it was nice. A button leads back to the table.
function Dance:part()
    local speaker, words = story.said((not self:hasTreat() and "Party_Rest_" or self.party.treat.isFurniture and "Party_Keepsake_" or "Party_Treat_") .. clock.weekday(0) % PARTINGS + 1)
    self:show("Said/Words", false)
    self:picture("Said/Speech/Face", guests.face(speaker))
    self:text("Said/Speech/Words", words)
    self:show("Said/Speech", true)
    UITweenScaleExport.Play(self:find("Said/Speech"), true, true)
    if not panels.areWide() then self:makeRoom() end
    voices.greet(speaker)
    SoundEngineAudioServiceExport.Play("Heart")
    self.way = self:hasTreat() and rewards.wayOn { self.party.treat } or nil
    self:show("End/Place", self.way ~= nil)
    if self.way then self:text("End/Place/Label", self.way.words) end
    self:show("End", true)
    UITweenScaleExport.Play(self:find("End"), true, true)
end

--- What hangs over the trees leaves the sky to the last words.
function Dance:makeRoom()
    local night, sign = self.night, self:find("Scene/Sign")
    local small = SMALLER * night.size
    UITweenScaleExport.Reset(sign, SETTLES, night.size, night.size, 1, small, small, 1)
    UITweenScaleExport.Play(sign, true, true)
    UITweenPositionExport.Reset(sign, SETTLES, night.x, night.y, 0, night.x, night.y - LOWER, 0)
    UITweenPositionExport.Play(sign, true, true)
end

--- Whether the player has danced all that brings what the guests have collected.
function Dance:hasTreat() return self.danced == ROWS and self.party.treat ~= nil end

function Dance:cheer()
    OuesideLevelGuideExport.AllDo(GROUP + self.dancers, "Happy")
    self:fly("Hearts")
end

--- All will do the step, after those that were called before.
function Dance:follow(step)
    table.insert(self.calls, step)
    if self.isDancing then return end
    self.isDancing = true
    clock.cancel(self.waiting)
    self.stepping = self:onBeat(1, function() self:step() end)
end

function Dance:step()
    local step = table.remove(self.calls, 1)
    self.isDancing = step ~= nil
    if not step then return self:wait() end
    if self.isShowing and self.row then self:light(step) elseif self.isShowing then self:shine() end
    if step == self.night.trick then
        OuesideLevelGuideExport.AllDo(GROUP + self.dancers, "Happy")
        self.toys:shower()
    else
        OuesideLevelGuideExport.AllDo(GROUP + self.dancers, "Dance" .. step.name)
        self:fly(step.effect)
    end
    self.stepping = self:onBeat(self.isShowing and not self:isHurrying() and SHOWN or 1, function() self:step() end)
end

--- Petals fly and notes rise, or what the night has.
function Dance:figure(beat)
    if beat % (2 * FIGURE) == 0 then UIEffectExport.PlayByID(self:find("Scene/Confetti"), CONFETTI, 0, false, "") end
    self:fly(self.lights.flies)
    self.coming = clock.after(FIGURE * BEAT, function() self:figure(beat + FIGURE) end)
end

function Dance:fly(effect)
    for i, place in ipairs(PLACES) do
        clock.after((i - 1) * BEAT, function() self:burst(place, effect) end)
    end
end

function Dance:burst(place, effect)
    if not self.isOpen then return end
    UIEffectExport.PlayByID(self:find("Scene/" .. place), sights.effects[effect], 0, false, "")
    if effect == "Rocket" then SoundEngineAudioServiceExport.Play("Firework") end
end

function Dance:closed()
    clock.cancel(self.coming)
    clock.cancel(self.stepping)
    clock.cancel(self.waiting)
    flights.stop(self:find("Said/Flying"))
    music.goOn()
end

--- The guests may wear something else at the next one. Only now others can stand on their stage.
function Dance:gone()
    OuesideLevelGuideExport.ForgetPics()
    self.party.after(self:hasTreat(), self.isTreatSeen)
end

Dance.clicks = { ["Leave"] = Dance.close, ["End/On"] = Dance.close, ["End/Place"] = function(self) self.way.go() end, ["Said/Row/Again"] = Dance.demonstrate }

return Dance
