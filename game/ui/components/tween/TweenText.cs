using Engine.Ui;

namespace Vxf.UI;

/// <summary>Reveals a text letter by letter. What is marked up looks from its first letter on as it will at the end.</summary>
public sealed class TweenText : Tweener
{
    static readonly string[] Styles = ["b", "i", "size", "color"];

    readonly List<MarkupInfo> mMarkupInfos = [];
    Text? mText;
    string whole = "";
    int shownTo = -1;

    /// <summary>What shows at the end: a text, or what the catalogue has for it.</summary>
    [Authored]
    public string TotalText
    {
        get;
        set
        {
            field = value ?? "";
            shownTo = -1;
        }
    } = "";

    public static TweenText? Begin(Text text, float duration, string totalText)
    {
        if (Begin<TweenText>(text.Object, duration) is not { } tween) return null;
        tween.TotalText = totalText;
        tween.EndIfInstant();
        return tween;
    }

    protected override void OnUpdate(float factor, bool isFinished)
    {
        mText ??= Get<Text>();
        if (mText is null) return;
        if (shownTo < 0) ParseMarkup(Texts.Of(TotalText));
        var last = Math.Clamp((int)(whole.Length * factor) - 1, 0, Math.Max(0, whole.Length - 1));
        if (last == shownTo) return;
        shownTo = last;
        mText.Content = whole == "" ? "" : Reveal(last);
    }

    /// <summary>The text up to a letter. A tag that is reached there is left out, and the runs that are open are closed.</summary>
    string Reveal(int last)
    {
        var end = last + 1;
        foreach (var run in mMarkupInfos)
        {
            if (last >= run.startIndex && last <= run.endIndex) end = run.startIndex;
            else if (last >= run.startIndexEndMarkup && last < run.endIndexEndMarkup) end = run.startIndexEndMarkup;
        }
        var shown = whole[..end];
        for (var i = mMarkupInfos.Count - 1; i >= 0; i--)
        {
            var run = mMarkupInfos[i];
            if (run.startIndex >= end || run.startIndexEndMarkup < end) continue;
            if (run.endIndex == shown.Length - 1) shown = shown[..run.startIndex];   // nothing of it is seen yet
            else shown += $"</{run.style}>";
        }
        return shown;
    }

    /// <summary>Finds the runs, in the order in which they open. In a text whose tags don't fit together the tags are letters too.</summary>
    void ParseMarkup(string text)
    {
        whole = text;
        mMarkupInfos.Clear();
        var open = new Stack<int>();
        for (var at = text.IndexOf('<'); at >= 0; at = text.IndexOf('<', at + 1))
        {
            var end = text.IndexOf('>', at);
            if (end < 0) break;
            var isClosing = text[at + 1] == '/';
            var name = text[(isClosing ? at + 2 : at + 1)..end];
            if (!isClosing) name = name.Split('=')[0];
            if (!Styles.Contains(name)) continue;
            if (!isClosing)
            {
                open.Push(mMarkupInfos.Count);
                mMarkupInfos.Add(new MarkupInfo(name, at, end, 0, 0));
            }
            else if (open.TryPop(out var opened) && mMarkupInfos[opened].style == name)
            {
                mMarkupInfos[opened] = mMarkupInfos[opened] with { startIndexEndMarkup = at, endIndexEndMarkup = end };
            }
            else
            {
                mMarkupInfos.Clear();
                return;
            }
        }
        if (open.Count > 0) mMarkupInfos.Clear();
    }

    /// <summary>Letters between two tags; for both tags where they begin and end.</summary>
    readonly record struct MarkupInfo(string style, int startIndex, int endIndex, int startIndexEndMarkup, int endIndexEndMarkup);
}
