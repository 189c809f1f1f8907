using SkiaSharp;

namespace Engine;

/// <summary>Paints interface graphics on a bitmap in memory.</summary>
sealed class SkiaPainter(SKCanvas canvas, PictureCache pictures) : IPainter
{
    static readonly SKSamplingOptions mipmapSampling = new(SKFilterMode.Linear, SKMipmapMode.Linear), linearSampling = new(SKFilterMode.Linear);

    readonly SKPaint paint = new() { IsAntialias = true };

    public SKCanvas Canvas { get; set; } = canvas;

    public void PaintBox(in Box2 area, BoxStyle style, Colour tint, float pressedFraction = 0)
    {
        var edge = style.EdgeHeight;
        var drop = edge * Math.Clamp(pressedFraction, 0, 1);
        if (style.ShadowWidth > 0)
            PaintShadow(area, style, tint, drop);
        if (edge > 0)
            FillShape(CreateRoundRect(new Box2(area.Min, area.Max - new Vector2(0, drop)), style), tint * style.EdgeColour);
        var face = new Box2(area.Min + new Vector2(0, edge - drop), area.Max - new Vector2(0, drop));
        var shape = CreateRoundRect(face, style);
        if (style.GradientBottomColour is { } below)
            FillShape(shape, tint * style.FillColour, tint * below, face);
        else
            FillShape(shape, tint * style.FillColour);
        if (style.GlossStrength > 0)
            PaintGloss(face, style, tint);
        if (style.BorderWidth > 0)
            PaintBorder(shape, tint * style.BorderColour, style.BorderWidth);
    }

