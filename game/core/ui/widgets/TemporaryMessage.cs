namespace Vantor.UI;

/// <summary>Shows a short message on a dark background, which disappears by itself.</summary>
public sealed class TemporaryMessage : Component
{
    const float Height = 52;

    public BaseTransition transition = null!;
    public Text text = null!;

    /// <param name="readingTime">Seconds until the message disappears. They also pass while the game is paused.</param>
    public void Show(string message, float readingTime)
    {
        text.Content = message;
        transition.DoTween(true);
        StartRoutine(nameof(HideLater), HideLater(readingTime));
    }

    IEnumerator HideLater(float seconds)
    {
        yield return new WaitRealSeconds(seconds);
        transition.DoTween(false);
    }

    /// <param name="edge">The point of the parent to which the message is attached, such as (0.5, 1) for the top centre.</param>
    public static TemporaryMessage Build(SceneObject parent, Vector2 edge, float width, float offset)
    {
        var pill = parent.Child("note").PinAt(edge, new(width, Height), new(0, offset));
        // fully opaque, so that texts behind it don't shine through
        pill.AddBackground(Theme.Pill with { Fill = Theme.Glass.WithAlpha(1) });
        return parent.Add<TemporaryMessage>(note =>
        {
            note.text = pill.Text("", Theme.TextOnGlass with { Size = 19, MinSize = 12, Align = TextAlign.Centre });
            note.text.Object.FillParent(Theme.SpacingXS);
            note.transition = pill.AddPopTransition();
        });
    }
}
