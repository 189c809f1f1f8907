namespace Vantor.UI.Kit;

/// <summary>Creates panels, cards, badges and other parts with a background.</summary>
public static class PanelFactory
{
    public const float TitleBarHeight = 66;

    const float Side = Theme.SpacingL + 6, EmblemSize = 92;

    /// <summary>Returns the width of a panel's content.</summary>
    public static float GetContentWidth(float panelWidth) => panelWidth - 2 * Side;

    /// <summary>Creates a window panel with a title bar. <paramref name="buildContent"/> adds its content to a column.
    /// With height -1, the panel is as high as its
    /// content.</summary>
    public static SceneObject Panel(this SceneObject parent, string title, Action<SceneObject> buildContent,
        float width = 490, float height = -1, Action? close = null)
    {
        var panel = parent.Child("panel");
        panel.Rect!.PlaceAt(new(0.5f), new(width, MathF.Max(height, 200)));
        panel.Add<TextureLayer>();
        panel.Add<BoxGraphic>(static shape => shape.Style = Theme.PanelShade);
        // the light background starts below the title bar, because it would be visible at the bar's rounded corners
        var paper = panel.Child("paper").FillParent();
        paper.Rect!.OffsetMax = new(0, 2 - TitleBarHeight);
        paper.AddBackground(Theme.PanelPaper);
        panel.Add<ColumnLayout>();
        if (height < 0)
            panel.Add<AutoSize>(fit => fit.Height = true);
        var head = panel.Child("head").SetSize(height: TitleBarHeight);
        head.Add<BoxGraphic>(shape => shape.Style = Theme.PanelHead);
        var text = head.Text(title, Theme.Title);
        text.Object.Name = "title";
        text.Object.FillParent();
        text.Rect.OffsetMin = new(30, 0);
        text.Rect.OffsetMax = new(-70, 0);
        if (close is not null)
        {
            var cross = head.CloseButton(close);
            cross.Object.PinAt(new(1, 0.5f), new(38, 40), new(-Theme.SpacingS, 0));
        }
        panel.Column(buildContent, Theme.SpacingM, new Insets(Side, Theme.SpacingL, Side, Theme.SpacingXL), "body")
            .Add<LayoutElement>(element => element.FlexibleHeight = height < 0 ? 0 : 1);
        return panel;
    }

    /// <summary>Creates a picture that shows what a panel is about. Its sky background is as wide as the panel.</summary>
    public static Image Emblem(this SceneObject parent, Picture? picture, float size = EmblemSize)
    {
        var container = parent.Child("emblem").SetSize(height: size + Theme.SpacingL);
        container.AddSkyBackground(size);
        var image = container.Picture(picture, size);
        image.Object.PinAt(new(0.5f), new(size));
        return image;
    }

    /// <summary>Adds a sky background with a bright centre.</summary>
    public static void AddSkyBackground(this SceneObject target, float pictureSize)
    {
        var sky = target.Child("sky").FillParent();
        sky.AddBackground(Theme.SkyBackground);
        sky.Add<Mask>();
        foreach (var halo in (ReadOnlySpan<float>)[1.9f, 1.3f])
            sky.Child("halo").PinAt(new(0.5f), new(pictureSize * halo)).Add<BoxGraphic>(static shape => shape.Style = Theme.Halo);
    }

    /// <summary>Creates a picture on a round, light background.</summary>
    public static Image RoundPicture(this SceneObject parent, Picture? picture, float size)
    {
        var container = parent.Child("roundel").SetSize(height: size);
        container.Child("disc").PinAt(new(0.5f), new(size)).Add<BoxGraphic>(static shape => shape.Style = Theme.Disc);
        var image = container.Picture(picture, size);
        image.Object.PinAt(new(0.5f), new(size * 0.62f));
        return image;
    }

    /// <summary>Creates a white card with a coloured lower edge.</summary>
    public static SceneObject Card(this SceneObject parent, Colour edgeColour, Vector2 size, Action<SceneObject>? buildContent = null, string name = "card")
    {
        var card = parent.Child(name).SetSize(size.X, size.Y);
        card.Rect!.SizeDelta = size;
        card.Add<BoxGraphic>(shape => shape.Style = Theme.Card with { EdgeColour = edgeColour });
        buildContent?.Invoke(card);
        return card;
    }

    /// <summary>Creates a sunken area for slots and lists.</summary>
    public static SceneObject SunkenPanel(this SceneObject parent, Action<SceneObject>? buildContent = null, float height = -1, string name = "well")
    {
        var panel = parent.Column(null, Theme.SpacingS, new Insets(Theme.SpacingS), name).SetSize(height: height);
        panel.Add<BoxGraphic>(shape => shape.Style = Theme.Well);
        buildContent?.Invoke(panel);
        return panel;
    }

    /// <summary>Creates a dark, rounded label with an icon and an amount, as at the top of the screen.</summary>
    public static Text Pill(this SceneObject parent, string icon, string amount, float width = 168, Action? onPlusClick = null, string name = "pill")
    {
        var pill = parent.Child(name).SetSize(width, 38);
        pill.Rect!.SizeDelta = new(width, 38);
        pill.Add<TextureLayer>();
        pill.Add<BoxGraphic>(shape => shape.Style = Theme.Pill);
        pill.Icon(icon).Object.PinAt(new(0, 0.5f), new(44), new(-8, 0));
        if (onPlusClick is not null)
            pill.IconButton(ButtonStyle.Buy, "plus", onPlusClick, 28).Object.PinAt(new(1, 0.5f), new(28), new(-5, 0));
        var text = pill.Text(amount, Theme.TextOnGlass);
        text.Object.FillParent();
        text.Rect.OffsetMin = new(38, 0);
        text.Rect.OffsetMax = new(onPlusClick is null ? -14 : -38, 0);
        return text;
    }

    /// <summary>Creates a red circle with a number at the upper right corner.</summary>
    public static Text Badge(this SceneObject owner, string number)
    {
        var badge = owner.Child("badge").PinAt(Vector2.One, new(26), new(9, 9));
        badge.AddBackground(Theme.Badge);
        var text = badge.Text(number, Theme.TextOnGlass with { Size = 14 });
        text.Object.FillParent();
        return text;
    }

    /// <summary>Creates a label with the word "New" at a corner of the object.</summary>
    public static SceneObject NewLabel(this SceneObject owner, Vector2 corner, Vector2 offset)
    {
        var label = owner.Child("new").PinAt(corner, new(46, 22), offset);
        label.AddBackground(Theme.Badge);
        label.Text(new LocalizedText(Texts.Base, "new"), Theme.TextOnGlass with { Size = 12 }).Object.FillParent();
        return label;
    }

    /// <summary>Creates a progress bar. The returned rectangle is its filled part. Set its <c>AnchorMax.X</c> to change the value.</summary>
    public static Rect Bar(this SceneObject parent, float fraction, Colour topColour, Colour bottomColour,
        float height = 20, bool isOnDarkBackground = false, float width = -1)
    {
        var track = parent.Child("bar").SetSize(width, height);
        track.Rect!.SizeDelta = new(MathF.Max(100, width), height);
        track.Add<BoxGraphic>(shape => shape.Style = isOnDarkBackground ? Theme.DarkTrack : Theme.BarTrack);
        track.Add<Mask>();
        var fill = track.Child("fill");
        fill.Rect!.Stretch();
        fill.Rect.AnchorMax = new(fraction, 1);
        fill.Add<BoxGraphic>(shape => shape.Style = Theme.CreateBarFill(topColour, bottomColour));
        return fill.Rect;
    }
}
