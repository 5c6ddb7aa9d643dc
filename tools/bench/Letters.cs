/*
 * Fills one shared canvas with a grid of outlined texts, to give the text drawing a steady load.
 */
using System.Numerics;
using Engine;
using Engine.Ui;

namespace Bench;

/// <summary>Texts on a canvas, some of which show another number in every frame.</summary>
static class Letters
{
    /// <summary>
    /// Five texts make a row: number 7 lands in column 2 of row 1, at (0, -385).
    /// </summary>
    public static void AddText(int number)
    {
        var canvas = Scenes.FindObject("Canvas") ?? new SceneObject("Canvas", rectangle: true);
        canvas.GetOrAdd<Canvas>().SortingOrder = 1;
        var text = new SceneObject("Text", canvas.Transform, rectangle: true).Add<Text>();
        (text.Rect.AnchoredPosition, text.Rect.Size) = (new Vector2(number % 5 * 100 - 200, number / 5 * 45 - 430), new Vector2(100, 40));
        (text.Content, text.FontSize, text.OutlineWidth) = ("Level 128", 18, 2);
        if (number % 10 == 0) text.Object.Add<Counter>();
    }

    sealed class Counter : Component
    {
        /// <summary>
        /// Made once beforehand, so that changing a text creates no new string; frame 1000 starts
        /// again at 0.
        /// </summary>
        static readonly string[] Numbers = [.. Enumerable.Range(0, 1000).Select(static number => $"{number}")];

        protected override void OnUpdate() => Get<Text>()!.Content = Numbers[Time.Frame % Numbers.Length];
    }
}
