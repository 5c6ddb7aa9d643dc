/*
 * Gives each rule line to BoardCheck.Run, which plays its command on its board and returns what
 * differs from the outcome, so an empty answer means that the rule holds. The parts of a line are
 * separated by semicolons, and words before a colon in the outcome are remarks. Rows are written
 * from top to bottom, and places are (column, row) from 0 at the top left. An outcome can be a
 * whole board, just counts of what was collected, or a bare number or "no event" for a move that
 * changes nothing. Each line stands for itself, so their order doesn't matter.
 */
using MatchCore;
using Xunit;

namespace Tests.Match;

/// <summary>The rules, a line for each: board, command, outcome. <c>MatchBot boards</c> runs such lines from a file and explains how to write them.</summary>
public class BoardTests
{
    /// <summary>
    /// The first line, traced: swapping (2,2) with (2,1) turns the lower rows into cdbb and aaac.
    /// The three a vanish, the columns above them fall by one, and ...d abcb cdbc remains. Dots are
    /// empty cells, which stay empty because no birth place is given; a line that tests births
    /// names one with "born". A digit is a box with that many hits left, so aca2 beside a match
    /// becomes a box of 1, and a box of 1 is gone. To add a rule, put the smallest board that shows
    /// it, and write down everything that remains on it.
    /// </summary>
    [Theory]
    // groups, and what they leave
    [InlineData("abcd cdab aabc ; (2,2) to (2,1) ; three a: ...d abcb cdbc")]
    [InlineData("cdcbd aacab dcadc ; (2,2) to (2,1) ; four in a row: ..c.d cdVbb dccdc")]
    [InlineData("cabd dabc bcad dacb ; (2,2) to (1,2) ; four in a column: ...d dcbc bbcd dHcb")]
    [InlineData("dcad bdab aacb dbad ; (2,3) to (2,2) ; L: .... dcdb bdOb dbcd")]
    [InlineData("cdadb aabaa dcbdc ; (2,0) to (2,1) ; five: ..b.. cdRdb dcbdc")]
    [InlineData("bcdb daac cabd bdac ; (2,3) to (2,2) ; square: ...b dbdc ccPd bdbc")]
    [InlineData("cdc bab aba dcd ; (1,1) to (1,2) ; two groups: ... ... cdc dcd ; counts a 3, b 3")]
    [InlineData("abcd bacd cbad abdc ; (1,1) to (0,1) ; the partner makes the special: .... a.c. caac aHdc")]
    [InlineData("cdaa abcd ; remove (1,1) ; a row ends where it ends: c.aa adcd")]
    // specials and pairs
    [InlineData("abcab cabdc bHcda dcabd ; tap (1,2) ; row 2 gone: ..... abcab cabdc dcabd")]
    [InlineData("abcab bHVda cabdc dcabd ; (1,1) to (2,1) ; row 1 and column 2: counts a 2, b 2, c 1, d 1")]
    [InlineData("abcda bOdab cdabc ; tap (1,1) ; all within two steps: ..... ...ab ..dbc")]
    [InlineData("abcda HbVcd bcaac dabcd ; tap (0,1) ; one sets off the other: counts a 1, b 2, c 2, d 1")]
    [InlineData("abcab caRbc bcabc abcab ; (2,1) to (1,1) ; every a: ..... ..... .b..c bbccb")]
    [InlineData("abcd bPda cab1 ; tap (1,1) ; the neighbours, then the box: .... ..cd caba ; box gone")]
    [InlineData("abcd dPHa bcd1 cabd ; (1,1) to (2,1) ; the plane carries the line to the box: .... a..d dbca cabd")]
    [InlineData("1Pc bcd ; tap (1,0) ; it lands when all has come to rest: ... b..")]
    [InlineData("aOa Paa aVb ; (1,1) to (0,1) ; on the only piece that is left: board empty")]
    [InlineData("bHRaR ccdad ; tap (1,0) ; two rainbows take two colours: ..... ..d.d ; counts a 2, b 1, c 2")]
    [InlineData("abcd cRRb 1bca ; (1,1) to (2,1) ; board empty, box gone")]
    // what is hit
    [InlineData("dbcd aca2 bacd ; (1,2) to (1,1) ; box loses one: ...d dbc1 bccd")]
    [InlineData("dbcd aca2:A bacd ; (1,2) to (1,1) ; a box of the colour: ...d dbc1:A bccd")]
    [InlineData("dbcd aca2:B bacd ; (1,2) to (1,1) ; of another colour: ...d dbc2:B bccd")]
    [InlineData("dbcd acab bacd, rope on (0,1) ; (1,2) to (1,1) ; rope gone, its a stays: d..d abcb bccd ; counts a 2")]
    [InlineData("dbcd acab bacd, ice 2 under (0,1), ice under (1,1) ; (1,2) to (1,1) ; ice 1 and none: ...d d:i1bcb bccd")]
    [InlineData("cdcbd aacab dcadc, jelly 2 on (3,0), jelly on (3,2) ; (2,2) to (2,1) ; ..cb:j1. cdVdb dccdc")]
    [InlineData("abc2 Hcab bcad, rope on (1,1), ice 2 under (1,1), ice 2 under (2,1) ; tap (0,1) ; a rope shields all below it: .b.2 ac:i2c:i1. bcad")]
    [InlineData("abKd HcKb bcad, ice 2 under (2,1) ; tap (0,1) ; drop items stay: ..K. abK:i1d bcad")]
    [InlineData("cacd aa:wba bcda ; (3,1) to (2,1) ; wallpaper spreads: ...d c:wa:wc:wb bcda")]
    // kinds with rules of their own
    [InlineData("dcab aadb c..d b..c, drop box 4 (1 plane) on (2,3) ; (2,0) to (2,1) ; a match beside two of its cells is one hit: ...b dcdP c..d b..c, drop box 3 on (2,3)")]
    [InlineData("dcab aadb cdbc, pumpkin box 1 on (1,2) ; (2,0) to (2,1) ; it begins anew: .... dcdb cdbc, pumpkin box 4 on (1,2), pumpkin 1 on (3,0)")]
    [InlineData("dcab aadb cdbc, pumpkin box 1 on (1,2), born bcd at (3,0) ; (2,0) to (2,1) ; the pumpkin doesn't stop what is born: ...b dcd. cdbc, pumpkin box 4 on (1,2), pumpkin 1 on (3,1)")]
    [InlineData("cdcbd aacab dcadc, sculpture ice under (2,1) ; (2,2) to (2,1) ; the new special makes room: .dc.d cV.bb dccdc, sculpture 2 on (2,1)")]
    [InlineData("dcab aadb cdbc bcdd, cat food box 1 (lying lying-cat-food 2) on (1,2) ; (2,0) to (2,1) ; tins tumble out: ...b d.db .cbc bc.d, lying cat food on (0,2), lying cat food on (2,3)")]
    [InlineData("Hab, cat food box 1 (lying lying-cat-food 2) on (2,0), born c at (0,0), born c at (1,0), born d at (2,0) ; tap (0,0) ; no colour is left, so they wait for new ones: c.., lying cat food on (1,0), lying cat food on (2,0)")]
    [InlineData("dcab aadb cdbc, red floor under (1,1), blue floor under (2,1) ; (2,0) to (2,1) ; only its own colour clears it: ...b dcdb cdbc, blue floor under (2,1)")]
    [InlineData("dcab aadb cdbc, puzzle piece 1 on (1,2), picture 1 (1) on (3,2) ; (2,0) to (2,1) ; a whole picture opens: ...b d.db ccbc")]
    [InlineData("dcab aadb cdbc, puzzle piece 1 on (1,2), picture 1 (1) on (3,2), picture 1 (1) on (3,1) ; (2,0) to (2,1) ; one that lacks a piece stays: ...b d.db ccbc, picture 1 on (3,1), picture 1 on (3,2)")]
    [InlineData("bPda cab1, wallpaper under (0,0) ; tap (1,0) ; planes paper their neighbours, and where they land: .:w.:w.:w. c.:wba:w")]
    // how pieces fall
    [InlineData("ab b= ca ; remove (1,2) ; through a hole: a. b= cb")]
    [InlineData("ad#b cb#a bc#d, portal (0,2) to (3,0) ; remove (3,2) ; through a portal: .d#b ab#b cc#a")]
    [InlineData("ab b= ca, wall between (1,0) and (1,1) ; remove (1,2) ; but not through a wall on the way: .b a= cb")]
    [InlineData("ab#c ba#d cb#a, portal (0,2) to (3,0) ; remove (3,0) ; the way into the portal fills up again: .b#c aa#d bb#a")]
    [InlineData("dbcd acab bacd, born dc at (0,0) ; (1,2) to (1,1) ; a new one: d..d dbcb bccd")]
    [InlineData("cdc bKa aad, exit (1,2) ; (2,2) to (2,1) ; K collected: ... c.c bdd ; counts K 1")]
    // walls and verdicts
    [InlineData("dbcd aca2 bacd, wall between (2,1) and (3,1) ; (1,2) to (1,1) ; a wall shields the box: ...d dbc2 bccd ; wall 0 between (2,1) and (3,1)")]
    [InlineData("abcd cdab abca ; (0,0) to (1,0) ; 2")]
    [InlineData("abcd cdab abca ; (3,0) to (4,0) ; nothing lies there: abcd cdab abca")]
    [InlineData("1cd bad cdb ; (1,0) to (0,0) ; 1")]
    [InlineData("dbcd acab bacd, wall between (1,2) and (1,1) ; (1,2) to (1,1) ; 4")]
    [InlineData("dbcd acab bacd, wall between (1,1) and (2,1) ; (1,2) to (1,1) ; 2")]
    [InlineData("dbcd acab bacd, rope on (1,2) ; (1,2) to (1,1) ; no event")]
    // kinds with rules of their own
    [InlineData("aabac cdcdb bcdbd, belt (head right) on (0,2), belt (middle right) on (1,2), belt (tail left) on (2,2) ; (3,0) to (2,0) ; a belt brings its last piece to the front: ...bc cdcdb dbcbd, belt on (0,2), belt on (1,2), belt on (2,2)")]
    [InlineData("Habcd bcdab, pipe 1 on (2,0) ; tap (0,0) ; a pipe ends a blast that crosses it: ..acd bcdab, pipe 1 on (2,0)")]
    [InlineData("Habcd bcdab, lying pipe 1 on (2,0) ; tap (0,0) ; one that runs along it breaks it, and goes on: ..... bcdab")]
    [InlineData("dbcd acab bacd, pipe 1 on (2,1) ; (1,2) to (1,1) ; 2")]
    [InlineData("dbcd acab bacd, curtain red 3, curtain 1 on (3,0) ; (1,2) to (1,1) ; three a open it: ...d dbcb bccd")]
    [InlineData("dbcd acab bacd, curtain red 4, curtain 1 on (3,0) ; (1,2) to (1,1) ; they are too few: ...d dbcb bccd, curtain 1 on (3,0)")]
    [InlineData("dbcdc acabb bacdd, vacuum (red 3 left 2) on (4,0) ; (1,2) to (1,1) ; it has all, and drives: ..... dbcbb bccdd")]
    [InlineData("dbcVc acabb bacdd, vacuum (red 3 left 2) on (4,0) ; (1,2) to (1,1) ; a special on its way goes off: ..... dbc.. bccbd")]
    [InlineData("dbcd acab bacd, camera on (3,1) ; (1,2) to (1,1) ; cameras stay: ...d dbca bccd, camera on (3,1)")]
    [InlineData("dbcd acab bacd, red key on (0,1) ; (1,2) to (1,1) ; a key matches as its colour does: ...d dbcb bccd")]
    public void A_move_comes_out_as_the_rules_say(string check) => Assert.Empty(BoardCheck.Run(check));
}
