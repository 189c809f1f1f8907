namespace Vantor.UI;

/// <summary>A card for a skin or a statue. It shows a picture, the name or the reason why it is locked, and whether it is new, selected or previewed.</summary>
public sealed class DecorationCard
{
    const float WorthHeight = 20, PriceHeight = 16;

    /// <summary>The size of a card without net worth and price.</summary>
    public static readonly Vector2 Size = new(118, 152);

    /// <summary>The size of a card that also shows the net worth and the price.</summary>
    public static readonly Vector2 SizeWithWorth = Size + new Vector2(0, WorthHeight + PriceHeight);

    public required SceneObject Body { get; init; }
    public required Image Picture { get; init; }
    public required Text Name { get; init; }
    public required Text NetWorth { get; init; }
    public required Text LockText { get; init; }
    public required SceneObject LockedGroup { get; init; }
    public required SceneObject LockIcon { get; init; }
    public required SceneObject Selected { get; init; }
    public required SceneObject Preview { get; init; }
    public required SceneObject New { get; init; }
    public required OverrideMaterialController Dimming { get; init; }

    public static DecorationCard Build(SceneObject parent, string name, Vector2 size, Action onClick)
    {
        const float pictureSize = 88;
        var textHeight = size == Size ? 46 : 46 + PriceHeight;
        var body = parent.Child(name);
        body.Rect!.SizeDelta = size;
        body.Add<TextureLayer>();
        var card = body.Add<BoxGraphic>(static shape => shape.Style = Theme.Card);
        var preview = body.Child("preview").FillParent(-4);
        preview.AddBackground(Theme.SelectionFrame with { Radius = 20, Border = 4 });
        var icon = body.Picture(null, pictureSize);
        icon.Object.PinAt(new(0.5f, 1), new(pictureSize), new(0, -8));
        var pill = body.Child("worth").PinAt(new(0.5f, 1), new(92, WorthHeight), new(0, -8 - pictureSize));
        pill.AddBackground(Theme.Pill);
        pill.SetActive(false);
        var worth = pill.Text("", Theme.TextOnGlass with { Size = 14 });
        worth.Object.FillParent(2);
        var label = body.Text("", Theme.CardName with { Size = 14, MinSize = 10, LineHeight = size == Size ? 1 : 1.12f });
        label.Object.PinAt(new(0.5f, 0), new(Size.X - 12, textHeight), new(0, 8));
        var locked = body.Child("locked").PinAt(new(0.5f, 0), new(Size.X - 8, textHeight + 2), new(0, 8));
        var lockText = locked.Text("", Theme.Label with { Size = 13, MinSize = 9, Align = TextAlign.Centre, LineHeight = 1 });
        lockText.Object.FillParent(3);
        var padlock = body.Icon("lock", 30);
        padlock.Object.PinAt(new(0, 1), new(30), new(6, -8));
        var selected = body.Child("selected").PinAt(new(0, 1), new(30), new(-5, 5));
        selected.Icon("check_circle", 30).Object.FillParent();
        var badge = body.Badge("!").Object.Parent!;
        body.Add<Button>(button =>
        {
            button.Clicked.Add(onClick);
            button.StateChanged = state => card.Tint = Theme.GetTint(state == ControlState.Off ? ControlState.Normal : state);
        }).AddClickSound();
        foreach (var hiddenPart in (ReadOnlySpan<SceneObject>)[locked, padlock.Object, selected, preview, badge])
            hiddenPart.SetActive(false);
        return new()
        {
            Body = body,
            Picture = icon,
            Name = label,
            NetWorth = worth,
            LockText = lockText,
            LockedGroup = locked,
            LockIcon = padlock.Object,
            Selected = selected,
            Preview = preview,
            New = badge,
            Dimming = body.Add<OverrideMaterialController>(controller => controller.graphics = [icon]),
        };
    }

    /// <summary>Shows the net worth that the skin adds. An empty text hides it.</summary>
    public void ShowNetWorth(string networth)
    {
        NetWorth.Content = networth;
        NetWorth.Object.Parent!.SetActive(networth.Length > 0);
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
