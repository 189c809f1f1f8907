namespace Vantor.UI.Kit;

/// <summary>Creates panels, cards, badges and other parts with a background.</summary>
public static class PanelFactory
{
    public const float TitleBarHeight = 66;

    const float SidePadding = Theme.SpacingL + 6, EmblemSize = 92;

    /// <summary>Returns the width of a panel's content.</summary>
    public static float GetContentWidth(float panelWidth) => panelWidth - 2 * SidePadding;

    /// <summary>Creates a window panel with a title bar. <paramref name="buildContent"/> adds its content to a column.
    /// With height -1, the panel is as high as its
    /// content.</summary>
    public static SceneObject AddPanel(this SceneObject parent, string title, Action<SceneObject> buildContent,
        float width = 490, float height = -1, Action? close = null)
    {
        var panel = parent.AddChild("panel");
        panel.Rect!.PlaceAtAnchor(new(0.5f), new(width, MathF.Max(height, 200)));
        panel.Add<CachedUiLayer>();
        panel.Add<BoxGraphic>(static shape => shape.Style = Theme.PanelShadow);

        // the light background starts below the title bar; behind the bar, it would show at the rounded corners
        var paper = panel.AddChild("paper").FillParent();
        paper.Rect!.OffsetMax = new(0, 2 - TitleBarHeight);
        paper.AddBackground(Theme.PanelBackground);
        panel.Add<ColumnLayout>();
        if (height < 0)
            panel.Add<AutoSize>(fit => fit.FitsHeightToContent = true);
        var head = panel.AddChild("head").SetSize(height: TitleBarHeight);
        head.Add<BoxGraphic>(shape => shape.Style = Theme.PanelTitleBar);
        var text = head.AddText(title, Theme.Title);
        text.Object.Name = "title";
        text.FillParent();
        text.Rect.OffsetMin = new(30, 0);
        text.Rect.OffsetMax = new(-70, 0);
        if (close is not null)
        {
            var cross = head.AddCloseButton(close);
            cross.PinAt(Anchor.Right, size: new(38, 40), offset: new(-Theme.SpacingS, 0));
        }

        panel.AddColumn(buildContent, Theme.SpacingM, new Insets(SidePadding, Theme.SpacingL, SidePadding, Theme.SpacingXL), "body")
            .Add<LayoutElement>(element => element.FlexibleHeight = height < 0 ? 0 : 1);
        return panel;
    }

    /// <summary>Creates a picture that shows what a panel is about, in front of a painted sky.</summary>
    public static Image AddEmblem(this SceneObject parent, Picture? picture, float size = EmblemSize)
    {
        var container = parent.AddChild("emblem").SetSize(height: size + Theme.SpacingL);
        container.AddSkyBackground(size);
        var image = container.AddPicture(picture, size);
        image.PinAt(Anchor.Centre, size: new(size));
        return image;
    }

    /// <summary>Adds a sky background with a bright centre.</summary>
    public static void AddSkyBackground(this SceneObject target, float pictureWidth)
    {
        var sky = target.AddChild("sky").FillParent();
        sky.AddBackground(Theme.SkyBackground);
        sky.Add<ClipMask>();
        foreach (var halo in (ReadOnlySpan<float>)[1.9f, 1.3f])
            sky.AddChild("halo").PinAt(Anchor.Centre, size: new(pictureWidth * halo)).Add<BoxGraphic>(static shape => shape.Style = Theme.Halo);
    }

    /// <summary>Creates a picture on a round, light background.</summary>
    public static Image AddRoundPicture(this SceneObject parent, Picture? picture, float size)
    {
        var container = parent.AddChild("roundel").SetSize(height: size);
        container.AddChild("disc").PinAt(Anchor.Centre, size: new(size)).Add<BoxGraphic>(static shape => shape.Style = Theme.Disc);
        var image = container.AddPicture(picture, size);
        image.PinAt(Anchor.Centre, size: new(size * 0.62f));
        return image;
    }

