namespace Vantor.UI.Kit;

/// <summary>Builds the parts of a result page: the item's card, and beside it what has changed.</summary>
static class ResultPageFactory
{
    public const float Width = 400;

    /// <summary>Builds a full-page window with an item card and a column beside it. It is hidden at first.</summary>
    /// <param name="leave">Called when the player returns to the machines without collecting the item.</param>
    public static (GroupTransition Shown, UIItemCard Card) ResultWindow(this SceneObject home,
        Action leave, Action<SceneObject> build, Action<SceneObject>? behind = null)
    {
        var window = home.Child("window").FillParent();
        window.Child("veil").FillParent().Add<BoxGraphic>(static shape => shape.Style = Theme.Veil);
        behind?.Invoke(window);
        var row = window.Row(null, Theme.SpacingXL, name: "result");
        row.PinAt(new(0.5f), new(ItemCardFactory.LargeSize.X + Theme.SpacingXL + Width, ItemCardFactory.LargeSize.Y)).CentreChildren();
        var card = row.LargeItemCard();
        row.Column(build, Theme.SpacingM, name: "changes").SetSize(Width);
        var back = window.IconButton(ButtonStyle.Go, "back", leave, RoomHeader.Height, "leave result");
        back.Object.PinAt(new(0, 1), new(RoomHeader.Height), new(Theme.SpacingL, -RoomHeader.Top)).Add<BackButtonUI>(one => one.button = back);
        return (home.AddWindowTransition(window, row), card);
    }

    /// <summary>Adds a large line of text over the dimmed room.</summary>
    public static Text ResultTitle(this SceneObject column, LocalizedText title) => column.Text(title, Theme.TextOnPicture with { Size = 30, Wraps = true });

    /// <summary>Adds the button that collects the item. It ignores taps at first, because the player may still be tapping to speed up the result.</summary>
    public static ButtonUI CollectButton(this SceneObject column, LocalizedText text, Action collect) =>
        column.ActionButton(ButtonStyle.Buy, text, collect, Width).PressOnEnter().AddTapGuard();

    /// <summary>Adds a row with the old value of the item and the new one.</summary>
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
