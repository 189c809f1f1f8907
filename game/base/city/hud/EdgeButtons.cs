namespace Vantor;

/// <summary>Creates the buttons along the edges of the city's page.</summary>
public static class EdgeButtons
{
    const float Size = 76, SmallSize = 64;

    /// <summary>Adds a dark square button with an icon and a name.</summary>
    public static Button EdgeButton(this SceneObject column, string icon, LocalizedText label, Action action)
    {
        var button = column.PressableBox(Theme.GetButtonStyle(ButtonStyle.Dark).Box with { Radius = 20 }, action, label.key, face =>
        {
            face.Icon(icon).Object.PinAt(new(0.5f, 1), new(42), new(0, -5));
            face.Text(label, Theme.TextOnGlass with { Size = 13 }).Object.PinAt(new(0.5f, 0), new(Size - 6, 20), new(0, 3));
        }).AddClickSound();
        button.Object.SetSize(Size, Size);
        return button;
    }

    /// <summary>Adds a smaller button for a temporary offer, with a picture, a short label and the time left.</summary>
    public static (Button Button, Image Picture, Text TimeLeft) TemporaryButton(this SceneObject row, string name, LocalizedText label, Action action)
    {
        Image picture = null!;
        var button = row.PressableBox(Theme.GetButtonStyle(ButtonStyle.Dark).Box with { Radius = 16 }, action, name, face =>
        {
            picture = face.Picture(null, 44);
            picture.Object.PinAt(new(0.5f, 1), new(44), new(0, 2));
            face.Text(label, Theme.TextOnGlass with { Size = 13, MinSize = 10, Wraps = false }).Object.PinAt(new(0.5f, 0), new(SmallSize - 6, 18), new(0, 3));
        }).AddClickSound();
        button.Object.SetSize(SmallSize, SmallSize);
        button.Object.Rect!.SizeDelta = new(SmallSize);
        var clock = button.Object.Child("time").PinAt(Vector2.One, new(34, 20), new(5, 7));
        clock.AddBackground(Theme.Pill);
        var timeLeft = clock.Text("", Theme.TextOnGlass with { Size = 13, MinSize = 9 });
        timeLeft.Object.FillParent(2);
        clock.SetActive(false);
        return (button, picture, timeLeft);
    }

    /// <summary>Shows the time that is left, but only its largest unit, because the clock is small. Hides the clock when no time is left.</summary>
    public static void ShowLargestUnit(this Text clock, TimeSpan? timeLeft)
    {
        clock.Object.Parent!.SetActive(timeLeft > TimeSpan.Zero);
        if (HelperConvertAndFormat.TimeSpanToTimeText(timeLeft) is { } text)
            clock.Content = text.Split(' ')[0].TrimStart('0');
    }
}
