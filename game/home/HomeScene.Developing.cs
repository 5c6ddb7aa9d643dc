/*
 * Polls two keys each frame while App.IsDevelopment holds, and compares the cells stored for
 * pieces with where their objects really are, in the log and with two posts; no piece is changed
 * by it.
 */
using Engine.Effects;

// Keys for developers: A tells what stands on other pieces, B marks where the selected piece is and where its cells are.
public sealed partial class HomeScene
{
    LineRenderer? testCubeTopLeft, testCubeCenter;

    protected override void OnUpdate()
    {
        if (!App.IsDevelopment) return;
        if (Input.Pressed(Key.A)) TellCarried();
        if (Input.Pressed(Key.B)) MarkSelected();
    }

    void TellCarried()
    {
        foreach (var piece in furnitureInfos.Values)
        {
            if (!piece.IsCarried) continue;
            // The two may differ while the piece below is dragged: the son's transform travels
            // along as its child, but its TopLeft waits for FindCells when that piece is put down.
            var place = $"topleft:{piece.TopLeft.X}_{piece.TopLeft.Y} name:{piece.Obj.Name};    pos:{GetGridPos(piece.Obj.Transform.Position)}";
            VXDebug.Log($"son furniture is :{piece.itemIndex};degree:{piece.Degree}; {place}");
        }
    }

    void MarkSelected()
    {
        // Made at the first press and then reused; without a selection they stay where they last
        // were.
        testCubeTopLeft ??= Post(nameof(testCubeTopLeft), 5, new(1, 0, 1));
        testCubeCenter ??= Post(nameof(testCubeCenter), 8, new(0, 0.6f, 1));
        if (currentSelected is not { } piece) return;
        (testCubeTopLeft.Transform.LocalPosition, testCubeCenter.Transform.LocalPosition) = (GetLocalPos(piece.Footprint), piece.Obj.Transform.LocalPosition);
        VXDebug.Log($"{nameof(testCubeTopLeft)} pos0:[{piece.Obj.Transform.LocalPosition}]....pos2:[{GetLocalPos(piece.Footprint)}];gird: {piece.TopLeft.X}_{piece.TopLeft.Y}");
    }

    LineRenderer Post(string name, float height, Color color)
    {
        // A child of the scene, so its LocalPosition counts from the scene's own origin.
        var post = new SceneObject(name, Transform).Add<LineRenderer>();
        (post.Points, post.Width, post.Color) = ([default, new(0, height, 0)], 0.1f, color);
        return post;
    }
}
