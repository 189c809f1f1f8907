namespace Vantor.UI.Kit;

/// <summary>Builds the parts of the pages that show the result of a workshop's work: the item's card, and beside it what has changed.</summary>
static class ResultPageFactory
{
    public const float Width = 400;

    /// <summary>Adds a window that fills the page, with an item card and a column beside it. It is hidden at first.</summary>
    /// <param name="onLeave">Called when the player returns to the machines without collecting the item.</param>
    public static (GroupTransition Shown, UIItemCard Card) ResultWindow(this SceneObject parent,
        Action onLeave, Action<SceneObject> buildColumn, Action<SceneObject>? buildBackground = null)
    {
        var window = parent.Child("window").FillParent();
        window.Child("veil").FillParent().Add<BoxGraphic>(static shape => shape.Style = Theme.Veil);
        buildBackground?.Invoke(window);
        var row = window.Row(null, Theme.SpacingXL, name: "result");
        row.PinAt(new(0.5f), new(ItemCardFactory.LargeSize.X + Theme.SpacingXL + Width, ItemCardFactory.LargeSize.Y)).CentreChildren();
        var card = row.LargeItemCard();
        row.Column(buildColumn, Theme.SpacingM, name: "changes").SetSize(Width);
        var back = window.IconButton(ButtonStyle.Go, "back", onLeave, RoomHeader.Height, "leave result");
        back.Object.PinAt(new(0, 1), new(RoomHeader.Height), new(Theme.SpacingL, -RoomHeader.Top)).Add<BackButtonUI>(backButton => backButton.button = back);
        return (parent.AddWindowTransition(window, row), card);
    }

    /// <summary>Adds a large title above the changes.</summary>
    public static Text ResultTitle(this SceneObject column, LocalizedText title) => column.Text(title, Theme.TextOnPicture with { Size = 30, Wraps = true });

    /// <summary>Adds the button that collects the item. It ignores taps for a moment, because the player may still be tapping to skip the animation.</summary>
    public static ButtonUI CollectButton(this SceneObject column, LocalizedText text, Action onCollect) =>
        column.ActionButton(ButtonStyle.Buy, text, onCollect, Width).PressOnEnter().AddTapGuard();

    /// <summary>Adds a row that shows the item's old value and its new one.</summary>
    public static (Text Before, UpdatableValueSimple Now) WorthChange(this SceneObject column, string icon)
    {
        var card = column.Card(Theme.QuietEdge, new(Width, 66), name: icon);
        card.Icon(icon, 40).Object.PinAt(new(0, 0.5f), new(40), new(Theme.SpacingM, 3));
        var before = card.Text("", Theme.Number with { Size = 20, Colour = Theme.InkSoft });
        before.Object.PinAt(new(0, 0.5f), new(110, 30), new(66, 3));
        card.Icon("forward_dark", 24).Object.PinAt(new(0, 0.5f), new(24), new(178, 3));
        var now = card.Text("", Theme.Number with { Size = 32 });
        now.Object.PinAt(new(1, 0.5f), new(Width - 214 - Theme.SpacingM, 42), new(-Theme.SpacingXS, 3));
        return (before, now.Object.Add<UpdatableValueSimple>(value => value.valueText = now));
    }
}
