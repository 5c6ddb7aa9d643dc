using System.Text.RegularExpressions;

// Skins. Kinds with points show each of theirs by an animation instead.
public sealed partial class QMEntityController
{
    /// <summary>Shows numbered variants of the skins that have any.</summary>
    public static bool EnableSwitchSkin { get; set; }
    public static int ItemSkinIndex { get; set; } = 1;

    public string Skin { get; set; } = "";

    /// <summary>Shows a skin as its kind does.</summary>
    public void SetSkin(string skin)
    {
        if (Looks is not null) skin = Looks.ShowSkin(skin);
        if (skin == "") return;
        var number = skin.Length == 6 && (skin.StartsWith("Skin_") || skin.StartsWith("Rope_")) ? skin[5] - '0' : 0;
        var numbered = Looks?.Skins ?? kind?.Skins ?? [];
        if ((number > 0 && number <= numbered.Length ? numbered[number - 1] : kind?.OtherSkin) is { } state) GameHelper.EntityPlayAnimation(this, state);
        else ForceSetSkin(skin);
    }

    /// <summary>Changes the skeleton's skin, whatever the kind.</summary>
    public void ForceSetSkin(string skin)
    {
        Skin = skin;
        if (skin == "" || Graphic is null) return;
        Graphic.Skin = skin;
        Graphic.Rest();
    }

    public string GetRealSkin() => EnableSwitchSkin ? GetSwitchSkinName(Skin, ItemSkinIndex) : Skin;

    /// <summary>The numbered variant of a skin; the skin itself where there is none.</summary>
    public string GetSwitchSkinName(string skinName, int index)
    {
        if (!HasVariants().IsMatch(skinName)) return skinName;
        var variant = skinName[..(skinName.LastIndexOf('_') + 1)] + index;
        return Graphic?.Data is not { } data || Array.Exists(data.Skins, skin => skin.Name == variant) ? variant : skinName;
    }

    [GeneratedRegex("^I_")] private static partial Regex HasVariants();
}
