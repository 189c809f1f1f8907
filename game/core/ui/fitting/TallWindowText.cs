namespace Vantor.UI;

/// <summary>Enlarges a text while the game's window is taller than wide, because the whole interface is small then. A text that no longer fits into its area gets
/// only as large as possible.</summary>
public sealed class TallWindowText : Component
{
    const float Enlargement = 1.45f;

    Text text = null!;
    float usualFontSize;

    protected override void OnCreated()
    {
        text = Object.Get<Text>()!;
        usualFontSize = text.Style.FontSize;
        FitToWindow();
    }

    protected override void OnStep() => FitToWindow();

    void FitToWindow()
    {
        var fontSize = World.Ui.IsScreenTall ? usualFontSize * Enlargement : usualFontSize;
        if (text.Style.FontSize != fontSize)
            text.Style = text.Style with { FontSize = fontSize };
    }
}
