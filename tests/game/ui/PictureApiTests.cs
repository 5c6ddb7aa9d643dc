/*
 * Checks the script calls for images, raw images and texts, then how pictures are loaded, shared,
 * blurred and released. Fill writes three square pictures of different sizes, so a width tells
 * which one is shown. Tests open the shared Template with Show and pass its children to the
 * scripts with Name. Plain names take effect within the call, while names in the form "ui[coin]"
 * arrive some frames later, so those tests must step before they look.
 */
using System.Numerics;
using Engine.Content;
using Engine.Drawing;
using Engine.Ui;
using Xunit;

namespace Tests.Ui;

public class PictureApiTests : PanelTest
{
    /// <summary>
    /// The base must run too, since it writes the canvas under which every panel is placed.
    /// </summary>
    protected override void Fill()
    {
        base.Fill();
        foreach (var (name, size) in new[] { ("coin", 40), ("rose", 60), ("leaf", 20) })
            Write($"art/ui/{name}.svg", $"<svg xmlns=\"http://www.w3.org/2000/svg\" viewBox=\"0 0 9 9\" width=\"{size}\" height=\"{size}\"><rect width=\"9\" height=\"9\"/></svg>");
    }

    /// <summary>
    /// The icon and photo start at 10 by 10, a size none of the pictures has, so an unchanged width
    /// means that no picture was applied.
    /// </summary>
    const string Template = """
        <Rect size="1000, 800">
          <Rect name="icon" size="10, 10"><Image/></Rect>
          <Rect name="photo" size="10, 10"><RawImage/></Rect>
          <Rect name="label" size="200, 50"><Text content="Hello" fontSize="40" color="#10203040"/><TextOverflowEllipsis/></Rect>
        </Rect>
        """;

    /// <summary>
    /// Each script runs in a fresh panel and its results are joined with blanks, so an empty name
    /// leaves the blank at the end of "10 photo ". The background fitted to the label adds the
    /// margins to its 200 by 50, giving 220 by 60, and moves the label by half of 20. Values that
    /// are not accepted, such as overflow method 2 or the colour "odd", leave the earlier one in
    /// place.
    /// </summary>
    [Theory]
    [InlineData("I.SetName(icon, 'coin', true) return W.GetWidth(icon)", "40")]
    [InlineData("I.SetName(photo, 'Some/Where/rose', true) return W.GetWidth(photo)", "60")]
    [InlineData("I.SetName(photo, 'Nothing', true) I.SetName(photo, '', true) return W.GetWidth(photo), I.GetName(photo), I.GetName(icon)", "10 photo ")]
    [InlineData("I.LoadImageByNameVisible(icon, '') return W.GetVisible(icon)", "false")]
    [InlineData("I.LoadImageByNameVisible(icon, 'Nothing') local missing = W.GetVisible(icon) I.LoadImageByNameVisible(icon, 'rose') return missing, W.GetVisible(icon), W.GetHeight(icon)", "false true 60")]
    [InlineData("I.SetFillAmount(icon, 0.25) return I.GetFillAmount(icon), I.GetFillAmount(photo)", "0.25 1")]
    [InlineData("I.SetRawImageUVRectY(photo, 0.5) return I.GetRawImageUVRectY(photo)", "0.5")]
    [InlineData("I.SetSize(icon, { x = 7, y = 8 }) I.SetLocalPos(icon, { x = 1, y = 2 }) return W.GetHeight(icon), W.GetLocalPosY(icon)", "8 2")]
    [InlineData("I.SetTextBgAda(icon, label, 20, 10, true) return W.GetWidth(icon), W.GetHeight(icon), W.GetLocalPosX(label)", "220 60 10")]
    [InlineData("T.SetOverflowMethod(label, 0) T.SetOverflowMethod(label, 2) T.SetMultiLine(label, true) return T.GetOverflowMethod(label), T.GetMultiLine(label)", "0 true")]
    [InlineData("local before = T.GetHtmlColor(label) T.SetHtmlColor(label, '#ff000080') T.SetHtmlColor(label, 'odd') return before, T.GetHtmlColor(label)", "10203040 FF000080")]
    [InlineData("T.SetFontStyle(label, 3) T.SetAlignment(label, 8) T.SetFontSize(label, 30) return T.GetFontStyle(label), T.GetAlignment(label), T.GetFontSize(label)", "3 8 30")]
    [InlineData("T.SetTextSize(label, 'Hi', 500, 900) return W.GetWidth(label)", "200")]
    [InlineData("T.SetTextSize(label, 'Hi', 1, 900) return W.GetWidth(label) == L.GetPreferredWidth(label)", "true")]
    [InlineData("T.SetTextSize(label, 'one two three four', 1, 120) return W.GetWidth(label), W.GetHeight(label) > 80", "120 true")]
    [InlineData("T.CenterTextAccordingPreferredWidth(label, 900, 'H') return T.GetText(label), W.GetWidth(label) < 60", "Hello true")]
    [InlineData("T.SetText(label, 'A rose is a rose is a rose') T.SetEllipsize(label) return T.GetText(label):sub(-3), L.GetPreferredWidth(label) < 200", "... true")]
    [InlineData("W.SetVisible(label, false) return L.GetPreferredHeight(label) > 30, L.GetPreferredHeight(icon), L.GetMinWidth(999)", "true 0 0")]
    public void Scripts_set_pictures_and_texts(string script, string expected)
    {
        Show(Template);
        Name("icon", "photo", "label");
        // The locals go on the same line as the script because Answer wraps both in one function;
        // W comes from Answer itself.
        Assert.Equal(expected, Answer("local I, T, L = UIImageExport, UITextExport, UILayoutUtilityExport " + script));
        // Pictures that do not exist must be passed over without an error as well.
        Assert.Empty(Errors);
    }

