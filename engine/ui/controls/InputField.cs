/*
 * Edits a string through a selection with two ends, and shows it on a label. Being selected
 * creates the caret and being deselected destroys it; in between, typing and pointers move the
 * selection or go through Insert, the one way in which keys change the text. Insert assigns
 * Content, whose setter keeps the selection within the text, updates label and caret by Show and
 * then raises Changed.
 */
using System.Numerics;

namespace Engine.Ui;

public enum InputContent { Anything, WholeNumber, Decimal, LettersAndDigits, Password }

/// <summary>Lets people type a text. A <see cref="RectMask"/> on the object around the label hides what is too long to show.</summary>
public sealed class InputField : Selectable, IDrag, ITyping
{
    /// <summary>
    /// Its presence is what makes the field active.
    /// </summary>
    Caret? caret;
    /// <summary>
    /// The first end stays put while Shift or a drag moves the second, so from may be greater than
    /// to.
    /// </summary>
    int from, to;         // the selection; typing goes to its second end
    /// <summary>
    /// The label's anchored X from before any sideways shift, taken in OnSelect and put back in
    /// OnDeselect.
    /// </summary>
    float labelHome;

    /// <summary>The text was edited in any way.</summary>
    public event Action<string>? Changed;

    /// <summary>The person has left the field.</summary>
    public event Action<string>? Ended;

    /// <summary>The person has pressed Enter.</summary>
    public event Action<string>? Submitted;

    /// <summary>Shows what is typed.</summary>
    [Authored(Required = true)] public Text? Label { get; set => Show(ref field, value); }

    /// <summary>Shows while nothing is typed.</summary>
    [Authored] public Graphic? Placeholder { get; set => Show(ref field, value); }

    /// <summary>
    /// Null is stored as an empty text, so the code here can use its length unchecked.
    /// </summary>
    [Authored] public string Content { get; set => SetContent(ref field, value ?? ""); } = "";

    [Authored] public InputContent Kind { get; set => Show(ref field, value); }

    /// <summary>The most letters that fit in; 0 sets no limit.</summary>
    [Authored] public int CharacterLimit { get; set; }

    /// <summary>Enter begins a new line instead of submitting.</summary>
    [Authored] public bool Multiline { get; set; }

    /// <summary>What Enter presses, such as the "OK" of a question.</summary>
    [Authored] public Button? Confirms { get; set; }

    [Authored] public Color SelectionColor { get; set; } = new(0.35f, 0.6f, 1, 0.45f);

    /// <summary>Whether typing goes to this field.</summary>
    public bool IsActive => caret is not null;

    string Selection => Content[Math.Min(from, to)..Math.Max(from, to)];

    /// <summary>Makes typing go to this field, in place of what it holds.</summary>
    public void Activate()
    {
        EventSystem.Selected = Object;
        if (IsActive) Select(0, Content.Length);
    }

    public void Deactivate()
    {
        // Without the check, a field that isn't active would take the selection from another
        // object. The caret is cleared away in OnDeselect.
        if (IsActive) EventSystem.Selected = null;
    }

    public override void OnSelect()
    {
        // A second run while active would add another caret and take a shifted label for its home.
        if (IsActive || !IsInteractable || !Label.Alive()) return;
        from = to = Content.Length;
        labelHome = Label.Rect.AnchoredPosition.X;
        var place = new SceneObject("Caret", Label.Transform, rectangle: true);
        place.Layer = Object.Layer;
        place.Rect.Stretch();
        caret = place.Add<Caret>();
        (caret.Label, caret.Color, caret.SelectionColor, caret.HitTarget) = (Label, Label.Color, SelectionColor, false);
        Input.WantsText = true;
        Show();
    }

    public override void OnDeselect()
    {
        if (!IsActive) return;
        caret.OrNone()?.Object.Destroy();
        // Cleared before Ended goes out, so listeners already find the field inactive.
        caret = null;
        Input.WantsText = false;
        if (Label.Alive()) Label.Rect.AnchoredPosition = Label.Rect.AnchoredPosition with { X = labelHome };
        Ended.Tell(this, Content);
    }

