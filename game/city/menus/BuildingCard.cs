namespace Vantor;

/// <summary>Card for one building in a list, such as the list of incomes.</summary>
/// <param name="Middle">Area below the name.</param>
/// <param name="End">Area for the buttons, of which only one is visible at a time.</param>
public sealed record BuildingCard(SceneObject Body, BuildingLevelElement Level, Text Name, SceneObject Middle, SceneObject End)
{
    const float Picture = 62, LevelHeight = 20, EndWidth = 168, Left = 108, NameHeight = 28;

    /// <summary>Width of the area below the name.</summary>
    public const float ContentWidth = CityListFactory.CardWidth - Left - EndWidth - 2 * Theme.SpacingM;

    public static BuildingCard Build(SceneObject parent, string name, float height)
    {
        var body = parent.Child(name);
        body.Rect!.SizeDelta = new(CityListFactory.CardWidth, height);
        body.Add<TextureLayer>();
        body.Add<BoxGraphic>(static shape => shape.Style = Theme.Card);
        var level = body.LevelElement(Picture, LevelHeight);
        level.Object.PinAt(new(0, 0.5f), new(Picture + Theme.SpacingL, Picture + LevelHeight), new(Theme.SpacingS, 2));
        var title = body.Text("", Theme.Heading with { Size = 19, Wraps = false });
        title.Object.PinAt(new(0, 1), new(ContentWidth, NameHeight), new(Left, -Theme.SpacingXS));
        var middle = body.Child("middle").PinAt(Vector2.Zero, new(ContentWidth, height - NameHeight - 2 * Theme.SpacingS), new(Left, Theme.SpacingS));
        var end = body.Child("end").PinAt(new(1, 0.5f), new(EndWidth, Theme.ButtonHeight), new(-Theme.SpacingS, 2));
        return new(body, level, title, middle, end);
    }

    /// <summary>Adds a hidden button at the end of the card. All buttons share one place, so only one of them may be visible.</summary>
    /// <param name="label">Text of the button; null if the text is set later.</param>
    public ButtonUI Button(ButtonStyle style, Action action, LocalizedText? label = null)
    {
        var button = label is { } text ? End.ActionButton(style, text, action) : End.ActionButton(style, "", action, name: "button");
        button.Object.FillParent().ActiveSelf = false;
        return button;
    }
}
