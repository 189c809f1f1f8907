namespace Vantor.UI;

/// <summary>Adds the character Ned, the caretaker of the season's house, with a speech bubble.</summary>
static class SeasonCaretaker
{
    const float Height = 196;

    public static void Build(SceneObject parent, string textKey)
    {
        parent.Picture(Icons.Portrait("character_ned-neutral-full"), new Vector2(Height * 0.67f, Height)).Object
            .PinAt(new(0, 0), new(Height * 0.67f, Height), new(Theme.SpacingS, 4));
        var bubble = parent.Child("speech").PinAt(new(1, 0), new(210, 92), new(-Theme.SpacingS, Theme.SpacingL));
        bubble.AddBackground(Theme.Panel with { Radius = 20, Edge = 4, Shadow = 10, ShadowDrop = 4 });
        bubble.Text(CurrentSeason.Text(textKey), Theme.Message with { Size = 16, MinSize = 11 }).Object.FillParent(Theme.SpacingS);
    }
}
