namespace Vantor;

/// <summary>Card for one building in a list, such as the list of incomes.</summary>
/// <param name="ContentArea">Area below the name.</param>
/// <param name="ButtonArea">Area for the buttons, of which only one is visible at a time.</param>
public sealed record BuildingListCard(SceneObject CardObject, BuildingLevelElement LevelView, Text NameText, SceneObject ContentArea, SceneObject ButtonArea)
{
    const float PictureSize = 62, LevelHeight = 20, ButtonWidth = 168, ContentLeft = 108, NameHeight = 28;

    /// <summary>Width of the card's area below the building's name.</summary>
    public const float ContentWidth = BuildingListPageFactory.CardWidth - ContentLeft - ButtonWidth - 2 * Theme.SpacingM;

    public static BuildingListCard Build(SceneObject parent, string name, float height)
    {
        var body = parent.AddChild(name);
        body.Rect!.SizeDelta = new(BuildingListPageFactory.CardWidth, height);
        body.Add<CachedUiLayer>();
        body.Add<BoxGraphic>(static shape => shape.Style = Theme.Card);
        var level = body.AddLevelPicture(PictureSize, LevelHeight);
        level.PinAt(Anchor.Left, size: new(PictureSize + Theme.SpacingL, PictureSize + LevelHeight), offset: new(Theme.SpacingS, 2));
        var title = body.AddEmptyText(Theme.Heading with { FontSize = 19, Wraps = false });
        title.PinAt(Anchor.TopLeft, size: new(ContentWidth, NameHeight), offset: new(ContentLeft, -Theme.SpacingXS));
        var middle = body.AddChild("middle")
            .PinAt(Anchor.BottomLeft, new(ContentWidth, height - NameHeight - 2 * Theme.SpacingS), new(ContentLeft, Theme.SpacingS));
        var end = body.AddChild("end").PinAt(Anchor.Right, size: new(ButtonWidth, Theme.ButtonHeight), offset: new(-Theme.SpacingS, 2));
        return new(body, level, title, middle, end);
    }

    /// <summary>Adds a hidden button at the end of the card. All buttons share one place, so only one of them may be visible.</summary>
    /// <param name="label">Text of the button; null if the text is set later.</param>
    public ButtonUI AddButton(ButtonStyle style, Action action, LocalizedText? label = null)
    {
        var button = label is { } text ? ButtonArea.AddActionButton(style, text, action) : ButtonArea.AddActionButton(style, "", action, name: "button");
        button.Object.FillParent().IsActiveSelf = false;
        return button;
    }
}
