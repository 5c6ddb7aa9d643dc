using Engine.Ui;

/// <summary>Counts the seconds of game time on its text, for developers who look for pauses.</summary>
public sealed class TestText : Component
{
    Text? _text;
    int i;
    float _frame;

    protected override void OnStart()
    {
        _text = Get<Text>();
        Show();
    }

    protected override void OnUpdate()
    {
        _frame += Time.Delta;
        if (_frame <= 1) return;
        (i, _frame) = (i + 1, 0);
        Show();
    }

    void Show() => _text?.Content = i.ToString();
}
