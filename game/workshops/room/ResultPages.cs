namespace Vantor.UI.Kit;

/// <summary>How workshops show what came out: the find's card, and beside it what has become of it.</summary>
static class ResultPages
{
    public const float Width = 400;

    /// <summary>Lays a card with a column beside it over the whole page. It begins hidden.</summary>
    /// <param name="leave">Goes back to the machines and leaves the find where it is.</param>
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

    /// <summary>A large line of text over the dimmed room.</summary>
    public static Text ResultTitle(this SceneObject column, LocalizedText title) => column.Text(title, Theme.OnPicture with { Size = 30, Wraps = true });

    /// <summary>Takes the find home, but not by a tap that only hurried things on to here.</summary>
    public static ButtonUI CollectButton(this SceneObject column, LocalizedText text, Action collect) => column.ActionButton(Style.Buy, text, collect, Width).OnEnter().Guarded();

    /// <summary>What the find was worth before, and what it is worth now.</summary>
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
