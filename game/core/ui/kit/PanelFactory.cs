namespace Vantor.UI.Kit;

/// <summary>Creates panels, cards, badges and other parts with a background.</summary>
public static class PanelFactory
{
    public const float TitleBarHeight = 66;

    const float SidePadding = Theme.SpacingL + 6, EmblemSize = 92, MinHeight = 200;

    /// <summary>Returns the width of a panel's content.</summary>
    public static float GetContentWidth(float panelWidth) => panelWidth - 2 * SidePadding;

    /// <summary>Creates a window panel with a title bar.</summary>
    /// <param name="buildContent">Adds the content to a column below the title bar.</param>
    /// <param name="height">The height of the panel; -1 if it is as high as its content.</param>
    /// <param name="close">Called by a cross in the title bar. With null there is no cross.</param>
    public static SceneObject AddPanel(this SceneObject parent, string title, Action<SceneObject> buildContent,
        float width = 490, float height = -1, Action? close = null)
    {
        var isAsHighAsContent = height < 0;
        var panel = parent.AddChild("panel");
        panel.Rect!.PlaceAtAnchor(Anchor.Centre, new(width, MathF.Max(height, MinHeight)));
        panel.Add<CachedUiLayer>();
        panel.Add<BoxGraphic>(static shape => shape.Style = Theme.PanelShadow);

        // the light background starts below the title bar; behind the bar, it would show at the rounded corners
        var paper = panel.AddChild("paper").FillParent();
        paper.Rect!.OffsetMax = new(0, 2 - TitleBarHeight);
        paper.AddBackground(Theme.PanelBackground);

        panel.Add<ColumnLayout>();
        if (isAsHighAsContent)
            panel.Add<AutoSize>(static fit => fit.FitsHeightToContent = true);

        AddTitleBar(panel, title, close);
        var bodyPadding = new Insets(SidePadding, Theme.SpacingL, SidePadding, Theme.SpacingXL);
        var body = panel.AddColumn(buildContent, Theme.SpacingM, bodyPadding, "body");
        body.Add<LayoutElement>(element => element.FlexibleHeight = isAsHighAsContent ? 0 : 1);
        return panel;
    }

    static void AddTitleBar(SceneObject panel, string title, Action? close)
    {
        var bar = panel.AddChild("head").SetSize(height: TitleBarHeight);
        bar.Add<BoxGraphic>(static shape => shape.Style = Theme.PanelTitleBar);

        const float distanceFromLeft = 30, spaceForCross = 70;
        var text = bar.AddText(title, Theme.Title);
        text.Object.Name = "title";
        text.FillParent();
        text.Rect.OffsetMin = new(distanceFromLeft, 0);
        text.Rect.OffsetMax = new(-spaceForCross, 0);

        if (close is not null)
            bar.AddCloseButton(close).PinAt(Anchor.Right, size: new(38, 40), offset: new(-Theme.SpacingS, 0));
    }

    /// <summary>Creates a picture that shows what a panel is about, in front of a painted sky.</summary>
    public static Image AddEmblem(this SceneObject parent, Picture? picture, float size = EmblemSize)
    {
        var container = parent.AddChild("emblem").SetSize(height: size + Theme.SpacingL);
        container.AddSkyBackground(pictureWidth: size);
        var image = container.AddPicture(picture, size);
        image.PinAt(Anchor.Centre, size: new(size));
        return image;
    }

    /// <summary>Adds a sky background with a bright centre.</summary>
    /// <param name="pictureWidth">The width of the picture in front of the background. The bright centre is larger.</param>
    public static void AddSkyBackground(this SceneObject target, float pictureWidth)
    {
        var sky = target.AddChild("sky").FillParent();
        sky.AddBackground(Theme.SkyBackground);
        sky.Add<ClipMask>();
        AddHalo(pictureWidth * 1.9f);
        AddHalo(pictureWidth * 1.3f);

        void AddHalo(float diameter) =>
            sky.AddChild("halo").PinAt(Anchor.Centre, size: new(diameter)).Add<BoxGraphic>(static shape => shape.Style = Theme.Halo);
    }