    public override void OnPointerDown(PointerEvent pointer)
    {
        base.OnPointerDown(pointer);
        // Shift stretches the selection from its old start; otherwise both ends go to the pointer,
        // and a drag then moves the second.
        if (IsActive) Select(Input.Held(Key.Shift) ? from : IndexAt(pointer), IndexAt(pointer));
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (IsActive) Select(from, IndexAt(pointer));
    }

    public void OnTyping(in InputEvent typed, bool control, bool shift)
    {
        if (!IsActive) return;
        // A field that was switched off while active drops the event and is left.
        if (!IsInteractable) Deactivate();
        else if (typed.Kind == InputKind.Text) Insert(typed.Text);
        else if (typed.Kind == InputKind.KeyDown) Press(typed.Key, control, shift);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        Deactivate();
    }

    void Press(Key key, bool control, bool shift)
    {
        switch (key)
        {
            case Key.Enter when Multiline: Insert("\n"); break;
            case Key.Enter:
                // Listeners hear of it before the field is left; the button is clicked last.
                Submitted.Tell(this, Content);
                Deactivate();
                Confirms.OrNone()?.Click();
                break;
            case Key.Escape or Key.Back:
                Input.Use(key);   // it leaves the field and nothing else
                Deactivate();
                break;
            case Key.Backspace: Remove(-1); break;
            case Key.Delete: Remove(1); break;
            // Without Shift, a selection shrinks to the edge on that side instead of moving a
            // letter: from 2 to 5, Left leads to 2 and Right to 5.
            case Key.Left: Select(from, from == to || shift ? Step(-1) : Math.Min(from, to), shift); break;
            case Key.Right: Select(from, from == to || shift ? Step(1) : Math.Max(from, to), shift); break;
            case Key.Up: Select(from, NextLine(-1), shift); break;
            case Key.Down: Select(from, NextLine(1), shift); break;
            case Key.Home: Select(from, 0, shift); break;
            case Key.End: Select(from, Content.Length, shift); break;
            case Key.A when control: Select(0, Content.Length); break;
            case Key.C when control: Copy(); break;
            case Key.X when control:
                Copy();
                Insert("");
                break;
            case Key.V when control: Insert(Clipboard.Text); break;
        }
    }

    void Copy()
    {
        // Passwords are kept off the clipboard, and an empty selection doesn't overwrite what is
        // there.
        if (from != to && Kind != InputContent.Password) Clipboard.Text = Selection;
    }

    void Remove(int direction)
    {
        // With nothing selected, the neighbouring letter is selected first: Backspace at 3 makes
        // it 3 to 2, and Insert cuts that out. At the ends of the text Step stays put and nothing
        // is removed.
        if (from == to) to = Step(direction);
        Insert("");
    }

    /// <summary>Puts the text in place of the selection, as far as the field takes it.</summary>
    void Insert(string text)
    {
        var (start, end) = (Math.Min(from, to), Math.Max(from, to));
        // The selection makes way, so its length counts as room: limit 10, 8 letters and 3 of them
        // selected leave 5. It is negative when the content is already over the limit, hence the
        // Max below.
        var room = CharacterLimit > 0 ? CharacterLimit - Content.Length + end - start : int.MaxValue;
        var taken = string.Concat(text.Where((letter, at) => Takes(letter, start + at)));
        if (taken.Length > room) taken = taken[..Math.Max(room, 0)];
        if (taken.Length > 0 && char.IsHighSurrogate(taken[^1])) taken = taken[..^1];   // never half a letter
        // An empty text means deletion and needs a selection. A text of which nothing was taken
        // leaves the selection as it is, so a refused letter doesn't erase it.
        if (taken.Length == 0 && (start == end || text.Length > 0)) return;
        // Set before Content, because its setter places the caret by them.
        from = to = start + taken.Length;
        Content = string.Concat(Content.AsSpan(0, start), taken, Content.AsSpan(end));
    }

