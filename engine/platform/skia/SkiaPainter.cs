using SkiaSharp;

namespace Engine;

/// <summary>Paints interface graphics on a bitmap in memory.</summary>
sealed class SkiaPainter(SKCanvas canvas, PictureCache pictures) : IPainter
{
    static readonly SKSamplingOptions mipmapSampling = new(SKFilterMode.Linear, SKMipmapMode.Linear), linearSampling = new(SKFilterMode.Linear);

    /// <summary>The colour of the paint for images and gradients, which have their own colours.</summary>
    static readonly SKColor noTint = SKColors.White;

    readonly SKPaint paint = new() { IsAntialias = true };

    public SKCanvas Canvas { get; set; } = canvas;

    public void PaintBox(in Box2 area, BoxStyle style, Colour tint, float pressedFraction = 0)
    {
        // while a button is pressed, its surface moves down over the darker lower edge, and the top of the area stays empty
        var pressedDistance = style.EdgeHeight * Math.Clamp(pressedFraction, 0, 1);
        var visibleEdgeHeight = style.EdgeHeight - pressedDistance;
        var box = area with { Max = area.Max - new Vector2(0, pressedDistance) };
        var surface = box with { Min = area.Min + new Vector2(0, visibleEdgeHeight) };

        if (style.ShadowWidth > 0)
            PaintShadow(area, style, tint, pressedDistance);
        if (style.EdgeHeight > 0)
            FillShape(CreateRoundRect(box, style), tint * style.EdgeColour);
        PaintBoxSurface(surface, style, tint);
    }

    /// <summary>Paints a box without its shadow and its darker lower edge.</summary>
    void PaintBoxSurface(in Box2 area, BoxStyle style, Colour tint)
    {
        var shape = CreateRoundRect(area, style);
        if (style.GradientBottomColour is { } bottomColour)
            FillWithGradient(shape, tint * style.FillColour, tint * bottomColour, area);
        else
            FillShape(shape, tint * style.FillColour);

        if (style.GlossStrength > 0)
            PaintGloss(area, style, tint);
        if (style.BorderWidth > 0)
            PaintBorder(shape, tint * style.BorderColour, style.BorderWidth);
    }

    void PaintShadow(in Box2 area, BoxStyle style, Colour tint, float pressedDistance)
    {
        using var blur = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, style.ShadowWidth / 2);
        paint.MaskFilter = blur;

