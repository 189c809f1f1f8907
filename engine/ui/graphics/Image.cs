namespace Engine;

/// <summary>A graphic that shows a picture in its rectangle.</summary>
public sealed class Image : Graphic, ILayoutItem
{
    Picture? picture;
    PictureStyle style = PictureStyle.Fit;
    float fill = 1;

    public Picture? Picture
    {
        get => picture;
        set => SetAndMeasure(ref picture, value);
    }

    public PictureStyle Style
    {
        get => style;
        set => Set(ref style, value);
    }

    /// <summary>The visible fraction of the picture, from 0 to 1, if its style has a <see cref="PictureStyle.FillDirection"/>.</summary>
    public float Fill
    {
        get => fill;
        set => Set(ref fill, Math.Clamp(value, 0, 1));
    }

    public override void Paint(IPainter painter, Box2 area)
    {
        if (picture is not null)
            painter.Picture(picture, area, style, Tint, fill);
    }

    LayoutSize ILayoutItem.Measure(int axis) =>
        new(0, picture is null ? 0 : axis == 0 ? picture.Width : picture.Height);
}
