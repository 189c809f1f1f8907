namespace Vantor;

/// <summary>Card of one building in a list of the city.</summary>
/// <param name="Middle">Area below the name.</param>
/// <param name="End">Area for the buttons, of which only one is visible at a time.</param>
public sealed record BuildingCard(SceneObject Body, BuildingLevelElement Level, Text Name, SceneObject Middle, SceneObject End)
{
    const float Picture = 62, LevelHeight = 20, EndWidth = 168, Left = 108, NameHeight = 28;

    /// <summary>Width of the area below the name.</summary>
    public const float Room = CityLists.CardWidth - Left - EndWidth - 2 * Theme.Room;

    public static BuildingCard Build(SceneObject parent, string name, float height)
    {
        var body = parent.Child(name);
        body.Rect!.SizeDelta = new(CityLists.CardWidth, height);
        body.Add<Layer>();
        body.Add<Shape>(static shape => shape.Style = Theme.Card);
        var level = body.LevelElement(Picture, LevelHeight);
        level.Object.Pinned(new(0, 0.5f), new(Picture + Theme.Wide, Picture + LevelHeight), new(Theme.Space, 2));
        var title = body.Text("", Theme.Heading with { Size = 19, Wraps = false });
        title.Object.Pinned(new(0, 1), new(Room, NameHeight), new(Left, -Theme.Gap));
        var middle = body.Child("middle").Pinned(Vector2.Zero, new(Room, height - NameHeight - 2 * Theme.Space), new(Left, Theme.Space));
        var end = body.Child("end").Pinned(new(1, 0.5f), new(EndWidth, Theme.ButtonHeight), new(-Theme.Space, 2));
        return new(body, level, title, middle, end);
    }

    /// <summary>Adds a hidden button to the area at the end. All buttons lie at the same place.</summary>
    /// <param name="label">null for a button whose text changes.</param>
    public ButtonUI Button(Style style, Action action, LocalizedText? label = null)
    {
        var button = label is { } text ? End.ActionButton(style, text, action) : End.ActionButton(style, "", action, name: "button");
        button.Object.Filling().ActiveSelf = false;
        return button;
    }
}
