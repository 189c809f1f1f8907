namespace Vantor.UI;

/// <summary>A card with the picture and the name of a skin or a statue. If the skin or statue is locked, the reason replaces the name.</summary>
public sealed class SkinOrStatueCard
{
    const float PictureSize = 88, CornerIconSize = 30, TopPadding = 8;

    /// <summary>The heights of the texts. The price is a second line below the name.</summary>
    const float NameHeight = 46, NetworthHeight = 20, PriceHeight = 16;

    /// <summary>The size of a card without net worth and price.</summary>
    public static readonly Vector2 CardSize = new(118, 152);

    /// <summary>The size of a card that also shows the net worth and the price.</summary>
    public static readonly Vector2 CardSizeWithNetworth = CardSize + new Vector2(0, NetworthHeight + PriceHeight);

    public required SceneObject CardObject { get; init; }
    public required Image Picture { get; init; }
    public required Text NameText { get; init; }
    public required Text NetworthText { get; init; }
    public required Text LockText { get; init; }
    public required SceneObject LockTextPanel { get; init; }
    public required SceneObject PadlockIcon { get; init; }
    public required SceneObject AppliedMark { get; init; }
    public required SceneObject PreviewFrame { get; init; }
    public required SceneObject NewBadge { get; init; }
    public required OverrideMaterialController DimmingEffect { get; init; }

    /// <param name="size">Either <see cref="CardSize"/> or <see cref="CardSizeWithNetworth"/>.</param>
    public static SkinOrStatueCard Build(SceneObject parent, string name, Vector2 size, Action onClick)
    {
        var cardObject = parent.AddChild(name);
        cardObject.Rect!.SizeDelta = size;
        cardObject.Add<CachedUiLayer>();
        var background = cardObject.Add<BoxGraphic>(static shape => shape.Style = Theme.Card);
        var previewFrame = AddPreviewFrame(cardObject);

        var picture = cardObject.AddEmptyPicture(PictureSize);
        picture.PinAt(Anchor.Top, size: new(PictureSize), offset: new(0, -TopPadding));
        var networthText = AddNetworthText(cardObject);

        // the name and the reason for a lock have the same place
        var hasPrice = size != CardSize;
        var textHeight = hasPrice ? NameHeight + PriceHeight : NameHeight;
        var nameText = AddNameText(cardObject, textHeight, lineHeightFactor: hasPrice ? 1.12f : 1);
        var (lockTextPanel, lockText) = AddLockText(cardObject, textHeight + 2);

        // the marks in the corners of the card
        var padlock = cardObject.AddIcon("lock", CornerIconSize).Object.PinAt(Anchor.TopLeft, size: new(CornerIconSize), offset: new(6, -8));
        var appliedMark = cardObject.AddChild("selected").PinAt(Anchor.TopLeft, size: new(CornerIconSize), offset: new(-5, 5));
        appliedMark.AddIcon("check_circle", CornerIconSize).FillParent();
        var newBadge = cardObject.AddExclamationBadge();
        AddButton(cardObject, background, onClick);

        // these parts are shown only when they apply
        SceneObject[] hiddenParts = [lockTextPanel, padlock, appliedMark, previewFrame, newBadge];
        foreach (var part in hiddenParts)
            part.SetActive(false);

        return new()
        {
            CardObject = cardObject,
            Picture = picture,
            NameText = nameText,
            NetworthText = networthText,
            LockText = lockText,
            LockTextPanel = lockTextPanel,
            PadlockIcon = padlock,
            AppliedMark = appliedMark,
            PreviewFrame = previewFrame,
            NewBadge = newBadge,
            DimmingEffect = cardObject.Add<OverrideMaterialController>(controller => controller.graphics = [picture]),
        };
    }

    /// <summary>Adds the frame around a card that is previewed.</summary>
    static SceneObject AddPreviewFrame(SceneObject card)
    {
        var frame = card.AddChild("preview").FillParent(-4);
        frame.AddBackground(Theme.SelectionFrame with { CornerRadius = 20, BorderWidth = 4 });
        return frame;
    }

    /// <summary>Adds the text for the net worth below the picture. It is hidden until <see cref="ShowNetworth"/> is called.</summary>
    static Text AddNetworthText(SceneObject card)
    {
        const float distanceFromTop = TopPadding + PictureSize;
        var pill = card.AddChild("worth").PinAt(Anchor.Top, size: new(92, NetworthHeight), offset: new(0, -distanceFromTop));
        pill.AddBackground(Theme.Pill);
        pill.SetActive(false);
        var text = pill.AddEmptyText(Theme.TextOnGlass with { FontSize = 14 });
        text.FillParent(margin: 2);
        return text;
    }

    static Text AddNameText(SceneObject card, float height, float lineHeightFactor)
    {
        var text = card.AddEmptyText(Theme.CardName with { FontSize = 14, MinFontSize = 10, LineHeightFactor = lineHeightFactor });
        text.PinAt(Anchor.Bottom, size: new(CardSize.X - 12, height), offset: new(0, 8));
        return text;
    }

    static (SceneObject Panel, Text Text) AddLockText(SceneObject card, float height)
    {
        var panel = card.AddChild("locked").PinAt(Anchor.Bottom, size: new(CardSize.X - 8, height), offset: new(0, 8));
        var text = panel.AddEmptyText(Theme.Label with { FontSize = 13, MinFontSize = 9, Align = TextAlign.Centre, LineHeightFactor = 1 });
        text.FillParent(3);
        return (panel, text);
    }

    /// <summary>Makes the whole card a button.</summary>
    static void AddButton(SceneObject card, BoxGraphic background, Action onClick)
    {
        var button = card.Add<Button>(created =>
        {
            created.Clicked.Add(onClick);
            created.StateChanged = state =>
            {
                // a disabled card has the same colours as an enabled one
                var shownState = state == ControlState.Disabled ? ControlState.Normal : state;
                background.Tint = Theme.GetPictureButtonTint(shownState);
            };
        });
        button.AddClickSound();
    }

    /// <summary>Shows the net worth that the skin adds. An empty text hides it.</summary>
    public void ShowNetworth(string networth)
    {
        NetworthText.Content = networth;
        NetworthText.Object.Parent!.SetActive(networth.Length > 0);
    }

    /// <summary>Shows why the card is locked, in place of its name. Null unlocks the card.</summary>
    /// <param name="hasPadlock">True if a locked card has a padlock in its corner.</param>
    public void SetLockReason(string? reason, bool hasPadlock = true)
    {
        var isLocked = reason is not null;
        LockTextPanel.SetActive(isLocked);
        PadlockIcon.SetActive(isLocked && hasPadlock);
        LockText.Content = reason ?? "";
        NameText.Object.SetActive(!isLocked);

        // dims the picture of a locked card
        if (isLocked)
            DimmingEffect.SetMaterial();
        else
            DimmingEffect.Undo();
    }
}