        // the shadow of a completely pressed button is only half as far below it
        var pressedFraction = pressedDistance / MathF.Max(1, style.EdgeHeight);
        var distanceBelow = new Vector2(0, style.ShadowOffset * (1 - pressedFraction * 0.5f));
        var shadowArea = new Box2(area.Min - distanceBelow, area.Max - distanceBelow);
        FillShape(CreateRoundRect(shadowArea, style), tint * style.ShadowColour);
        paint.MaskFilter = null;
    }

    /// <summary>Paints a lighter area on the upper half of a surface, with a small margin, so that the surface looks glossy.</summary>
    void PaintGloss(in Box2 surface, BoxStyle style, Colour tint)
    {
        var margin = MathF.Min(4, surface.Height * 0.08f);
        var surfaceWithoutMargin = surface.Grow(-margin);
        var styleWithoutMargin = style with { CornerRadius = MathF.Max(0, style.CornerRadius - margin) };
        var glossBottom = surface.Min.Y + surface.Height * 0.52f;
        var gloss = surfaceWithoutMargin with { Min = new(surfaceWithoutMargin.Min.X, glossBottom) };

        // on a round button, the corners of the lighter area would stick out, so it is cut to the shape of the button
        var isCut = styleWithoutMargin.CornerRadius > gloss.Height / 2;
        if (isCut)
        {
            Canvas.Save();
            Canvas.ClipRoundRect(CreateRoundRect(surfaceWithoutMargin, styleWithoutMargin), antialias: true);
        }

        var topColour = Colour.White.WithAlpha(style.GlossStrength * tint.A);
        var bottomColour = topColour.WithAlpha(topColour.A * 0.35f);
        FillWithGradient(CreateRoundRect(gloss, styleWithoutMargin), topColour, bottomColour, gloss);
        if (isCut)
            Canvas.Restore();
    }

    static SKRoundRect CreateRoundRect(in Box2 area, BoxStyle style)
    {
        var radius = MathF.Min(style.CornerRadius, MathF.Min(area.Width, area.Height) / 2);
        var upperRadius = style.RoundsBottomOnly ? SKPoint.Empty : new SKPoint(radius, radius);
        var lowerRadius = style.RoundsTopOnly ? SKPoint.Empty : new SKPoint(radius, radius);

        // the lower corners come first, because y points up on this canvas
        var shape = new SKRoundRect();
        shape.SetRectRadii(area.ToSkia(), [lowerRadius, lowerRadius, upperRadius, upperRadius]);
        return shape;
    }

    void FillShape(SKRoundRect shape, Colour colour)
    {
        if (colour.A <= 0)
            return;

        paint.Style = SKPaintStyle.Fill;
        paint.Color = colour.ToSkia();
        Canvas.DrawRoundRect(shape, paint);
    }

    /// <summary>Fills a shape with a gradient from the top of an area to its bottom.</summary>
    void FillWithGradient(SKRoundRect shape, Colour topColour, Colour bottomColour, in Box2 area)
    {
        using var shader = SKShader.CreateLinearGradient(
            new SKPoint(0, area.Max.Y), new SKPoint(0, area.Min.Y), [topColour.ToSkia(), bottomColour.ToSkia()], SKShaderTileMode.Clamp);
        paint.Style = SKPaintStyle.Fill;
        paint.Color = noTint;
        paint.Shader = shader;
        // without dithering, a gradient over the whole screen would show stripes
        paint.IsDither = true;
        Canvas.DrawRoundRect(shape, paint);

        paint.IsDither = false;
        paint.Shader = null;
    }

    /// <summary>Paints a border along the inner side of a shape's edge. This makes the shape smaller.</summary>
    void PaintBorder(SKRoundRect shape, Colour colour, float width)
    {
        paint.Style = SKPaintStyle.Stroke;
        paint.StrokeWidth = width;
        paint.Color = colour.ToSkia();
        // a line is painted to both sides of an edge, so this edge must be in the middle of the border
        shape.Inflate(-width / 2, -width / 2);
        Canvas.DrawRoundRect(shape, paint);
    }

    public void PaintPicture(Picture picture, in Box2 area, PictureStyle style, Colour tint, float visibleFraction = 1)
    {
        var image = pictures.GetImage(picture);
        var pictureArea = FitPicture(picture, area, style.FitMode);
        Canvas.Save();
        ClipToRectangle(area, style);
        if (style.PartialFillDirection != FillDirection.All)
            ClipToVisibleFraction(pictureArea, style.PartialFillDirection, visibleFraction);

        using var filter = CreateColourFilter(tint, style.Greyness);
        paint.Style = SKPaintStyle.Fill;
        paint.Color = noTint;
        paint.ColorFilter = filter;

        // turns the picture the right way up, because y points up on this canvas
        Canvas.Translate(pictureArea.Min.X, pictureArea.Max.Y);
        Canvas.Scale(1, -1);
        var target = new SKRect(0, 0, pictureArea.Width, pictureArea.Height);
        if (style.VisiblePart is { } visiblePart)
            PaintPart(image, target, visiblePart);
        else
            Canvas.DrawImage(image, target, ChooseSampling(pictureScale: pictureArea.Width / picture.Width), paint);

        paint.ColorFilter = null;
        Canvas.Restore();
    }

    /// <summary>Cuts off what the style doesn't show of a picture: the corners, or everything that is larger than the rectangle.</summary>
    void ClipToRectangle(in Box2 rectangle, PictureStyle style)
    {
        if (style.CornerRadius > 0)
            Canvas.ClipRoundRect(new SKRoundRect(rectangle.ToSkia(), style.CornerRadius), antialias: true);
        else if (style.FitMode == PictureFit.Cover)
            Canvas.ClipRect(rectangle.ToSkia(), antialias: true);
    }

    /// <summary>Returns the filter for drawing a picture at this scale. Below half of its size, a picture needs a better filter, which is several times
    /// slower.</summary>
    SKSamplingOptions ChooseSampling(float pictureScale)
    {
        var toPixels = Canvas.TotalMatrix;
        var canvasScale = new Vector2(toPixels.ScaleX, toPixels.SkewY).Length();
        return pictureScale * canvasScale >= 0.5f ? linearSampling : mipmapSampling;
    }

    /// <summary>Returns the area that the whole picture would cover, with its middle in the middle of the given area.</summary>
    static Box2 FitPicture(Picture picture, in Box2 area, PictureFit fit)
    {
        if (fit == PictureFit.Stretch || picture.Width == 0 || picture.Height == 0)
            return area;

        var scaleToWidth = area.Width / picture.Width;
        var scaleToHeight = area.Height / picture.Height;
        var scale = fit == PictureFit.Inside ? MathF.Min(scaleToWidth, scaleToHeight) : MathF.Max(scaleToWidth, scaleToHeight);
        var halfSize = new Vector2(picture.Width, picture.Height) * scale / 2;
        return new Box2(area.Centre - halfSize, area.Centre + halfSize);
    }

    /// <summary>Limits painting to a fraction of an area, which begins at one of its sides.</summary>
    void ClipToVisibleFraction(in Box2 area, FillDirection direction, float fraction)
    {
        if (direction == FillDirection.Circle)
        {
            ClipToSector(area, fraction);
            return;
        }

        var visibleArea = direction switch
        {
            FillDirection.Left => area with { Max = new(area.Min.X + area.Width * fraction, area.Max.Y) },
            FillDirection.Right => area with { Min = new(area.Max.X - area.Width * fraction, area.Min.Y) },
            FillDirection.Bottom => area with { Max = new(area.Max.X, area.Min.Y + area.Height * fraction) },
            _ => area with { Min = new(area.Min.X, area.Max.Y - area.Height * fraction) },
        };
        Canvas.ClipRect(visibleArea.ToSkia(), antialias: true);
    }

    /// <summary>Limits painting to a fraction of a circle around the area's centre, clockwise from the top.</summary>
    void ClipToSector(in Box2 area, float fraction)
    {
        if (fraction >= 1)
            return;

        // this circle is so large that the whole area is inside it
        var radius = area.Width + area.Height;
        var circle = SKRect.Create(area.Centre.X - radius, area.Centre.Y - radius, radius * 2, radius * 2);

        using var sector = new SKPathBuilder();
        sector.MoveTo(area.Centre.X, area.Centre.Y);
        // the top is at 90 degrees, and a negative angle turns clockwise, because y points up on this canvas
        sector.ArcTo(circle, startAngle: 90, sweepAngle: -360 * fraction, forceMoveTo: false);
        sector.Close();
        using var path = sector.Detach();
        Canvas.ClipPath(path, antialias: true);
    }

    /// <summary>Fills an area with a part of an image. A part that is larger than the image shows repetitions of it.</summary>
    /// <param name="part">The part in fractions of the image. (0, 0) is the lower left corner of the image, (1, 1) the upper right one.</param>
    void PaintPart(SKImage image, SKRect area, in Box2 part)
    {
        var scaleX = area.Width / (part.Width * image.Width);
        var scaleY = area.Height / (part.Height * image.Height);

        // where the upper left corner of the whole image would be, as seen from that of the area
        var imageLeft = -part.Min.X * image.Width * scaleX;
        var imageTop = -(1 - part.Max.Y) * image.Height * scaleY;

        var imageToArea = SKMatrix.CreateScaleTranslation(scaleX, scaleY, imageLeft, imageTop);
        using var shader = image.ToShader(SKShaderTileMode.Repeat, SKShaderTileMode.Repeat, mipmapSampling, imageToArea);
        paint.Shader = shader;
        Canvas.DrawRect(area, paint);
        paint.Shader = null;
    }

    /// <summary>Returns the filter for a tint and a greyness, or null if they change nothing.</summary>
    static SKColorFilter? CreateColourFilter(Colour tint, float greyness)
    {
        if (tint == Colour.White && greyness == 0)
            return null;

        // the weights say how bright red, green and blue appear to the eye
        return SkiaConversions.CreateColourFilter(tint, greyness, redWeight: 0.299f, greenWeight: 0.587f, blueWeight: 0.114f);
    }

    public void PaintText(TextLayout text, Vector2 topLeft, Colour tint, int visibleLetterCount = int.MaxValue)
    {
        Canvas.Save();
        Canvas.Translate(topLeft.X, topLeft.Y);
        // y points down in a text layout, and up on this canvas
        Canvas.Scale(1, -1);

        if (text.Style.OutlineColour is { } outlineColour)
        {
            // the lower outline comes first, because the other one covers a part of it
            if (text.Style.OutlineDrop > 0)
                PaintLowerOutline(text, tint, visibleLetterCount, outlineColour);
            PaintOutline(text, tint, visibleLetterCount, outlineColour);
        }

        PaintLettersAndIcons(text, tint, visibleLetterCount);
        Canvas.Restore();
    }

    /// <summary>Repeats the outline of a text below the letters, which makes them look raised.</summary>
    void PaintLowerOutline(TextLayout text, Colour tint, int visibleLetterCount, Colour outlineColour)
    {
        var drop = text.Style.OutlineDrop * text.FontSizeMultiplier;
        foreach (var run in text.Runs)
            PaintThickLetters(text, run, visibleLetterCount, run.Baseline + drop, tint * outlineColour);
    }

    void PaintOutline(TextLayout text, Colour tint, int visibleLetterCount, Colour outlineColour)
    {
        foreach (var run in text.Runs)
        {
            // a text tag can give letters a dark colour, which couldn't be read with a dark outline
            var hasDarkTagColour = run.Colour != text.Style.Colour && IsDark(run.Colour);
            var colour = hasDarkTagColour ? Colour.White : outlineColour;
            PaintThickLetters(text, run, visibleLetterCount, run.Baseline, tint * colour);
        }
    }

    /// <summary>Paints the letters of a run thicker than they are. When the actual letters are painted over them, the rest looks like an outline.</summary>
    void PaintThickLetters(TextLayout text, in TextRun run, int visibleLetterCount, float baseline, Colour colour)
    {
        var letters = GetVisibleLetters(run, visibleLetterCount);
        if (letters.Length == 0)
            return;

        using var font = CreateFont(run);
        paint.Style = SKPaintStyle.StrokeAndFill;
        // half of the stroke is inside the letters
        paint.StrokeWidth = text.Style.OutlineWidth * text.FontSizeMultiplier * 2;
        paint.StrokeJoin = SKStrokeJoin.Round;
        paint.Color = colour.ToSkia();
        Canvas.DrawText(letters, run.X, baseline, SKTextAlign.Left, font, paint);
    }

    void PaintLettersAndIcons(TextLayout text, Colour tint, int visibleLetterCount)
    {
        foreach (var run in text.Runs)
        {
            if (run.FirstLetterIndex >= visibleLetterCount)
                break;

            // a run has either an icon or letters
            if (run.Icon is not null)
                PaintIcon(run.Icon, run, tint);
            PaintLetters(run, tint, visibleLetterCount);
        }
    }

    void PaintLetters(in TextRun run, Colour tint, int visibleLetterCount)
    {
        var letters = GetVisibleLetters(run, visibleLetterCount);
        if (letters.Length == 0)
            return;

        using var font = CreateFont(run);
        using var gradient = CreateGradient(run, tint);
        paint.Style = SKPaintStyle.Fill;
        paint.Color = gradient is null ? (tint * run.Colour).ToSkia() : noTint;
        paint.Shader = gradient;
        Canvas.DrawText(letters, run.X, run.Baseline, SKTextAlign.Left, font, paint);
        paint.Shader = null;
    }

    /// <summary>Returns the letters of a run that are already visible, while a text appears letter by letter.</summary>
    static string GetVisibleLetters(in TextRun run, int visibleLetterCount)
    {
        var visibleInRun = visibleLetterCount - run.FirstLetterIndex;
        if (visibleInRun <= 0)
            return "";
        return visibleInRun < run.Letters.Length ? run.Letters[..visibleInRun] : run.Letters;
    }

    static SKFont CreateFont(in TextRun run) => new(Fonts.GetTypeface(run.Weight), run.Size)
    {
        Subpixel = true,
        Hinting = SKFontHinting.None,
        Edging = SKFontEdging.Antialias,
        LinearMetrics = true,
    };

    /// <summary>Returns the gradient from the top of the letters to their baseline, or null if they have a single colour.</summary>
    static SKShader? CreateGradient(in TextRun run, Colour tint)
    {
        if (run.Colour == run.BottomColour)
            return null;

        var letterHeight = run.Size * 0.75f;
        return SKShader.CreateLinearGradient(new SKPoint(0, run.Baseline - letterHeight), new SKPoint(0, run.Baseline),
            [(tint * run.Colour).ToSkia(), (tint * run.BottomColour).ToSkia()], SKShaderTileMode.Clamp);
    }

    /// <summary>Returns true if a colour appears dark to the eye. The weights say how much red, green and blue contribute to its brightness.</summary>
    static bool IsDark(Colour colour) => Vector3.Dot(colour.ToLinear(), new(0.21f, 0.72f, 0.07f)) < 0.25f;

    void PaintIcon(Picture icon, in TextRun run, Colour tint)
    {
        const float HalfCapitalHeight = 0.36f;
        var size = TextLayout.GetIconSize(run.Size);
        var left = run.X + (run.Width - size) / 2;
        var middleOfCapitals = run.Baseline - run.Size * HalfCapitalHeight;
        var area = new SKRect(left, middleOfCapitals - size / 2, left + size, middleOfCapitals + size / 2);

        // only the transparency of the text applies to icons, not its colour
        using var filter = CreateColourFilter(Colour.White.WithAlpha(tint.A), greyness: 0);
        paint.Style = SKPaintStyle.Fill;
        paint.Color = noTint;
        paint.ColorFilter = filter;
        Canvas.DrawImage(pictures.GetImage(icon), area, ChooseSampling(pictureScale: size / icon.Width), paint);
        paint.ColorFilter = null;
    }

    /// <summary>Paints a slanting band of light over everything that is already painted in an area. The progress of the band goes from 0 (left) to 1
    /// (right).</summary>
    public void PaintShineEffect(in Box2 area, float progress)
    {
        var halfBandWidth = MathF.Max(8, area.Height * 0.3f);

        // how far the upper end of the band is to the right of its middle, and the lower end to the left
        var slant = area.Height * 0.3f;

        // at the start and at the end, the band is completely outside the area
        var middleX = Maths.Lerp(area.Min.X - halfBandWidth - slant, area.Max.X + halfBandWidth + slant, progress);
        var middle = new Vector2(middleX, area.Centre.Y);

        // the brightness changes at right angles to the band
        var alongBand = new Vector2(2 * slant, area.Height);
        var acrossBand = Vector2.Normalize(new(alongBand.Y, -alongBand.X));
        var leftEdge = middle - acrossBand * halfBandWidth;
        var rightEdge = middle + acrossBand * halfBandWidth;

        var transparent = SKColors.White.WithAlpha(0);
        var bright = SKColors.White.WithAlpha(200);
        using var band = SKShader.CreateLinearGradient(
            new SKPoint(leftEdge.X, leftEdge.Y), new SKPoint(rightEdge.X, rightEdge.Y), [transparent, bright, transparent], SKShaderTileMode.Clamp);
        using var light = new SKPaint { Shader = band, BlendMode = SKBlendMode.SrcATop };
        Canvas.DrawRect(area.ToSkia(), light);
    }
}
