namespace Engine;

/// <summary>A graphic that shows a text in its rectangle.</summary>
public sealed class Text : Graphic, ILayoutItem
{
    string content = "";
    TextStyle style = TextStyle.Default;
    int visibleLetters = int.MaxValue;
    TextLayout? layout, freeLayout;
    Vector2 laidOutFor;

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
            Forget();
            SetAndMeasure(ref content, value ?? "");
        }
    }

    public TextStyle Style
    {
        get => style;
        set
        {
            if (style == value)
                return;
            Forget();
            SetAndMeasure(ref style, value);
        }
    }

    /// <summary>How many letters are shown, for texts that appear letter by letter.</summary>
    public int VisibleLetters
    {
        get => visibleLetters;
        set => Set(ref visibleLetters, value);
    }

    /// <summary>The number of letters and icons in the text.</summary>
    public int Letters => Layout.Letters;

    public override float Overhang => (style.Outline is null ? 0 : style.OutlineWidth + style.OutlineDrop) + style.Size * 0.2f;

    /// <summary>The lines of the text, as they fit into its rectangle.</summary>
    public TextLayout Layout
    {
        get
        {
            var size = Rect.Size;
            if (layout is null || laidOutFor != size)
                (layout, laidOutFor) = (TextLayout.Make(content, style, size), size);
            return layout;
        }
    }

    public override void Paint(IPainter painter, Box2 area)
    {
        if (content.Length == 0)
            return;
        var free = area.Height - Layout.Size.Y;
        var down = style.VerticalAlign switch { TextVerticalAlign.Top => 0, TextVerticalAlign.Bottom => free, _ => free / 2 };
        painter.Text(Layout, new Vector2(area.Min.X, area.Max.Y - down), Tint, visibleLetters);
    }

    LayoutSize ILayoutItem.Measure(int axis)
    {
        freeLayout ??= TextLayout.Make(content, style with { MinSize = 0, Shortens = false });
        if (axis == 0)
            return new LayoutSize(style.Wraps ? MathF.Min(freeLayout.Size.X, style.Size * 3) : 0, MathF.Ceiling(freeLayout.Size.X + 0.5f));
        if (!style.Wraps || freeLayout.Size.X <= Rect.Width + 0.5f)
            return new LayoutSize(0, freeLayout.Size.Y);
        if (wrappedWidth != Rect.Width)
            (wrappedWidth, wrappedHeight) =
                (Rect.Width, TextLayout.Make(content, style with { MinSize = 0, Shortens = false }, new Vector2(Rect.Width, float.PositiveInfinity)).Size.Y);
        return new LayoutSize(0, wrappedHeight);
    }

    void Forget()
    {
        layout = freeLayout = null;
        wrappedWidth = -1;
    }
}
