using System.Numerics;
using Engine.Drawing;
using QmCore.Data;
using tbl;
using VX.Game.Effect;
using Vxf.UI;

/// <summary>Shows what only code can begin: copies an object and starts what lies on it. A clip says how often.</summary>
public sealed class BegunByCode : Component
{
    const float FlightTime = 1.6f, HangTime = 2.4f, DiscSize = 0.03f;   // seconds, and a part of the screen's height
    const string Photograph = "gallery";
    [RowOf(typeof(QmEffectInfo))] const int Glimmer = 1010;

    SceneObject? begun;

    /// <summary>It stays unseen itself.</summary>
    [Authored(Required = true)] public SceneObject Original = null!;

    /// <summary>Where it flies to, what it hangs on, and what it marks or colours.</summary>
    [Authored(Required = true)] public Transform Target = null!;

    public void Play()
    {
        if (begun.Alive()) begun.Destroy();
        begun = Original.Copy(Transform);
        begun.ActiveSelf = true;
        begun.Get<GameFlyer>()?.StartFly(Target.Position, FlightTime, reverse: false);
        begun.Get<PrefabEffect>()?.Execute(new TablePrefabEffect { destoryTime = HangTime }, new TablePrefabEffectRes(), Target);
        begun.Get<CustomTweenerColor>()?.onUpdate = colour => Target.Get<IColored>()!.Color = colour;
        begun.Get<DoubleRainbowlineEffect>()?.Effect = EffectItem.Play(new EffectParams(Glimmer, Target.Object, 0, 1, 1, 0, null, 0, ""));
        begun.Get<GameEffectHolder>()?.Attach("samples/Sparks", "", "fx_light", GameEffect.AttachMode.FOLLOW);
        if (begun.Get<GLDrawScreenCircle>() is { } discs) Mark(discs);
        if (begun.Get<LocalJpgLoader>() is { } pictures) Show(pictures);
    }

    void Mark(GLDrawScreenCircle discs)
    {
        var place = Camera.Main!.WorldToScreen(Target.Position);
        discs.Add(new Vector2(place.X, place.Y), new Color(1, 1, 1, 0.6f), Screen.Height * DiscSize);
    }

    /// <summary>The player's folder has no pictures yet: it gets one of what is on the screen.</summary>
    static void Show(LocalJpgLoader pictures)
    {
        Screen.Read().Save(Path.Combine(Folders.Persistent, "localimage", Photograph + ".jpg"));
        pictures.LoadJpgSync(Photograph);
    }
}
