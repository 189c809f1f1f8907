namespace Vantor.UI;

/// <summary>Shows a short message on a dark background, which disappears by itself after the time that a slow reader needs.</summary>
public sealed class TemporaryMessage : Component
{
    const float Height = 52, SecondsUntilNoticed = 1, SecondsPerLetter = 0.08f;

    public BaseTransition transition = null!;
    public Text text = null!;

    /// <summary>Shows the message. The time until it disappears also passes while the game is paused.</summary>
    public void Show(string message)
    {
        text.Content = message;
        transition.Show();
        StartRoutine(nameof(HideLater), HideLater(SecondsUntilNoticed + SecondsPerLetter * text.LetterCount));
    }

    IEnumerator HideLater(float seconds)
    {
        yield return new WaitRealSeconds(seconds);
        transition.Hide();
    }

    // when the page closes, HideLater ends early, and the message would still be there the next time
    protected override void OnDisabled() => transition.SetState(false);

    /// <summary>Adds a message to an object. It is hidden until <see cref="Show"/> is called.</summary>
    /// <param name="anchor">The point of the parent to which the message is attached, such as (0.5, 1) for the top centre.</param>
    public static TemporaryMessage Build(SceneObject parent, Vector2 anchor, float width, float verticalOffset)
    {
        var background = parent.AddChild("note").PinAt(anchor, size: new(width, Height), offset: new(0, verticalOffset));

        // the background is fully opaque, so that texts behind the message don't shine through
        background.AddBackground(Theme.Pill with { FillColour = Theme.DarkGlass.WithAlpha(1) });

        return parent.Add<TemporaryMessage>(view =>
        {
            view.text = background.AddEmptyText(Theme.TextOnGlass with { FontSize = 19, MinFontSize = 12, Align = TextAlign.Centre });
            view.text.FillParent(Theme.SpacingXS);
            view.transition = background.AddScaleAndFadeTransition();
        });
    }
}
