namespace Vantor.UI;

/// <summary>A card for a skin or a statue. It shows a picture, the name or the reason why it is locked, and whether it is new, selected or previewed.</summary>
public sealed class ShelfCard
{
    const float WorthHeight = 20, PriceHeight = 16;

    /// <summary>The size of a card, and the size of one that also shows the net worth and the price.</summary>
    public static readonly Vector2 Size = new(118, 152), SizeWithWorth = Size + new Vector2(0, WorthHeight + PriceHeight);

    public required SceneObject Body { get; init; }
    public required Image Picture { get; init; }
    public required Text Name { get; init; }
    public required Text Worth { get; init; }
    public required Text LockText { get; init; }
    public required SceneObject LockedGroup { get; init; }
    public required SceneObject LockIcon { get; init; }
    public required SceneObject Selected { get; init; }
    public required SceneObject Preview { get; init; }
    public required SceneObject New { get; init; }
    public required OverrideMaterialController Dimming { get; init; }

    public static ShelfCard Build(SceneObject parent, string name, Vector2 size, Action clicked)
    {
        const float picture = 88;
        var foot = size == Size ? 46 : 46 + PriceHeight;
        var body = parent.Child(name);
        body.Rect!.SizeDelta = size;
        body.Add<Layer>();
        var card = body.Add<Shape>(static shape => shape.Style = Theme.Card);
        var preview = body.Child("preview").Filling(-4);
        preview.Painted(Theme.Chosen with { Radius = 20, Border = 4 });
        var icon = body.Picture(null, picture);
        icon.Object.Pinned(new(0.5f, 1), new(picture), new(0, -8));
        var pill = body.Child("worth").Pinned(new(0.5f, 1), new(92, WorthHeight), new(0, -8 - picture));
        pill.Painted(Theme.Pill);
        pill.SetActive(false);
        var worth = pill.Text("", Theme.OnGlass with { Size = 14 });
        worth.Object.Filling(2);
        var label = body.Text("", Theme.CardName with { Size = 14, MinSize = 10, LineHeight = size == Size ? 1 : 1.12f });
        label.Object.Pinned(new(0.5f, 0), new(Size.X - 12, foot), new(0, 8));
        var locked = body.Child("locked").Pinned(new(0.5f, 0), new(Size.X - 8, foot + 2), new(0, 8));
        var lockText = locked.Text("", Theme.Label with { Size = 13, MinSize = 9, Align = TextAlign.Centre, LineHeight = 1 });
        lockText.Object.Filling(3);
        var padlock = body.Icon("lock", 30);
        padlock.Object.Pinned(new(0, 1), new(30), new(6, -8));
        var selected = body.Child("selected").Pinned(new(0, 1), new(30), new(-5, 5));
        selected.Icon("check_circle", 30).Object.Filling();
        var badge = body.Badge("!").Object.Parent!;
        body.Add<Button>(one =>
        {
            one.Clicked.Add(clicked);
            one.Look = look => card.Tint = Theme.TintOf(look == ControlState.Off ? ControlState.Normal : look);
        }).Heard();
        foreach (var mark in (ReadOnlySpan<SceneObject>)[locked, padlock.Object, selected, preview, badge])
            mark.SetActive(false);
        return new()
        {
            Body = body,
            Picture = icon,
            Name = label,
            Worth = worth,
            LockText = lockText,
            LockedGroup = locked,
            LockIcon = padlock.Object,
            Selected = selected,
            Preview = preview,
            New = badge,
            Dimming = body.Add<OverrideMaterialController>(one => one.graphics = [icon]),
        };
    }

    /// <summary>Shows the net worth that the skin adds. An empty text hides it.</summary>
    public void ShowWorth(string worth)
    {
        Worth.Content = worth;
        Worth.Object.Parent!.SetActive(worth.Length > 0);
    }

    /// <summary>Shows why the card is locked. Null unlocks it.</summary>
    public void Lock(string? reason, bool hasPadlock = true)
    {
        LockedGroup.SetActive(reason is not null);
        LockIcon.SetActive(reason is not null && hasPadlock);
        LockText.Content = reason ?? "";
        Name.Object.SetActive(reason is null);
        if (reason is null)
            Dimming.Undo();
        else
            Dimming.SetMaterial();
    }
}
