namespace Vantor;

/// <summary>Creates the buttons along the edges of the city's page.</summary>
public static class ScreenEdgeButtonFactory
{
    const float ButtonSize = 76, SmallButtonSize = 64;

    /// <summary>Adds a dark square button with an icon and a name.</summary>
    public static Button AddScreenEdgeButton(this SceneObject column, string icon, LocalizedText label, Action action)
    {
        var button = column.AddBoxButton(Theme.GetButtonStyle(ButtonStyle.Dark).Box with { CornerRadius = 20 }, action, label.key, face =>
        {
            face.AddIcon(icon).PinAt(Anchor.Top, size: new(42), offset: new(0, -5));
            face.AddText(label, Theme.TextOnGlass with { FontSize = 13 }).PinAt(Anchor.Bottom, size: new(ButtonSize - 6, 20), offset: new(0, 3));
        }).AddClickSound();
        button.Object.SetSize(ButtonSize, ButtonSize);
        return button;
    }

    /// <summary>Adds a countdown that shows the remaining time in place of the button's name.</summary>
    public static TimerUI AddTimerInPlaceOfName(this SceneObject button)
    {
        var nameText = button.GetInBranch<Text>(withInactive: true)!;

        // this component would write the name again each time the button appears
        nameText.Object.Get<LocalizedTextBinding>()!.Enabled = false;
        return button.Add<TimerUI>(timer => timer.timerText = nameText);
    }

    /// <summary>
    /// Adds a smaller button for a temporary offer, with a picture, a short label and the time left. The caller sets the picture and the time.
    /// </summary>
    public static (Button Button, Image Picture, Text TimeLeft) AddTemporaryOfferButton(this SceneObject row, string name, LocalizedText label, Action action)
    {
        // the function that builds the button's content sets the picture
        Image picture = null!;
        var button = row.AddBoxButton(Theme.GetButtonStyle(ButtonStyle.Dark).Box with { CornerRadius = 16 }, action, name, face =>
        {
            picture = face.AddEmptyPicture(44);
            picture.PinAt(Anchor.Top, size: new(44), offset: new(0, 2));
            face.AddText(label, Theme.TextOnGlass with { FontSize = 13, MinFontSize = 10, Wraps = false })
                .PinAt(Anchor.Bottom, size: new(SmallButtonSize - 6, 18), offset: new(0, 3));
        }).AddClickSound();
        button.Object.SetFixedSize(SmallButtonSize, SmallButtonSize);
        var timeLeft = AddTimeLeft(button.Object);
        return (button, picture, timeLeft);
    }

    /// <summary>Adds a small text with the time left to the upper right corner of a button. It is hidden until <see cref="ShowTimeLeft"/> is called.</summary>
    static Text AddTimeLeft(SceneObject button)
    {
        var background = button.AddChild("time").PinAt(Anchor.TopRight, size: new(34, 20), offset: new(5, 7));
        background.AddBackground(Theme.Pill);
        var timeLeft = background.AddEmptyText(Theme.TextOnGlass with { FontSize = 13, MinFontSize = 9 });
        timeLeft.FillParent(2);
        background.SetActive(false);
        return timeLeft;
    }

    /// <summary>Shows the remaining time in its largest unit only, such as "3h", because there is little space. Hides the text if no time is left.</summary>
    /// <param name="shownSeconds">The time that the text shows now; 0 while it is hidden. The text is created again only if this time changes.</param>
    public static void ShowTimeLeft(this Text clock, TimeSpan? timeLeft, ref int shownSeconds)
    {
        // round down to full minutes, because the text shows seconds only in the last minute
        var seconds = (int)Math.Max(0, timeLeft?.TotalSeconds ?? 0);
        if (seconds >= 60)
            seconds -= seconds % 60;
        if (seconds == shownSeconds)
            return;

        shownSeconds = seconds;
        var textWithBackground = clock.Object.Parent!;
        textWithBackground.SetActive(seconds > 0);
        if (seconds > 0)
            clock.Content = FormatLargestUnit(seconds);
    }

    static string FormatLargestUnit(int seconds)
    {
        // the text begins with the largest unit, such as "03h"
        var textWithAllUnits = HelperConvertAndFormat.SecondsToTimeText(seconds);
        return textWithAllUnits.Split(' ')[0].TrimStart('0');
    }
}
