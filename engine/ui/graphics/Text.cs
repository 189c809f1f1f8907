namespace Engine;

/// <summary>A graphic that shows a text in its rectangle.</summary>
public sealed class Text : Graphic, ILayoutItem
{
    string content = "";
    TextStyle style = TextStyle.Default;
    int visibleLetterCount = int.MaxValue;
    TextLayout? layout, unwrappedLayout;

    // the size of the rectangle for which the layout was created
    Vector2 layoutSize;

    // the width for which the height of the wrapped text was last measured, and that height
    float wrappedWidth, wrappedHeight;

    public Text() => CatchesTouches = false;

    public string Content
    {
        get => content;
        set
        {
            if (content == value)
                return;

            DiscardLayouts();
            SetAndUpdateLayouts(ref content, value ?? "");
        }
    }

    public TextStyle Style
    {
        get => style;
        set
        {
            if (style == value)
                return;

            DiscardLayouts();
            SetAndUpdateLayouts(ref style, value);
        }
    }

    /// <summary>How many letters are shown, for texts that appear letter by letter.</summary>
    public int VisibleLetterCount
    {
        get => visibleLetterCount;
        set => SetAndRedraw(ref visibleLetterCount, value);
    }

    /// <summary>The number of letters and icons in the text.</summary>
    public int LetterCount => Layout.LetterCount;

    public override float PaintMarginOutsideRect
    {
        get
        {
            var outlineMargin = style.OutlineColour is null ? 0 : style.OutlineWidth + style.OutlineDrop;
            var letterMargin = style.FontSize * 0.2f; // some letters reach a little beyond the space that they are given
            return outlineMargin + letterMargin;
        }
    }

    /// <summary>The lines of the text, as they fit into its rectangle.</summary>
    public TextLayout Layout
    {
        get
        {
            var size = Rect.Size;
            if (layout is null || layoutSize != size)
            {
                layout = TextLayout.Create(content, style, size);
                layoutSize = size;
            }

            return layout;
        }
    }

    /// <summary>The text as it looks if there is enough space for it: each line ends only where the text itself has a line break.</summary>
    TextLayout UnwrappedLayout => unwrappedLayout ??= TextLayout.Create(content, FullSizeStyle);

    /// <summary>The style without shrinking and shortening, for measuring how much space the whole text needs.</summary>
    TextStyle FullSizeStyle => style with { MinFontSize = 0, Shortens = false };

    public override void Paint(IPainter painter, Box2 area)
    {
        if (content.Length == 0)
            return;

        var unusedHeight = area.Height - Layout.Size.Y;
        var distanceFromTop = style.VerticalAlign switch
        {
            TextVerticalAlign.Top => 0,
            TextVerticalAlign.Bottom => unusedHeight,
            _ => unusedHeight / 2,
        };
        var topLeft = new Vector2(area.Min.X, area.Max.Y - distanceFromTop);
        painter.PaintText(Layout, topLeft, Tint, visibleLetterCount);
    }

    LayoutSize ILayoutItem.Measure(int axis) => axis == LayoutAxis.Horizontal ? MeasureWidth() : MeasureHeight();

    LayoutSize MeasureWidth()
    {
        var width = UnwrappedLayout.Size.X;

        // a text that wraps can be narrow, but a few letters must fit into each line
        var minWidth = style.Wraps ? MathF.Min(width, style.FontSize * 3) : 0;
        return new LayoutSize(minWidth, MathF.Ceiling(width + 0.5f));
    }

    /// <summary>Returns the height that the text needs at the current width of its rectangle.</summary>
    LayoutSize MeasureHeight()
    {
        var fitsWithoutWrapping = UnwrappedLayout.Size.X <= Rect.Width + 0.5f;
        if (!style.Wraps || fitsWithoutWrapping)
            return new LayoutSize(Minimum: 0, Preferred: UnwrappedLayout.Size.Y);

        if (wrappedWidth != Rect.Width)
        {
            var area = new Vector2(Rect.Width, float.PositiveInfinity);
            wrappedHeight = TextLayout.Create(content, FullSizeStyle, area).Size.Y;
            wrappedWidth = Rect.Width;
        }

        return new LayoutSize(Minimum: 0, Preferred: wrappedHeight);
    }

    void DiscardLayouts()
    {
        layout = unwrappedLayout = null;
        wrappedWidth = -1;
    }
}
