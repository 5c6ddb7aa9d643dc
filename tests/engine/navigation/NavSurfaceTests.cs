/*
 * Checks the map that the build makes of a scene, and the search for the nearest walkable place on
 * it. The map is compared as text, with a letter for each cell. The search is compared with the
 * plain way of measuring the distance to each open cell.
 */
using System.Numerics;
using Engine.Navigation;
using Xunit;

namespace Tests.Engine.Navigation;

public class NavSurfaceTests : GroundTest
{
    /// <summary>The surface from above, a letter for each cell: # is closed, other letters are heights in tenths.</summary>
    static string Picture()
    {
        var map = Surface.Map!;
        return string.Join('\n', Enumerable.Range(1, map.Grid.Depth).Select(row => string.Concat(Enumerable.Range(0, map.Grid.Width).Select(x =>
        {
            // Rows are taken from the far end, so that the text has the greatest z on top, as on a
            // map.
            var cell = map.Grid.At(x, map.Grid.Depth - row);
            // A height of 0.25 becomes "2", since halves are rounded to the even number.
            return map.Kinds[cell] == NavMap.Closed ? '#' : (char)('0' + (int)MathF.Round(map.Heights[cell] * 10));
        }))));
    }

    [Theory]
    [InlineData("a box, with room around it", "0, 0, 0, 2, 1, 2", "", """
        000000000000
        000000000000
        000######000
        000######000
        000######000
        000######000
        000######000
        000######000
        000000000000
        000000000000
        """)]
    [InlineData("a thin fence from side to side", "0, 0, 0, 6, 1, 0.15", "", """
        000000000000
        000000000000
        000000000000
        000000000000
        ############
        ############
        000000000000
        000000000000
        000000000000
        000000000000
        """)]
    [InlineData("a low step, and a roof that can be walked under", "-2, 0, 0, 2, 0.2, 5; 1, 2.5, 0, 4, 0.5, 5", "", """
        222200000000
        222200000000
        222200000000
        222200000000
        222200000000
        222200000000
        222200000000
        222200000000
        222200000000
        222200000000
        """)]
    [InlineData("water with a bridge", "0, 0.4, 0, 3, 0.1, 2; -1.8, 0, 0, 0.6, 0.25, 2; 1.8, 0, 0, 0.6, 0.25, 2", "<Object name='Water'><NavArea outline='-1.1, -3; -1.1, 3; 1.1, 3; 1.1, -3'/></Object>", """
        000######000
        000######000
        00########00
        00########00
        002555555200
        002555555200
        00########00
        00########00
        000######000
        000######000
        """)]
    [InlineData("what walks or cuts its own holes doesn't count", "", "<Object name='Cat'><NavAgent/><MeshRenderer mesh='box'/></Object><Object name='Cart'><NavObstacle/><Object name='Box'><MeshRenderer mesh='box'/></Object></Object>", """
        000000000000
        000000000000
        000000000000
        000000000000
        000000000000
        000000000000
        000000000000
        000000000000
        000000000000
        000000000000
        """)]
    [InlineData("what a task will take away is still there", "", "<Object name='Place'><MendedPlace task='10007'/><Object name='Old' active='false'><MeshRenderer mesh='box'/></Object><Object name='New'/></Object>", """
        000000000000
        000000000000
        000000000000
        0000####0000
        0000####0000
        0000####0000
        0000####0000
        000000000000
        000000000000
        000000000000
        """)]
    public void The_build_finds_out_where_one_can_walk(string place, string boxes, string others, string expected)
    {
        // Ground of 6 by 5 in cells of 0.5 gives 12 letters by 10 rows. A box from -1 to 1 takes 4
        // cells and the clearance one more on each side, hence 6. The low step stays open at its
        // own height, and the roof leaves no mark.
        Load("6, 5", boxes, others, "cell='0.5' clearance='0.5'");
        // The expected text has the line ends of the source file, Picture has bare ones. Comparing
        // by hand lets a failure show the whole map.
        Assert.True(expected.ReplaceLineEndings("\n") == Picture(), $"{place}:\n{Picture()}");
    }

    [Fact]
    public void The_nearest_place_is_found_from_anywhere()
    {
        Load("12, 12", "0, 0, 0, 4, 1, 4; 5, 0, 5, 1, 1, 1");
        var (random, map) = (new Random(3), Surface.Map!);
        for (var i = 0; i < 500; i++)
        {
            // Up to 15 from the middle, while the ground ends at 6, so many points lie far outside
            // and some over the boxes.
            var point = new Vector3(random.NextSingle() * 30 - 15, 0, random.NextSingle() * 30 - 15);
            Assert.True(Surface.Nearest(point, out var place));
            var expected = Enumerable.Range(0, map.Grid.Count).Where(cell => map.Kinds[cell] != NavMap.Closed).Min(cell => Away(map.Grid, cell, point));
            Assert.Equal(expected, Vector3.Distance(point, place), 0.01f);
            // With a reach of 1, the same search may succeed only when the nearest cell is closer
            // than that.
            Assert.Equal(expected < 1, Surface.Nearest(point, out _, reach: 1));
        }
    }

    /// <summary>
    /// The distance to the nearest point of the cell's square, found by clamping the point into it.
    /// Inside the square it is 0, whereas the distance to the middle would be too long.
    /// </summary>
    static float Away(NavGrid grid, int cell, Vector3 point)
    {
        var (flat, half) = (new Vector2(point.X, point.Z), new Vector2(grid.Cell / 2));
        return Vector2.Distance(flat, Vector2.Clamp(flat, grid.Middle(cell) - half, grid.Middle(cell) + half));
    }
}
