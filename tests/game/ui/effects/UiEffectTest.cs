/*
 * Gives effect tests their template, two clips and a way to add table rows. Fill writes the files;
 * a test then calls Row before it plays an effect, and counts with Seen.
 */
using Engine.Effects;
using tbl;

namespace Tests.Ui;

/// <summary>A test with a panel, an effect "Glitter" and rows of the common effect table that play it.</summary>
public abstract class UiEffectTest : PanelTest
{
    protected override void Fill()
    {
        base.Fill();
        Write("templates/effects/Glitter.xml", """
            <Object>
              <EffectComponent/><GameEffect duration="0.5"/><ClipPlayer clips="Short, Long" playsOnEnable="false"/>
              <Object name="Dots"><ParticleSystem sortingFudge="2.5"/></Object>
            </Object>
            """);
        // The last key sets a clip's length, 0.25 or 1 second, which tests compare with what Play
        // returns.
        foreach (var (name, seconds) in new[] { ("Short", 0.25f), ("Long", 1) })
            Write($"clips/{name}.xml", $"""<Clip Name="{name}"><Track Member="Transform.LocalPosition" Keys="0: 0 0 0; {seconds}: 1 0 0"/></Clip>""");
    }

    /// <summary>
    /// Replaces a row of the same id in the shared table.
    /// </summary>
    protected static CommonEffectConfig Row(int id, float life = 1, int bindtype = 2, string dummy = "") =>
        CommonEffectConfigUtility.Instance.Data[id] = new CommonEffectConfig { id = id, res_path = "effects/Glitter", life = life, scale = 1, bindtype = bindtype, dummy = dummy };

    /// <summary>
    /// Each Glitter holds one ParticleSystem, so this counts effects.
    /// </summary>
    protected static int Seen => Scenes.FindAll<ParticleSystem>().Count();
}
