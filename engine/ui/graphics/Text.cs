namespace Engine;

/// <summary>A graphic that shows a text in its rectangle.</summary>
public sealed class Text : Graphic, ILayoutItem
{
    string content = "";
    TextStyle style = TextStyle.Default;
    int visibleLetterCount = int.MaxValue;
    TextLayout? layout, unlimitedLayout;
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
            ForgetLayout();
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
            ForgetLayout();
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

    public override float PaintMarginOutsideRect => (style.OutlineColour is null ? 0 : style.OutlineWidth + style.OutlineDrop) + style.FontSize * 0.2f;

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

    public override void Paint(IPainter painter, Box2 area)
    {
        if (content.Length == 0)
            return;

        var free = area.Height - Layout.Size.Y;
        var down = style.VerticalAlign switch { TextVerticalAlign.Top => 0, TextVerticalAlign.Bottom => free, _ => free / 2 };
        painter.PaintText(Layout, new Vector2(area.Min.X, area.Max.Y - down), Tint, visibleLetterCount);
    }

    LayoutSize ILayoutItem.Measure(int axis)
    {
        unlimitedLayout ??= TextLayout.Create(content, style with { MinFontSize = 0, Shortens = false });
        if (axis == 0)
            return new LayoutSize(style.Wraps ? MathF.Min(unlimitedLayout.Size.X, style.FontSize * 3) : 0, MathF.Ceiling(unlimitedLayout.Size.X + 0.5f));
        if (!style.Wraps || unlimitedLayout.Size.X <= Rect.Width + 0.5f)
            return new LayoutSize(0, unlimitedLayout.Size.Y);

        if (wrappedWidth != Rect.Width)
            (wrappedWidth, wrappedHeight) =
                (Rect.Width, TextLayout.Create(content, style with { MinFontSize = 0, Shortens = false },
                    new Vector2(Rect.Width, float.PositiveInfinity)).Size.Y);
        return new LayoutSize(0, wrappedHeight);
    }

    void ForgetLayout()
    {
        layout = unlimitedLayout = null;
        wrappedWidth = -1;
    }
}