    /// <summary>Creates a white card with a coloured lower edge.</summary>
    public static SceneObject AddCard(this SceneObject parent, Colour edgeColour, Vector2 size, Action<SceneObject>? buildContent = null, string name = "card")
    {
        var card = parent.AddChild(name).SetSize(size.X, size.Y);
        card.Rect!.SizeDelta = size;
        card.Add<BoxGraphic>(shape => shape.Style = Theme.Card with { EdgeColour = edgeColour });
        buildContent?.Invoke(card);
        return card;
    }

    /// <summary>Creates a sunken area for slots and lists.</summary>
    public static SceneObject AddSunkenPanel(this SceneObject parent, Action<SceneObject>? buildContent = null, float height = -1, string name = "well")
    {
        var panel = parent.AddColumn(null, Theme.SpacingS, new Insets(Theme.SpacingS), name).SetSize(height: height);
        panel.Add<BoxGraphic>(shape => shape.Style = Theme.SunkenArea);
        buildContent?.Invoke(panel);
        return panel;
    }

    /// <summary>Creates a dark, rounded label with an icon and an amount, as at the top of the screen.</summary>
    public static Text AddAmountPill(this SceneObject parent, string icon, string amount, float width = 168, Action? onPlusClick = null, string name = "pill")
    {
        var pill = parent.AddChild(name).SetSize(width, 38);
        pill.Rect!.SizeDelta = new(width, 38);
        pill.Add<CachedUiLayer>();
        pill.Add<BoxGraphic>(shape => shape.Style = Theme.Pill);
        pill.AddIcon(icon).PinAt(Anchor.Left, size: new(44), offset: new(-8, 0));
        if (onPlusClick is not null)
            pill.AddIconButton(ButtonStyle.Primary, "plus", onPlusClick, 28).PinAt(Anchor.Right, size: new(28), offset: new(-5, 0));
        var text = pill.AddText(amount, Theme.TextOnGlass);
        text.FillParent();
        text.Rect.OffsetMin = new(38, 0);
        text.Rect.OffsetMax = new(onPlusClick is null ? -14 : -38, 0);
        return text;
    }

    /// <summary>Creates a red circle with a number at the upper right corner of the object.</summary>
    public static Text AddNumberBadge(this SceneObject owner, string number)
    {
        var badge = owner.AddChild("badge").PinAt(Vector2.One, size: new(26), offset: new(9, 9));
        badge.AddBackground(Theme.Badge);
        var text = badge.AddText(number, Theme.TextOnGlass with { FontSize = 14 });
        text.FillParent();
        return text;
    }

    /// <summary>Creates a label with the word "New" at a corner of the object.</summary>
    public static SceneObject AddIsNewLabel(this SceneObject owner, Vector2 corner, Vector2 offset)
    {
        var label = owner.AddChild("new").PinAt(corner, size: new(46, 22), offset: offset);
        label.AddBackground(Theme.Badge);
        label.AddText(new LocalizedText(TextTables.Common, "new"), Theme.TextOnGlass with { FontSize = 12 }).FillParent();
        return label;
    }

    /// <summary>Creates a progress bar. The returned rectangle is its filled part. Set its <c>AnchorMax.X</c> to change the value.</summary>
    public static AnchoredRect AddProgressBar(this SceneObject parent, float fraction, Colour topColour, Colour bottomColour,
        float height = 20, bool isOnDarkBackground = false, float width = -1)
    {
        var track = parent.AddChild("bar").SetSize(width, height);
        track.Rect!.SizeDelta = new(MathF.Max(100, width), height);
        track.Add<BoxGraphic>(shape => shape.Style = isOnDarkBackground ? Theme.DarkTrack : Theme.BarTrack);
        track.Add<ClipMask>();
        var fill = track.AddChild("fill");
        fill.Rect!.FillParent();
        fill.Rect.AnchorMax = new(fraction, 1);
        fill.Add<BoxGraphic>(shape => shape.Style = Theme.CreateBarFill(topColour, bottomColour));
        return fill.Rect;
    }
}