    /// <summary>
    /// A line break is a control character too, so it must be tested first, or Multiline would have
    /// no effect.
    /// </summary>
    bool Takes(char letter, int at) => Kind switch
    {
        _ when letter == '\n' => Multiline,
        _ when char.IsControl(letter) => false,
        InputContent.WholeNumber => char.IsAsciiDigit(letter) || letter == '-' && at == 0,
        InputContent.Decimal => char.IsAsciiDigit(letter) || letter == '-' && at == 0 || letter == '.' && !Content.Contains('.'),
        InputContent.LettersAndDigits => char.IsLetterOrDigit(letter),
        _ => true,
    };

    /// <summary>The place one letter further, where letters may take two places.</summary>
    int Step(int direction)
    {
        // With a letter that takes places 1 and 2, a step right from 1 meets its second half at 2
        // and goes on to 3; a step left from 3 ends at 1.
        var next = Math.Clamp(to + direction, 0, Content.Length);
        return next > 0 && next < Content.Length && char.IsLowSurrogate(Content[next]) ? next + direction : next;
    }

    int NextLine(int direction)
    {
        // Keeps the caret's X from line to line. Above the first line it leads to the start of the
        // text, below the last to its end; the 1 added to Top puts the point inside the line.
        var layout = Label!.Arranged;
        var (x, line) = layout.CaretAt(to);
        if (line + direction < 0) return 0;
        if (line + direction >= layout.Lines.Length) return Content.Length;
        return layout.IndexAt(new Vector2(x, layout.Lines[line + direction].Top + 1));
    }

    int IndexAt(PointerEvent pointer)
    {
        // Turns the pointer's place, with Y upwards, into the layout's, which counts from the
        // upper left corner downwards.
        var point = pointer.In(Label!.Rect);
        return Math.Min(Label.Arranged.IndexAt(new Vector2(point.X - Label.Rect.Min.X, Label.Rect.Max.Y - point.Y)), Content.Length);
    }

    /// <summary>
    /// Without keepsStart both ends go to the second argument, which leaves a bare caret.
    /// </summary>
    void Select(int start, int end, bool keepsStart = true)
    {
        (from, to) = (keepsStart ? start : end, end);
        Show();
    }

    void SetContent(ref string field, string value)
    {
        // An equal text raises no event. Otherwise Changed comes last, when selection and label
        // already fit the new text.
        if (field == value) return;
        field = value;
        (from, to) = (Math.Min(from, value.Length), Math.Min(to, value.Length));
        Show();
        Changed.Tell(this, value);
    }

    void Show<T>(ref T field, T value)
    {
        field = value;
        Show();
    }

    void Show()
    {
        if (Placeholder.Alive()) Placeholder.Enabled = Content.Length == 0;
        if (!Label.Alive()) return;
        (Label.IsLiteral, Label.Wraps, Label.FillsLines) = (true, Multiline, true);
        // One dot for each char, so that places in the label and in Content stay the same.
        Label.Content = Kind == InputContent.Password ? new string('•', Content.Length) : Content;
        if (!caret.Alive()) return;
        (caret.From, caret.To, caret.LitSince) = (from, to, Time.RealNow);
        // Deleting forwards changes the label but neither From nor To, so the caret is told
        // outright.
        caret.Refill();
        if (!Multiline) KeepCaretInSight();
    }

    /// <summary>Moves the label so far aside that the caret lies within its place.</summary>
    void KeepCaretInSight()
    {
        // The shift is kept while the caret is in sight, and otherwise changes only as far as
        // needed. With a width of 200 and the caret at 260, it is clamped to between -260 and -60,
        // so 0 becomes -60; back at 100, it stays -60. Text that fits goes home.
        var (rect, x) = (Label!.Rect, Label.Arranged.CaretAt(to).X);
        var aside = rect.AnchoredPosition.X - labelHome;
        aside = Label.Arranged.Size.X <= rect.Width ? 0 : Math.Clamp(aside, -x, rect.Width - x);
        rect.AnchoredPosition = rect.AnchoredPosition with { X = labelHome + aside };
    }
}
