-- A sample of a panel: 300 letters with gifts, a dialog to read one, and "take all". Opened by: require "letters" :open()
local panels = require "panels"

local FRIENDS = { "Mrs Willow", "Tom the baker", "The bees", "Rosie", "Old Barnaby" }
local TEXTS = {
    "The first tulips are out! I have put some coins into the envelope, for new seeds.",
    "Your garden smells all the way down to the bakery. Come by for a bun.",
    "Bzz! Bzzz bzz, bzz. Bzz?",
}

local letters = {}
for number = 1, 300 do
    letters[number] = { from = FRIENDS[number * 7 % #FRIENDS + 1], text = TEXTS[number % #TEXTS + 1], coins = 10 + number * 5 % 45 }
end

local Letters = panels.dialog { name = "samples/Letters" }
local Letter = panels.dialog { name = "samples/Letter" }

function Letters:loaded()
    self.rows = self:list("Sheet/Letters", function(row, letter)
        row:picture("Envelope", letter.isRead and "letter_open" or "letter")
        row:text("From", letter.from)
        row:text("Gift/Count", letter.coins)
        row:show("Gift", not letter.isTaken)
    end, function(letter) Letter:open(letter) end)
end

function Letters:opened()
    self.rows:show(letters)
end

Letters.clicks = { ["Sheet/TakeAll"] = function(self)
    for _, letter in ipairs(letters) do letter.isTaken = true end
    self:enable("Sheet/TakeAll", false)
    self.rows:show(letters)
end }

function Letter:opened(letter)
    self.letter, letter.isRead = letter, true
    self:text("Sheet/Heading/Title", letter.from)
    self:text("Sheet/Text", letter.text)
    self:text("Sheet/Gift/Count", letter.coins)
    self:enable("Sheet/Take", not letter.isTaken)
    Letters.rows:show(letters)
end

Letter.clicks = { ["Sheet/Take"] = function(self)
    self.letter.isTaken = true
    Letters.rows:show(letters)
    self:close()
end }

return Letters
