namespace Vantor;

/// <summary>Card for one building in a list, such as the list of incomes.</summary>
/// <param name="ContentArea">Area below the name.</param>
/// <param name="ButtonArea">Area for the buttons, of which only one is visible at a time.</param>
public sealed record BuildingListCard(SceneObject CardObject, BuildingLevelElement LevelView, Text NameText, SceneObject ContentArea, SceneObject ButtonArea)
{
    const float PictureSize = 62, LevelHeight = 20, ButtonWidth = 168, ContentLeft = 108, NameHeight = 28;

    /// <summary>Width of the card's area below the building's name.</summary>
    public const float ContentWidth = BuildingListPageFactory.CardWidth - ContentLeft - ButtonWidth - 2 * Theme.SpacingM;

    /// <summary>Builds a card. From left to right, it has the building's picture and level, its name above the content, and a button.</summary>
    public static BuildingListCard Build(SceneObject parent, string name, float height)
    {
        var card = parent.AddChild(name);
        card.Rect!.SizeDelta = new(BuildingListPageFactory.CardWidth, height);
        card.Add<CachedUiLayer>();
        card.Add<BoxGraphic>(static shape => shape.Style = Theme.Card);

        var levelView = card.AddLevelPicture(PictureSize, LevelHeight);
        var levelSize = new Vector2(PictureSize + Theme.SpacingL, PictureSize + LevelHeight);
        levelView.PinAt(Anchor.Left, levelSize, offset: new(Theme.SpacingS, 2));

        var nameText = card.AddEmptyText(Theme.Heading with { FontSize = 19, Wraps = false });
        nameText.PinAt(Anchor.TopLeft, size: new(ContentWidth, NameHeight), offset: new(ContentLeft, -Theme.SpacingXS));

        var contentSize = new Vector2(ContentWidth, height - NameHeight - 2 * Theme.SpacingS);
        var contentArea = card.AddChild("middle").PinAt(Anchor.BottomLeft, contentSize, offset: new(ContentLeft, Theme.SpacingS));

        var buttonArea = card.AddChild("end").PinAt(Anchor.Right, size: new(ButtonWidth, Theme.ButtonHeight), offset: new(-Theme.SpacingS, 2));
        return new(card, levelView, nameText, contentArea, buttonArea);
    }

    /// <summary>Adds a hidden button at the end of the card. All buttons share one place, so only one of them may be visible.</summary>
    /// <param name="label">Text of the button; null if the text is set later.</param>
    public ButtonUI AddButton(ButtonStyle style, Action action, LocalizedText? label = null)
    {
        var button = label is null
            ? ButtonArea.AddActionButton(style, "", action, name: "button")
            : ButtonArea.AddActionButton(style, label.Value, action);
        button.Object.FillParent().IsActiveSelf = false;
        return button;
    }
}
