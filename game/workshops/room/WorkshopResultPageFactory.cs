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
        window.AddChild("veil").FillParent().Add<BoxGraphic>(static shape => shape.Style = Theme.DarkOverlay);
        buildBackground?.Invoke(window);
        var row = window.AddRow(spacing: Theme.SpacingXL, name: "result").CentreChildrenVertically();
        row.PinAt(Anchor.Centre, size: new(ItemCardFactory.LargeCardSize.X + Theme.SpacingXL + ColumnWidth, ItemCardFactory.LargeCardSize.Y));
        var card = row.AddLargeItemCard();
        row.AddColumn(buildColumn, Theme.SpacingM, name: "changes").SetSize(ColumnWidth);
        var back = window.AddIconButton(ButtonStyle.Accent, "back", onLeave, RoomHeaderFactory.HeaderHeight, "leave result");
        back.Object.PinAt(Anchor.TopLeft, size: new(RoomHeaderFactory.HeaderHeight), offset: new(Theme.SpacingL, -RoomHeaderFactory.HeaderDistanceFromTop))
            .Add<BackButtonUI>(backButton => backButton.button = back);
        return (parent.AddWindowTransition(window, row), card);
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
        var card = column.AddCard(Theme.NeutralEdge, new(ColumnWidth, 66), name: icon);
        card.AddIcon(icon, 40).PinAt(Anchor.Left, size: new(40), offset: new(Theme.SpacingM, 3));
        var before = card.AddEmptyText(Theme.Number with { FontSize = 20, Colour = Theme.MutedBrown });
        before.PinAt(Anchor.Left, size: new(110, 30), offset: new(66, 3));
        card.AddIcon("forward_dark", 24).PinAt(Anchor.Left, size: new(24), offset: new(178, 3));
        var now = card.AddEmptyText(Theme.Number with { FontSize = 32 });
        now.PinAt(Anchor.Right, size: new(ColumnWidth - 214 - Theme.SpacingM, 42), offset: new(-Theme.SpacingXS, 3));
        return (before, now.Object.Add<UpdatableValueSimple>(value => value.valueText = now));
    }
}
