namespace Vantor.UI.Kit;

/// <summary>Builds the parts of the pages that show the result of a workshop's work: the item's card, and beside it what has changed.</summary>
static class WorkshopResultPageFactory
{
    public const float ColumnWidth = 400;

    /// <summary>Adds a window that fills the page, with an item card and a column beside it. It is hidden at first.</summary>
    /// <param name="onLeave">Called when the player returns to the machines without collecting the item.</param>
    public static (GroupTransition Shown, UIItemCard Card) AddResultWindow(this SceneObject parent,
        Action onLeave, Action<SceneObject> buildColumn, Action<SceneObject>? buildBackground = null)
    {
        var window = parent.AddChild("window").FillParent();
        window.AddChild("veil").FillParent().Add<BoxGraphic>(static shape => shape.Style = Theme.VeryDarkOverlay);
        buildBackground?.Invoke(window);

        var cardSize = ItemCardFactory.LargeCardSize;
        var content = window.AddChild("content").FillParent();
        content.Add<TallWindowLayer>();
        var row = content.AddRow(spacing: Theme.SpacingXL, name: "result").CentreChildrenVertically();
        row.PinAt(Anchor.Centre, size: new(cardSize.X + Theme.SpacingXL + ColumnWidth, cardSize.Y));
        var card = row.AddLargeItemCard().HidePrice();
        row.AddColumn(buildColumn, Theme.SpacingM, name: "changes").SetSize(ColumnWidth);

        AddLeaveButton(window, onLeave);
        return (parent.AddWindowTransition(window, row), card);
    }

    /// <summary>Hides the price on the card of a finished item, because the column beside the card counts up to it.</summary>
    public static UIItemCard HidePrice(this UIItemCard card)
    {
        card.txtPrice!.Object.SetActive(false);
        return card;
    }

    static void AddLeaveButton(SceneObject window, Action onLeave)
    {
        const float size = RoomHeaderFactory.HeaderHeight;
        var button = window.AddIconButton(ButtonStyle.Accent, "back", onLeave, size, "leave result");
        button.PinAt(Anchor.TopLeft, size: new(size), offset: new(Theme.SpacingL, -RoomHeaderFactory.HeaderDistanceFromTop));

        // the player can also press the back key
        button.Object.Add<BackButtonUI>(backButton => backButton.button = button);
    }

    /// <summary>Adds the large title that tells the result of cleaning, appraising or repairing an item.</summary>
    public static Text AddResultTitle(this SceneObject column, LocalizedText title) =>
        column.AddText(title, Theme.TextOnPicture with { FontSize = 30, Wraps = true });

    /// <summary>Adds the button that collects the item. It ignores taps for a moment, because the player may still be tapping to skip the animation.</summary>
    public static ButtonUI AddCollectButton(this SceneObject column, LocalizedText text, Action onCollect) =>
        column.AddActionButton(ButtonStyle.Primary, text, onCollect, ColumnWidth).PressOnEnterKey().AddAccidentalTapGuard();

    /// <summary>Adds a row that shows the item's old value and its new one.</summary>
    public static (Text Before, UpdatableValueSimple Now) AddOldAndNewValue(this SceneObject column, string icon)
    {
        // the distances from the left edge of the card
        const float iconLeft = Theme.SpacingM, oldValueLeft = 66, arrowLeft = 178, newValueLeft = 214;

        // a little above the middle, because the card has a thick lower edge
        const float rowY = 3;

        var card = column.AddCard(Theme.NeutralEdge, new(ColumnWidth, 66), name: icon);
        card.AddIcon(icon, 40).PinAt(Anchor.Left, size: new(40), offset: new(iconLeft, rowY));
        var oldValue = card.AddEmptyText(Theme.Number with { FontSize = 20, Colour = Theme.MutedBrown });
        oldValue.PinAt(Anchor.Left, size: new(110, 30), offset: new(oldValueLeft, rowY));
        card.AddIcon("forward_dark", 24).PinAt(Anchor.Left, size: new(24), offset: new(arrowLeft, rowY));

        const float newValueWidth = ColumnWidth - newValueLeft - Theme.SpacingM;
        var newValue = card.AddEmptyText(Theme.Number with { FontSize = 32 });
        newValue.PinAt(Anchor.Right, size: new(newValueWidth, 42), offset: new(-Theme.SpacingXS, rowY));
        return (oldValue, newValue.Object.Add<UpdatableValueSimple>(value => value.valueText = newValue));
    }
}
