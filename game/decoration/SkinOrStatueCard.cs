namespace Vantor.UI;

/// <summary>A card with the picture and the name of a skin or a statue. If the skin or statue is locked, the reason replaces the name.</summary>
public sealed class SkinOrStatueCard
{
    const float NetworthHeight = 20, PriceHeight = 16;

    /// <summary>The size of a card without net worth and price.</summary>
    public static readonly Vector2 CardSize = new(118, 152);

    /// <summary>The size of a card that also shows the net worth and the price.</summary>
    public static readonly Vector2 CardSizeWithNetworth = CardSize + new Vector2(0, NetworthHeight + PriceHeight);

    public required SceneObject CardObject { get; init; }
    public required Image Picture { get; init; }
    public required Text NameText { get; init; }
    public required Text NetWorthText { get; init; }
    public required Text LockText { get; init; }
    public required SceneObject LockTextPanel { get; init; }
    public required SceneObject PadlockIcon { get; init; }
    public required SceneObject AppliedMark { get; init; }
    public required SceneObject PreviewFrame { get; init; }
    public required SceneObject NewBadge { get; init; }
    public required OverrideMaterialController DimmingEffect { get; init; }

    public static SkinOrStatueCard Build(SceneObject parent, string name, Vector2 size, Action onClick)
    {
        const float pictureSize = 88;
        var textHeight = size == CardSize ? 46 : 46 + PriceHeight;
        var body = parent.AddChild(name);
        body.Rect!.SizeDelta = size;
        body.Add<CachedUiLayer>();
        var card = body.Add<BoxGraphic>(static shape => shape.Style = Theme.Card);
        var preview = body.AddChild("preview").FillParent(-4);
        preview.AddBackground(Theme.SelectionFrame with { CornerRadius = 20, BorderWidth = 4 });
        var icon = body.AddEmptyPicture(pictureSize);
        icon.PinAt(Anchor.Top, size: new(pictureSize), offset: new(0, -8));
        var pill = body.AddChild("worth").PinAt(Anchor.Top, size: new(92, NetworthHeight), offset: new(0, -8 - pictureSize));
        pill.AddBackground(Theme.Pill);
        pill.SetActive(false);
        var worth = pill.AddEmptyText(Theme.TextOnGlass with { FontSize = 14 });
        worth.FillParent(2);
        var label = body.AddEmptyText(Theme.CardName with { FontSize = 14, MinFontSize = 10, LineHeightFactor = size == CardSize ? 1 : 1.12f });
        label.PinAt(Anchor.Bottom, size: new(CardSize.X - 12, textHeight), offset: new(0, 8));
        var locked = body.AddChild("locked").PinAt(Anchor.Bottom, size: new(CardSize.X - 8, textHeight + 2), offset: new(0, 8));
        var lockText = locked.AddEmptyText(Theme.Label with { FontSize = 13, MinFontSize = 9, Align = TextAlign.Centre, LineHeightFactor = 1 });
        lockText.FillParent(3);
        var padlock = body.AddIcon("lock", 30);
        padlock.PinAt(Anchor.TopLeft, size: new(30), offset: new(6, -8));
        var selected = body.AddChild("selected").PinAt(Anchor.TopLeft, size: new(30), offset: new(-5, 5));
        selected.AddIcon("check_circle", 30).FillParent();
        var badge = body.AddExclamationBadge();
        body.Add<Button>(button =>
        {
            button.Clicked.Add(onClick);
            button.StateChanged = state => card.Tint = Theme.GetPictureButtonTint(state == ControlState.Disabled ? ControlState.Normal : state);
        }).AddClickSound();
        foreach (var hiddenPart in (ReadOnlySpan<SceneObject>)[locked, padlock.Object, selected, preview, badge])
            hiddenPart.SetActive(false);
        return new()
        {
            CardObject = body,
            Picture = icon,
            NameText = label,
            NetWorthText = worth,
            LockText = lockText,
            LockTextPanel = locked,
            PadlockIcon = padlock.Object,
            AppliedMark = selected,
            PreviewFrame = preview,
            NewBadge = badge,
            DimmingEffect = body.Add<OverrideMaterialController>(controller => controller.graphics = [icon]),
        };
    }

    /// <summary>Shows the net worth that the skin adds. An empty text hides it.</summary>
    public void ShowNetWorth(string networth)
    {
        NetWorthText.Content = networth;
        NetWorthText.Object.Parent!.SetActive(networth.Length > 0);
    }

    /// <summary>Shows why the card is locked. Null unlocks it.</summary>
    public void SetLockReason(string? reason, bool hasPadlock = true)
    {
        LockTextPanel.SetActive(reason is not null);
        PadlockIcon.SetActive(reason is not null && hasPadlock);
        LockText.Content = reason ?? "";
        NameText.Object.SetActive(reason is null);
        if (reason is null)
            DimmingEffect.Undo();
        else
            DimmingEffect.SetMaterial();
    }
}