    void PaintShadow(in Box2 area, BoxStyle style, Colour tint, float drop)
    {
        using var blur = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, style.ShadowWidth / 2);
        paint.MaskFilter = blur;
        var fall = new Vector2(0, style.ShadowOffset * (1 - drop / MathF.Max(1, style.EdgeHeight) * 0.5f));
        FillShape(CreateRoundRect(new Box2(area.Min - fall, area.Max - fall), style), tint * style.ShadowColour);
        paint.MaskFilter = null;
    }

    /// <summary>Paints a lighter area on the upper half of a surface, with a small margin, so that the surface looks glossy.</summary>
    void PaintGloss(in Box2 face, BoxStyle style, Colour tint)
    {
        var inset = MathF.Min(4, face.Height * 0.08f);
        var shine = new Box2(new(face.Min.X + inset, face.Min.Y + face.Height * 0.52f), face.Max - new Vector2(inset));
        var light = new Colour(1, 1, 1, style.GlossStrength * tint.A);
        var radius = MathF.Max(0, style.CornerRadius - inset);

        // on a round button, the corners of the lighter area would stick out, so it is cut to the shape of the button
        var isCut = radius > shine.Height / 2;
        if (isCut)
        {
            Canvas.Save();
            Canvas.ClipRoundRect(CreateRoundRect(new Box2(face.Min + new Vector2(inset), face.Max - new Vector2(inset)), style with { CornerRadius = radius }),
                antialias: true);
        }

        FillShape(CreateRoundRect(shine, style with { CornerRadius = radius }), light, light.WithAlpha(light.A * 0.35f), shine);
        if (isCut)
            Canvas.Restore();
    }

    static SKRoundRect CreateRoundRect(in Box2 area, BoxStyle style)
    {
        var round = new SKRoundRect();
        var radius = MathF.Min(style.CornerRadius, MathF.Min(area.Width, area.Height) / 2);
        var upper = style.RoundsBottomOnly ? SKPoint.Empty : new SKPoint(radius, radius);
        var lower = style.RoundsTopOnly ? SKPoint.Empty : new SKPoint(radius, radius);

        // the lower corners come first, because y points up on this canvas
        round.SetRectRadii(ToRect(area), [lower, lower, upper, upper]);
        return round;
    }

    static SKRect ToRect(in Box2 area) => new(area.Min.X, area.Min.Y, area.Max.X, area.Max.Y);

    void FillShape(SKRoundRect shape, Colour colour)
    {
        if (colour.A <= 0)
            return;

        paint.Style = SKPaintStyle.Fill;
        paint.Color = colour.ToSkia();
        Canvas.DrawRoundRect(shape, paint);
    }

    void FillShape(SKRoundRect shape, Colour above, Colour below, in Box2 area)
    {
        using var shader = SKShader.CreateLinearGradient(
            new SKPoint(0, area.Max.Y), new SKPoint(0, area.Min.Y), [above.ToSkia(), below.ToSkia()], SKShaderTileMode.Clamp);
        paint.Style = SKPaintStyle.Fill;
        paint.Color = SKColors.White;
        paint.Shader = shader;

        // without dithering, a gradient over the whole screen would show stripes
        paint.IsDither = true;
        Canvas.DrawRoundRect(shape, paint);
        paint.IsDither = false;
        paint.Shader = null;
    }

    void PaintBorder(SKRoundRect shape, Colour colour, float width)
    {
        paint.Style = SKPaintStyle.Stroke;
        paint.StrokeWidth = width;
        paint.Color = colour.ToSkia();
        shape.Inflate(-width / 2, -width / 2);
        Canvas.DrawRoundRect(shape, paint);
    }

    public void PaintPicture(Picture picture, in Box2 area, PictureStyle style, Colour tint, float visibleFraction = 1)
    {
        var image = pictures.GetImage(picture);
        var target = FitPicture(picture, area, style.FitMode);
        Canvas.Save();
        if (style.CornerRadius > 0)
            Canvas.ClipRoundRect(new SKRoundRect(ToRect(area), style.CornerRadius), antialias: true);
        else if (style.FitMode == PictureFit.Cover)
            Canvas.ClipRect(ToRect(area), antialias: true);
        if (style.PartialFillDirection != FillDirection.All)
            ClipFill(target, style.PartialFillDirection, visibleFraction);
        using var filter = CreateColourFilter(tint, style.Greyness);
        paint.Style = SKPaintStyle.Fill;
        paint.Color = SKColors.White;
        paint.ColorFilter = filter;

        // turns the picture the right way up, because y points up on this canvas
        Canvas.Translate(target.Min.X, target.Max.Y);
        Canvas.Scale(1, -1);
        var size = new SKRect(0, 0, target.Width, target.Height);
        if (style.VisiblePart is { } part)
            PaintPart(image, size, part);
        else
            Canvas.DrawImage(image, size, ChooseSampling(target.Width / picture.Width), paint);
        paint.ColorFilter = null;
        Canvas.Restore();
    }

    /// <summary>Returns the filter for drawing a picture at this scale. Below half of its size, a picture needs a better filter, which is several times
    /// slower.</summary>
    SKSamplingOptions ChooseSampling(float pictureScale)
    {
        var toPixels = Canvas.TotalMatrix;
        return pictureScale * new Vector2(toPixels.ScaleX, toPixels.SkewY).Length() >= 0.5f ? linearSampling : mipmapSampling;
    }

    static Box2 FitPicture(Picture picture, in Box2 area, PictureFit fit)
    {
        if (fit == PictureFit.Stretch || picture.Width == 0 || picture.Height == 0)
            return area;

        var across = area.Width / picture.Width;
        var up = area.Height / picture.Height;
        var scale = fit == PictureFit.Inside ? MathF.Min(across, up) : MathF.Max(across, up);
        var half = new Vector2(picture.Width, picture.Height) * scale / 2;
        return new Box2(area.Centre - half, area.Centre + half);
    }

    void ClipFill(in Box2 area, FillDirection direction, float fill)
    {
        if (direction == FillDirection.Circle)
        {
            if (fill >= 1)
                return;

            using var slice = new SKPathBuilder();
            var reach = area.Width + area.Height;
            slice.MoveTo(area.Centre.X, area.Centre.Y);
            slice.ArcTo(SKRect.Create(area.Centre.X - reach, area.Centre.Y - reach, reach * 2, reach * 2), 90, -360 * fill, false);
            slice.Close();
            using var path = slice.Detach();
            Canvas.ClipPath(path, antialias: true);
            return;
        }

        var shown = direction switch
        {
            FillDirection.Left => area with { Max = new(area.Min.X + area.Width * fill, area.Max.Y) },
            FillDirection.Right => area with { Min = new(area.Max.X - area.Width * fill, area.Min.Y) },
            FillDirection.Bottom => area with { Max = new(area.Max.X, area.Min.Y + area.Height * fill) },
            _ => area with { Min = new(area.Min.X, area.Max.Y - area.Height * fill) },
        };
        Canvas.ClipRect(ToRect(shown), antialias: true);
    }

    void PaintPart(SKImage image, SKRect area, in Box2 part)
    {
        var scale = new Vector2(area.Width / (part.Width * image.Width), area.Height / (part.Height * image.Height));
        var patternToArea = SKMatrix.CreateScaleTranslation(scale.X, scale.Y, -part.Min.X * image.Width * scale.X, -(1 - part.Max.Y) * image.Height * scale.Y);
        using var shader = image.ToShader(SKShaderTileMode.Repeat, SKShaderTileMode.Repeat, mipmapSampling, patternToArea);
        paint.Shader = shader;
        Canvas.DrawRect(area, paint);
        paint.Shader = null;
    }

    static SKColorFilter? CreateColourFilter(Colour tint, float grey) =>
        tint == Colour.White && grey == 0 ? null : SkiaConversions.CreateColourFilter(tint, grey, 0.299f, 0.587f, 0.114f);

    public void PaintText(TextLayout text, Vector2 topLeft, Colour tint, int visibleLetterCount = int.MaxValue)
    {
        Canvas.Save();
        Canvas.Translate(topLeft.X, topLeft.Y);
        Canvas.Scale(1, -1);
        if (text.Style.OutlineColour is { } outline)
        {
            var width = text.Style.OutlineWidth * text.FontSizeMultiplier;
            if (text.Style.OutlineDrop > 0)
                PaintRuns(text, tint, visibleLetterCount, outline, width, text.Style.OutlineDrop * text.FontSizeMultiplier);
            PaintRuns(text, tint, visibleLetterCount, outline, width, 0);
        }

        PaintRuns(text, tint, visibleLetterCount, null, 0, 0);
        Canvas.Restore();
    }

    void PaintRuns(TextLayout text, Colour tint, int visibleLetters, Colour? outline, float width, float down)
    {
        foreach (var run in text.Runs)
        {
            if (run.FirstLetterIndex >= visibleLetters)
                break;
            if (run.Icon is not null)
                PaintIcon(run, tint, outline is null);
            if (run.Letters.Length == 0)
                continue;
            var shown = run.FirstLetterIndex + run.Letters.Length > visibleLetters ? run.Letters[..(visibleLetters - run.FirstLetterIndex)] : run.Letters;
            using var font = new SKFont(Fonts.GetTypeface(run.Weight), run.Size)
            {
                Subpixel = true,
                Hinting = SKFontHinting.None,
                Edging = SKFontEdging.Antialias,
                LinearMetrics = true,
            };
            if (outline is { } colour)
            {
                paint.Style = SKPaintStyle.StrokeAndFill;
                paint.StrokeWidth = width * 2;
                paint.StrokeJoin = SKStrokeJoin.Round;

                // letters with a dark colour from a text tag get a white outline, because they couldn't be read with a dark one
                var line = down == 0 && run.Colour != text.Style.Colour && IsDark(run.Colour) ? Colour.White : colour;
                paint.Color = (tint * line).ToSkia();
                Canvas.DrawText(shown, run.X, run.Baseline + down, SKTextAlign.Left, font, paint);
                continue;
            }

            paint.Style = SKPaintStyle.Fill;
            paint.Color = (tint * run.Colour).ToSkia();
            using var shader = run.Colour == run.BottomColour ? null : SKShader.CreateLinearGradient(
                new SKPoint(0, run.Baseline - run.Size * 0.75f), new SKPoint(0, run.Baseline),
                [(tint * run.Colour).ToSkia(), (tint * run.BottomColour).ToSkia()], SKShaderTileMode.Clamp);
            if (shader is not null)
                paint.Color = SKColors.White;
            paint.Shader = shader;
            Canvas.DrawText(shown, run.X, run.Baseline, SKTextAlign.Left, font, paint);
            paint.Shader = null;
        }
    }

    static bool IsDark(Colour colour) => Vector3.Dot(colour.ToLinear(), new(0.21f, 0.72f, 0.07f)) < 0.25f;

    void PaintIcon(in TextRun run, Colour tint, bool shows)
    {
        if (!shows)
            return;

        var side = TextLayout.GetIconSize(run.Size);
        var middle = run.Baseline - run.Size * 0.36f;
        var left = run.X + (run.Width - side) / 2;
        using var filter = CreateColourFilter(Colour.White.WithAlpha(tint.A), 0);
        paint.Style = SKPaintStyle.Fill;
        paint.Color = SKColors.White;
        paint.ColorFilter = filter;
        Canvas.DrawImage(pictures.GetImage(run.Icon!),
            new SKRect(left, middle - side / 2, left + side, middle + side / 2), ChooseSampling(side / run.Icon!.Width), paint);
        paint.ColorFilter = null;
    }

    /// <summary>Paints a slanting band of light over everything that is already painted in an area. The progress of the band goes from 0 (left) to 1
    /// (right).</summary>
    public void PaintShineEffect(in Box2 area, float progress)
    {
        var half = MathF.Max(8, area.Height * 0.3f);
        var slant = area.Height * 0.3f;
        var middle = new Vector2(Maths.Lerp(area.Min.X - half - slant, area.Max.X + half + slant, progress), area.Centre.Y);
        var across = Vector2.Normalize(new(area.Height, -2 * slant)) * half;
        using var band = SKShader.CreateLinearGradient(
            new SKPoint(middle.X - across.X, middle.Y - across.Y), new SKPoint(middle.X + across.X, middle.Y + across.Y),
            [SKColors.White.WithAlpha(0), SKColors.White.WithAlpha(200), SKColors.White.WithAlpha(0)], SKShaderTileMode.Clamp);
        using var light = new SKPaint { Shader = band, BlendMode = SKBlendMode.SrcATop };
        Canvas.DrawRect(ToRect(area), light);
    }
}
