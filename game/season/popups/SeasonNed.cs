namespace Vantor.UI;

/// <summary>Creates Ned, the caretaker of the season's house, with a speech bubble.</summary>
static class SeasonNed
{
    const float Height = 196;

    public static void Build(SceneObject front, string words)
    {
        front.Picture(Icons.Portrait("character_ned-neutral-full"), new Vector2(Height * 0.67f, Height)).Object.Pinned(new(0, 0), new(Height * 0.67f, Height), new(Theme.Space, 4));
        var bubble = front.Child("speech").Pinned(new(1, 0), new(210, 92), new(-Theme.Space, Theme.Wide));
        bubble.Painted(Theme.Panel with { Radius = 20, Edge = 4, Shadow = 10, ShadowDrop = 4 });
        bubble.Text(Season.Text(words), Theme.Message with { Size = 16, MinSize = 11 }).Object.Filling(Theme.Space);
    }
}
