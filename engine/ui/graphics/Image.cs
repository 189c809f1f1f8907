namespace Engine;

/// <summary>A graphic that shows a picture in its rectangle.</summary>
public sealed class Image : Graphic, ILayoutItem
{
    Picture? picture;
    PictureStyle style = PictureStyle.Fit;
    float fillFraction = 1;

    public Picture? Picture
    {
        get => picture;
        set => SetAndUpdateLayouts(ref picture, value);
    }

    public PictureStyle Style
    {
        get => style;
        set => SetAndRedraw(ref style, value);
    }

    /// <summary>The visible fraction of the picture, from 0 to 1, if its style has a <see cref="PictureStyle.PartialFillDirection"/>.</summary>
    public float FillFraction
    {
        get => fillFraction;
        set => SetAndRedraw(ref fillFraction, Math.Clamp(value, 0, 1));
    }

    public override void Paint(IPainter painter, Box2 area)
    {
        if (picture is not null)
            painter.PaintPicture(picture, area, style, Tint, fillFraction);
    }

    /// <summary>Asks for one unit of space for each pixel of the picture, but accepts any smaller size.</summary>
    LayoutSize ILayoutItem.Measure(int axis)
    {
        if (picture is null)
            return new LayoutSize(0, 0);

        var pictureSize = axis == LayoutAxis.Horizontal ? picture.Width : picture.Height;
        return new LayoutSize(0, pictureSize);
    }
}