    /// <summary>Creates a picture on a round, light background.</summary>
    /// <param name="size">The diameter of the background. The picture is smaller.</param>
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
        var card = parent.AddChild(name).SetFixedSize(size.X, size.Y);
        card.Add<BoxGraphic>(shape => shape.Style = Theme.Card with { EdgeColour = edgeColour });
        buildContent?.Invoke(card);
        return card;
    }

    /// <summary>Creates a sunken area for slots and lists, which places its children below each other.</summary>
    public static SceneObject AddSunkenPanel(this SceneObject parent, Action<SceneObject>? buildContent = null, float height = -1, string name = "well")
    {
        var panel = parent.AddColumn(padding: new Insets(Theme.SpacingS), name: name).SetSize(height: height);
        panel.Add<BoxGraphic>(shape => shape.Style = Theme.SunkenArea);
        buildContent?.Invoke(panel);
        return panel;
    }

    /// <summary>Creates a dark, rounded label with an icon and an amount, as at the top of the screen.</summary>
    /// <param name="amount">The text beside the icon. It can also be set later.</param>
    /// <param name="onPlusClick">Called by a button with a plus sign at the right end. Without it, there is no such button.</param>
    public static (SceneObject Pill, Text AmountText) AddAmountPill(this SceneObject parent, string icon,
        float width = 168, string amount = "", Action? onPlusClick = null, string name = "pill")
    {
        var pill = parent.AddChild(name).SetFixedSize(width, height: 38);
        pill.Add<CachedUiLayer>();
        pill.Add<BoxGraphic>(shape => shape.Style = Theme.Pill);
        pill.AddIcon(icon).PinAt(Anchor.Left, size: new(44), offset: new(-8, 0));
        if (onPlusClick is not null)
            pill.AddIconButton(ButtonStyle.Primary, "plus", onPlusClick, 28).PinAt(Anchor.Right, size: new(28), offset: new(-5, 0));

        var text = pill.AddText(amount, Theme.TextOnGlass);
        text.FillParent();
        text.Rect.OffsetMin = new(38, 0);
        text.Rect.OffsetMax = new(onPlusClick is null ? -14 : -38, 0);
        return (pill, text);
    }

    /// <summary>Creates a red circle with a number at the upper right corner of the object. Returns the text of the number.</summary>
    public static Text AddNumberBadge(this SceneObject owner, string number) => AddCornerBadge(owner, number).Text;

    /// <summary>Creates a red circle with an exclamation mark at the upper right corner of the object.</summary>
    public static SceneObject AddExclamationBadge(this SceneObject owner) => AddCornerBadge(owner, "!").Badge;

    static (SceneObject Badge, Text Text) AddCornerBadge(SceneObject owner, string content)
    {
        var badge = owner.AddChild("badge").PinAt(Anchor.TopRight, size: new(26), offset: new(9, 9));
        badge.AddBackground(Theme.Badge);
        var text = badge.AddText(content, Theme.TextOnGlass with { FontSize = 14 });
        text.FillParent();
        return (badge, text);
    }

    /// <summary>Creates a label with the word "New" at a corner of the object, such as <see cref="Anchor.TopRight"/>.</summary>
    public static SceneObject AddNewTag(this SceneObject owner, Vector2 corner, Vector2 offset)
    {
        var label = owner.AddChild("new").PinAt(corner, size: new(46, 22), offset: offset);
        label.AddBackground(Theme.Badge);
        label.AddText(new LocalizedText(TextTables.Common, "new"), Theme.TextOnGlass with { FontSize = 12 }).FillParent();
        return label;
    }

    /// <summary>Creates a progress bar. The returned rectangle is its filled part. Set its <c>AnchorMax.X</c> to change the value.</summary>
    /// <param name="fraction">The value at the start, from 0 to 1.</param>
    public static AnchoredRect AddProgressBar(this SceneObject parent, float fraction, Colour topColour, Colour bottomColour,
        float height = 20, bool isOnDarkBackground = false, float width = -1)
    {
        // without a width, the parent's layout decides it; a parent without a layout shows the bar in its minimum width
        const float minWidth = 100;
        var track = parent.AddChild("bar").SetSize(width, height);
        track.Rect!.SizeDelta = new(MathF.Max(width, minWidth), height);

        track.Add<BoxGraphic>(shape => shape.Style = isOnDarkBackground ? Theme.DarkTrack : Theme.BarTrack);
        track.Add<ClipMask>();

        var filledPart = track.AddChild("fill");
        filledPart.Rect!.FillParent();
        filledPart.Rect.AnchorMax = new(fraction, 1);
        filledPart.Add<BoxGraphic>(shape => shape.Style = Theme.CreateBarFill(topColour, bottomColour));
        return filledPart.Rect;
    }
}
