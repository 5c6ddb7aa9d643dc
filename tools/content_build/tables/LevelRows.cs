/*
 * Turns a level from the match core's form into a row of the map table, which Levels encodes or
 * hands out for checks. Of copies the plain values, fills the lists of the new row in their given
 * order, and leaves nested data to Pool, Born, Held, Aim and Dropped. The list of pieces to load
 * comes last and is worked out by KindsOf, the one step here that needs the table of kinds. No
 * state is kept between calls.
 */
using MatchCore;
using QmCore.Data;

namespace ContentBuild;

/// <summary>Rows of the map table, made of levels as the match core reads them.</summary>
static class LevelRows
{
    public static QmMapInfo Of(MapRow from, KindTable kinds)
    {
        // A value added to MapRow reaches the table only if it is copied in this method as well;
        // nothing here tells of one left out.
        var level = new QmMapInfo
        {
            Id = from.Id, Name = from.Name, Row = from.Row, Column = from.Column, MaxStep = from.MaxStep, Diff = from.Diff, Star = from.Star,
            DropHint = from.DropHint, LevelModel = from.LevelModel, MinDropUpperlimit = from.MinDropUpperlimit,
            LevelGuideId = from.LevelGuideId,
        };
        level.Board.AddRange(from.Board);
        level.Pieces.AddRange(from.Pieces);
        level.Floor.AddRange(from.Floor);
        level.Coverings.AddRange(from.Coverings);
        level.Target.AddRange(from.Target.Select(static goal => new QmCollectInfo { Id = goal.Id, Count = goal.Count }));
        level.Drops.AddRange(from.Drops.Select(Born));
        level.ItemsPool.AddRange(Pool(from.ItemsPool));
        level.ItemsPoolB.AddRange(Pool(from.ItemsPoolB));
        level.SprogItemsPool.AddRange(Pool(from.SprogItemsPool));
        level.SupperItemsPool.AddRange(Pool(from.SupperItemsPool));
        level.PiecesB.AddRange(from.PiecesB);
        level.DropItemPools.AddRange(from.DropItemPools.Select(Dropped));
        level.DropItemIndexes.AddRange(from.DropItemIndexes);
        // The cast goes by number and checks nothing: a value for which the enum has no name
        // passes through, so both sides must number their kinds alike.
        level.Collects.AddRange(from.Collects.Select(static value => (QmMapInfo.CollectBlock)value));
        level.DropDirectionS.AddRange(from.DropDirectionS.Select(static value => (QmMapInfo.DropDirection)value));
        level.Portal.AddRange(from.Portal.Select(static end => new QmMapInfo.PortalData { Type = (QmMapInfo.PortalBlock)end.Type, Id = end.Id }));
        level.Walls.AddRange(from.Walls.Select(static wall => new QmMapInfo.WallData { Up = wall.Up, Left = wall.Left }));
        level.rocketTargetPrioritys.AddRange(from.RocketTargetPrioritys.Select(Aim));
        level.QuestionBox.AddRange(from.QuestionBox.Select(Held));
        level.CurtainTargetList.AddRange(from.CurtainTargetList.Select(static goal => new QmMapInfo.CurtainData { TargetID = goal.Id, TargetCount = goal.Count }));
        // Joins the board without its voids, the kinds the level itself can bring, and ten special
        // pieces that are added whatever the level holds. Ids of 0 or less and repeats are then
        // dropped and the rest sorted, so 7, 0, 7, 3 among them would leave 3 and 7.
        level.ResourcePieces.AddRange(KindsOf(from, kinds));
        return level;
    }

    /// <summary>Everything that can come to lie on the board, so that it is loaded before play.</summary>
    static IEnumerable<int> KindsOf(MapRow level, KindTable kinds) =>
        level.Board.Where(static id => id != PieceIds.Void)
            .Concat(level.KindsIn(kinds))
            .Concat([PieceIds.Area, PieceIds.Rainbow, PieceIds.Plane, PieceIds.Column, PieceIds.Row])
            .Concat([PieceIds.BigArea, PieceIds.PlaneWithColumn, PieceIds.PlaneWithRow, PieceIds.PlaneWithArea, PieceIds.PlaneWithPlane])
            .Where(static id => id > 0).Distinct().Order();

    /// <summary>
    /// Makes new elements at each call, so the pools of a row share none. Probabilities pass as
    /// they are, without being scaled to a sum.
    /// </summary>
    static IEnumerable<QmItemPoolElement> Pool(List<MapRow.Share> shares) =>
        shares.Select(static share => new QmItemPoolElement { Id = share.Id, Probability = share.Probability });

    /// <summary>
    /// Both special pools carry probabilities and go through Pool, while the first drops are plain
    /// values and are copied in their order.
    /// </summary>
    static QmMapInfo.BornBlock Born(MapRow.Birth birth)
    {
        var born = new QmMapInfo.BornBlock { Type = (QmMapInfo.BornType)birth.Type };
        born.SpecialPool.AddRange(Pool(birth.SpecialPool));
        born.SpecialCoveringsPool.AddRange(Pool(birth.SpecialCoveringsPool));
        born.FirstDrop.AddRange(birth.FirstDrop);
        return born;
    }

    /// <summary>
    /// Unfolds two levels, the contents of a box and the cells of each content. The count and the
    /// cells are copied side by side and not compared.
    /// </summary>
    static QmMapInfo.QuestionBoxDataS Held(MapRow.Box box)
    {
        var held = new QmMapInfo.QuestionBoxDataS { has_id = box.Number };
        foreach (var content in box.Contents)
        {
            var thing = new QmMapInfo.QuestionBoxData { PieceID = content.Kind, PieceNum = content.Count, BoxPosType = (QmMapInfo.QuestionBoxPos)content.Places };
            thing.PiecePos.AddRange(content.Cells.Select(static cell => new QmMapInfo.Position { X = cell.X, Y = cell.Y }));
            held.BoxDatas.Add(thing);
        }
        return held;
    }

    /// <summary>
    /// Kinds and cells are both copied whatever the type is, so either list may be empty.
    /// </summary>
    static QmMapInfo.RocketTargetPriority Aim(MapRow.Aim aim)
    {
        var priority = new QmMapInfo.RocketTargetPriority { type = (QmMapInfo.RocketTargetType)aim.Type };
        priority.piece_id_list.AddRange(aim.Kinds);
        priority.block_list.AddRange(aim.Cells.Select(static cell => new QmMapInfo.Position { X = cell.X, Y = cell.Y }));
        return priority;
    }

    /// <summary>
    /// Each inner list gets an object of its own, since the row holds a list of objects: [[1, 2],
    /// [3]] becomes two, with the items 1, 2 and 3.
    /// </summary>
    static QmMapInfo.DropItemsData Dropped(List<int> items)
    {
        var dropped = new QmMapInfo.DropItemsData();
        dropped.Items.AddRange(items);
        return dropped;
    }
}
