using System.Numerics;
using QmCore.Data;
using Tests.Framework;

namespace Tests.Ui;

/// <summary>A test with panels of its own, which scripts load and a simulated pointer clicks.</summary>
public abstract class PanelTest : ScriptTest
{
    protected PanelTest() => QmTableConst.InitLoader(static _ => []);

    protected static PanelService Panels => PanelService.Instance!;

    /// <summary>The file of what all panels lie under.</summary>
    public const string Canvas = "templates/panels/items/Canvas.xml";

    public const string CanvasText = """
        <Object>
          <Object/>
          <Object name="UICamera" position="0, 0, -50"><Camera mask="UI" isOverlay="true" order="100" halfHeight="8.28"/></Object>
          <Object><Camera mask="UICulling"/></Object>
          <Rect name="PanelRoot" layer="UI"><Canvas/><CanvasScaler mode="Expand"/><CanvasGroup/></Rect>
        </Object>
        """;

    protected override void Fill() => Write(Canvas, CanvasText);

    /// <summary>Starts the scripts with one panel, loaded and shown; the script's global "panel" is its id.</summary>
    protected SceneObject Show(string template)
    {
        Write("templates/panels/Probe.xml", template);
        Start();
        Run("""
            panel = UIPanelServiceExport.LoadPanel("Probe", "Probe", 10)
            UIWindowExport.SetVisible(panel, true)
            """);
        Step();
        Heard();
        return PanelService.GetWindowObject(Run<uint>("return panel"))!;
    }

    /// <summary>Gives the scripts the ids of the panel's children as globals of their names.</summary>
    protected static void Name(params string[] children)
    {
        foreach (var child in children) Run($"{child} = UIWindowExport.GetChildByName(panel, '{child}')");
    }

    /// <summary>What a script returns, with blanks between.</summary>
    protected static string? Answer(string script) => Run<string>($$"""
        W, U = UIWindowExport, UIPanelServiceExport
        local all = table.pack((function() {{script}} end)())
        for i = 1, all.n do all[i] = type(all[i]) == "number" and string.format("%.4g", all[i] + 0) or tostring(all[i]) end
        return table.concat(all, " ")
        """);

    /// <summary>Moves, presses or releases the pointer at a place of the panel, counted from its middle, and plays the frame.</summary>
    protected static void Point(InputKind kind, float x, float y)
    {
        Input.Post(new InputEvent(kind, new Vector2(x + Panel.Width / 2, y + Panel.Height / 2) / 2));   // the screen is half as large as the design
        Step();
    }

    protected static void Click(float x, float y)
    {
        Point(InputKind.PointerDown, x, y);
        Point(InputKind.PointerUp, x, y);
    }

    /// <summary>What the scripts heard, apart from their updates.</summary>
    protected static string Messages() =>
        string.Join("; ", (Heard() ?? "").Split("; ").Where(static line => !line.StartsWith("update")).Select(static line => line.Replace("OnPanelMessage ", "").Replace(" nil", "")));
}
