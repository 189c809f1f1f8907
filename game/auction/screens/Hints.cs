namespace Vantor.UI;

/// <summary>Adds a hint above the buttons that tells what the player can do with the items.</summary>
static class Hints
{
    public static SceneObject Hint(this SceneObject page, LocalizedText text)
    {
        var hint = page.Child("hint").Pinned(new(0.5f, 0), new(620, 38), new(0, 126));
        hint.Painted(Theme.Pill);
        hint.Text(text, Theme.OnGlass with { Size = 18, MinSize = 13 }).Object.Filling(Theme.Gap);
        return hint;
    }
}
