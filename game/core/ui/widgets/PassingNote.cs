namespace Vantor.UI;

/// <summary>A line on dark glass that goes by itself once the player has read it.</summary>
public sealed class PassingNote : Component
{
    const float Height = 52;

    public BaseTransition transition = null!;
    public Text text = null!;

    /// <param name="readingTime">In seconds; a halted game doesn't stretch them.</param>
    public void Tell(string words, float readingTime)
    {
        text.Content = words;
        transition.DoTween(true);
        StartRoutine(nameof(HideLater), HideLater(readingTime));
    }

    IEnumerator HideLater(float seconds)
    {
        yield return new WaitRealSeconds(seconds);
        transition.DoTween(false);
    }

    /// <param name="edge">Where on its parent it hangs.</param>
    public static PassingNote Build(SceneObject parent, Vector2 edge, float width, float offset)
    {
        var pill = parent.Child("note").Pinned(edge, new(width, Height), new(0, offset));
        // no words show through
        pill.Painted(Theme.Pill with { Fill = Theme.Glass.WithAlpha(1) });
        return parent.Add<PassingNote>(note =>
        {
            note.text = pill.Text("", Theme.OnGlass with { Size = 19, MinSize = 12, Align = TextAlign.Centre });
            note.text.Object.Filling(Theme.Gap);
            note.transition = pill.Appearing();
        });
    }
}
