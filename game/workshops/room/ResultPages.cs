namespace Vantor.UI.Kit;

/// <summary>Builds the parts of a result page: the item's card, and beside it what has changed.</summary>
static class ResultPages
{
    public const float Width = 400;

    /// <summary>Builds a full-page window with an item card and a column beside it. It is hidden at first.</summary>
    /// <param name="leave">Called when the player returns to the machines without collecting the item.</param>
    public static (GroupTransition Shown, UIItemCard Card) ResultWindow(this SceneObject home, Action leave, Action<SceneObject> build, Action<SceneObject>? behind = null)
    {
        var window = home.Child("window").Filling();
        window.Child("veil").Filling().Add<Shape>(static shape => shape.Style = Theme.Veil);
        behind?.Invoke(window);
        var row = window.Row(null, Theme.Far, name: "result");
        row.Pinned(new(0.5f), new(ItemCards.LargeSize.X + Theme.Far + Width, ItemCards.LargeSize.Y)).Centred();
        var card = row.LargeItemCard();
        row.Column(build, Theme.Room, name: "changes").Sized(Width);
        var back = window.IconButton(Style.Go, "back", leave, RoomHead.Height, "leave result");
        back.Object.Pinned(new(0, 1), new(RoomHead.Height), new(Theme.Wide, -RoomHead.Top)).Add<BackButtonUI>(one => one.button = back);
        return (home.Appearing(window, row), card);
    }

    /// <summary>Adds a large line of text over the dimmed room.</summary>
    public static Text ResultTitle(this SceneObject column, LocalizedText title) => column.Text(title, Theme.OnPicture with { Size = 30, Wraps = true });

    /// <summary>Adds the button that collects the item. It ignores taps at first, because the player may still be tapping to speed up the result.</summary>
    public static ButtonUI CollectButton(this SceneObject column, LocalizedText text, Action collect) => column.ActionButton(Style.Buy, text, collect, Width).OnEnter().Guarded();

    /// <summary>Adds a row with the old value of the item and the new one.</summary>
    public static (Text Before, UpdatableValueSimple Now) WorthChange(this SceneObject column, string icon)
    {
        var card = column.Card(Theme.QuietEdge, new(Width, 66), name: icon);
        card.Icon(icon, 40).Object.Pinned(new(0, 0.5f), new(40), new(Theme.Room, 3));
        var before = card.Text("", Theme.Number with { Size = 20, Colour = Theme.InkSoft });
        before.Object.Pinned(new(0, 0.5f), new(110, 30), new(66, 3));
        card.Icon("forward_dark", 24).Object.Pinned(new(0, 0.5f), new(24), new(178, 3));
        var now = card.Text("", Theme.Number with { Size = 32 });
        now.Object.Pinned(new(1, 0.5f), new(Width - 214 - Theme.Room, 42), new(-Theme.Gap, 3));
        return (before, now.Object.Add<UpdatableValueSimple>(value => value.valueText = now));
    }
}
