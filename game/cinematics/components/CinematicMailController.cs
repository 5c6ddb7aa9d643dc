/*
 * Fills a story letter's texts and pictures from the data that arrives with one event, and keeps
 * the id of the cinematic it belongs to. A second event, sent on closing, resumes that cinematic
 * by the stored id. Both handlers stay registered from creation to destruction, so the id carries
 * over from one to the other.
 */
using Engine.Drawing;
using Engine.Ui;

/// <summary>Writes a letter of the story on its panel. When the player has read it, its scene goes on.</summary>
public sealed class CinematicMailController : Component
{
    const string Pictures = "Texture/UI/Cinematic/Mail/";

    int cinematicSequenceId = GameCinematicService.INVALID_ID;

    [Authored] public RawImage? titleImage;
    [Authored] public SceneObject? titleImageRoot;
    [Authored] public RawImage? rawImage;
    [Authored(Required = true)] public Text? textSalutation;
    [Authored(Required = true)] public Text? textParagraph;
    [Authored(Required = true)] public Text? textSignature;

    protected override void OnCreate()
    {
        GameEventManager.Instance.RegisterEvent(GameEventDefine.OnCinematicMail, OnCinematicMail);
        GameEventManager.Instance.RegisterEvent(GameEventDefine.OnCloseCinematicMail, OnCloseCinematicMail);
    }

    protected override void OnDestroy()
    {
        GameEventManager.Instance.UnregisterEvent(GameEventDefine.OnCinematicMail, OnCinematicMail);
        GameEventManager.Instance.UnregisterEvent(GameEventDefine.OnCloseCinematicMail, OnCloseCinematicMail);
    }

    void OnCinematicMail(GameEventArgs? args)
    {
        if (args is not GameEventDefine.LuaToCSharpEventArgs { data: { } letter }) return;
        // The id comes as text: "12" becomes 12, a missing one -1. Text that is no number throws
        // here, before anything on the panel has changed.
        cinematicSequenceId = int.Parse(letter.Get<string>("cinematicId") ?? "-1");
        textSalutation!.Content = letter.Get<string>("salutation") ?? "";
        textParagraph!.Content = letter.Get<string>("paragraph") ?? "";
        textSignature!.Content = letter.Get<string>("signature") ?? "";
        var hasTitle = letter.Get<bool>("showTitleImage");
        titleImageRoot?.ActiveSelf = hasTitle;
        Show(titleImage, hasTitle ? letter.Get<string>("titleImageName") : "");
        Show(rawImage, letter.Get<string>("imageName"));
    }

    static void Show(RawImage? image, string? name)
    {
        if (image is null) return;
        // The name is relative to the folder, without a path of its own. With no name or no loader
        // the texture becomes null, which also clears the previous letter's picture and switches
        // the image off below.
        image.Texture = string.IsNullOrEmpty(name) ? null : ResourceService.Instance.GetResourceLoader(ResourceType.Texture)?.Load<Texture>(Pictures + name);
        image.Enabled = image.Texture is not null;
    }

    void OnCloseCinematicMail(GameEventArgs? args)
    {
        GameCinematicExport.Resume(cinematicSequenceId);
        // Forgotten only after the resume has used it, so that another close without a new letter
        // doesn't pass the same id again.
        cinematicSequenceId = GameCinematicService.INVALID_ID;
    }
}