    [Fact]
    public void What_is_grey_gets_its_colours_back()
    {
        var image = Show(Template).GetBelow<Image>()!;
        Name("icon");
        Run("UIImageExport.SetImageGray(icon)");
        Assert.Equal(1, image.Grey);
        Run("UIImageExport.SetGrayEffectEnable(icon, false)");
        Assert.Equal(0, image.Grey);
    }

    [Fact]
    public void The_sprite_that_was_asked_for_last_shows()
    {
        var panel = Show(Template);
        Name("icon");
        var image = panel.GetBelow<Image>()!;
        // Both loads are under way at once, and the width is still 10 right after the call. Once
        // they are done, rose must show, whichever arrived first.
        Run("UIImageExport.SetName(icon, 'ui[coin]', true) UIImageExport.SetName(icon, 'ui[rose]', true)");
        Assert.Equal(10, image.Rect.Width);
        Step(3);
        Assert.Equal(("rose", 60), (image.Sprite!.Name, image.Rect.Width));
        // Here the plain name is applied at once while the other is still loading; the late
        // arrival of rose must not replace coin.
        Run("UIImageExport.SetName(icon, 'ui[rose]', false) UIImageExport.SetName(icon, 'coin', false)");
        Step(3);
        Assert.Equal("coin", image.Sprite.Name);

        // A picture that cannot be found clears the sprite and also switches the object off.
        UIImageExport.ShowSpriteAtlasWithNullSetActive(image.Object, image, "ui[nothing]", false);
        Step(3);
        Assert.Equal((null, false), (image.Sprite, image.Object.ActiveSelf));

        UIImageExport.ShowSpriteAtlas(image, "ui[leaf]", true);
        // The panel is destroyed while leaf is loading, so the result must be dropped and not set
        // on a dead image.
        panel.DestroyNow();
        Step(3);
        Assert.Null(image.Sprite);
    }

    [Fact]
    public void Only_pictures_made_on_the_way_are_destroyed()
    {
        var photo = Show(Template).GetBelow<RawImage>()!;
        Name("photo", "icon");
        Run("UIImageExport.SetName(photo, 'coin', true)");
        // This texture belongs to the loaded asset, which others may show: releasing it must only
        // take it off the photo.
        var shared = photo.Texture!;
        Run("UIImageExport.ReleaseAndDestroyImage(photo)");
        Assert.Equal((null, false), (photo.Texture, shared.IsDestroyed));

        Run("UIImageExport.SetBlurMaskSprite(photo, 15, 2)");
        // The blurred view is made for this photo alone, so releasing it must destroy it or its
        // memory would be lost.
        var snapshot = photo.Texture!;
        Assert.Equal(new Vector2(1080, 1920), photo.Rect.Size);
        Run("UIImageExport.ReleaseAndDestroyImage(photo)");
        Assert.True(snapshot.IsDestroyed);

        Run("UIImageExport.SetName(icon, 'coin', true)");
        // The icon still shows coin, so nothing counts as unused.
        Assert.Equal(0, Assets.UnloadUnused());
    }

    [Fact]
    public void A_dialog_can_stand_before_a_blurred_view()
    {
        // The view is really drawn here, so the test needs a host that renders offscreen, at half
        // the design size of 1080 by 1920.
        using var host = new Host(new HostOptions(HostMode.Offscreen, Width: 540, Height: 960));
        var photo = Show("""<Rect anchor="fill"><Image color="#ff0000"/><Rect name="photo"><RawImage/></Rect></Rect>""").GetBelow<RawImage>()!;
        Name("photo");
        var behind = new SceneObject("Behind", PanelService.PanelRoot!.Transform, rectangle: true) { Layer = LayerUtil.UI }.Add<Canvas>();
        (behind.OverridesSorting, behind.SortingOrder) = (true, 5);
        behind.Object.Add<Image>();
        (behind.Object.Rect.Size, behind.Object.Rect.AnchoredPosition) = (new Vector2(540, 1920), new Vector2(-270, 0));
        Step();
        Run("UIImageExport.SetBlurMaskSprite(photo, 3, 1)");
        var view = ((RenderTexture)photo.Texture!).Read();
        // Green tells the pictures apart: white has 1 and the panel's own red has 0, so a panel
        // caught in its own view would darken the left side.
        float Light(float across) => view[(int)(view.Width * across), view.Height / 2].G;
        Assert.Equal((1, 0), (Light(0.2f), Light(0.8f)));
        // The sharp edge in the middle must have become a slope: about half at the edge and
        // brighter a little to its left.
        Assert.InRange(Light(0.5f), 0.3f, 0.7f);
        Assert.InRange(Light(0.48f), 0.5f, 0.95f);
    }
}
