using System.Numerics;
using Engine.Drawing;
using Xunit;

namespace Tests.Engine.Drawing;

/// <summary>Where the processor plays the graphics card, of a scrolled road only what comes into view is drawn.</summary>
public class DriftingPartTests : PictureTest
{
    readonly string card = Device.GraphicsName;

    [PictureFact]
    public void A_scrolled_road_looks_as_if_it_were_drawn_anew()
    {
        var (at, sign, spotted) = (0f, Color.White, -1);
        Show(list =>
        {
            Fill(list, 0, -at, 10, 400, new Color(0.2f, 0.5f, 0.3f));
            for (var row = 0; row < 80; row++)   // from the far end to the near one
                if (MathF.Abs(40 - row - at) < 7) Fill(list, row % 3 - 1, 40 - row - at, 10, 1.6f, new Color(row % 5 / 4f, row % 7 / 6f, row == spotted ? 1 : 0, 0.7f));
        });
        Show(list => Fill(list, 2, 4, 3, 1, sign));
        foreach (var (way, steps) in new[] { (0.3f, 40), (-1.1f, 30), (0.1f, 5), (2f, 9), (0f, 3), (-0.2f, 20) })
        {
            for (var i = 0; i < steps; i++)
            {
                at += way;
                sign = new Color(i % 2, 0, 0);
                if (i == 4) spotted = 40 - (int)at;   // one in view changes its colour
                var moved = Draw("llvmpipe");
                if (way != 0 && i is 3 or > 6) Assert.InRange(Screen.DrawCalls, 2, 3);   // new rows and the sign; all at once would be one
                var drawn = Draw("a card");
                for (var y = 0; y < moved.Height; y++)
                    for (var x = 0; x < moved.Width; x++)
                        if (Vector4.Distance(moved[x, y].ToVector(), drawn[x, y].ToVector()) > 0.03f) Assert.Fail($"{x},{y} is {moved[x, y]} and not {drawn[x, y]} at {at}.");
            }
        }
    }

    public override void Dispose()
    {
        Device.GraphicsName = card;
        base.Dispose();
    }

    Pixels Draw(string by)
    {
        Device.GraphicsName = by;
        return Look();
    }
}
