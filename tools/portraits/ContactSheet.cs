/// <summary>Combines many pictures into a single one, which shows them side by side.</summary>
static class ContactSheet
{
    public static Picture Draw(Picture[] pictures, int thumbnailSizePixels)
    {
        var columns = GetColumnCount(pictures.Length, thumbnailSizePixels);
        var rows = (pictures.Length + columns - 1) / columns; // rounded up
        using var device = new HeadlessDevice(columns * thumbnailSizePixels, rows * thumbnailSizePixels);
        device.BeginFrame();

        // a background is this pixel, tinted and stretched
        using var whitePixel = device.CreateTexture(width: 1, height: 1);
        whitePixel.UpdatePixels([255, 255, 255, 255], rowBytes: 4, x: 0, y: 0, width: 1, height: 1);
        for (var index = 0; index < pictures.Length; index++)
        {
            var column = index % columns;
            var row = index / columns;

            // the first row is at the top, where y is highest
            var cell = Box2.FromSize(new Vector2(column, rows - 1 - row) * thumbnailSizePixels, new Vector2(thumbnailSizePixels));
            var isLight = (column + row) % 2 == 0;
            var background = Colour.FromHex(isLight ? "EAF1F4" : "DCE7EC");
            device.Draw(new TexturedQuad(whitePixel, cell, Matrix3x2.Identity, background));
            DrawPicture(device, pictures[index], cell.Min, thumbnailSizePixels);
        }

        return device.CaptureScreenshot();
    }

    /// <summary>Returns a number of columns for which the sheet is wider than high, but not wider than 1,600 pixels.</summary>
    static int GetColumnCount(int pictureCount, int thumbnailSizePixels)
    {
        var maxColumns = Math.Max(1, 1600 / thumbnailSizePixels);
        return Math.Clamp((int)MathF.Ceiling(MathF.Sqrt(pictureCount * 1.6f)), 1, maxColumns);
    }

    /// <summary>Draws a picture with the given height. Its width follows from its proportions.</summary>
    static void DrawPicture(HeadlessDevice device, Picture picture, Vector2 position, int heightPixels)
    {
        var texture = device.CreateTexture(picture.Width, picture.Height);
        texture.UpdatePixels(picture.Pixels, picture.Width * 4, 0, 0, picture.Width, picture.Height);
        var size = new Vector2(picture.Width, picture.Height) * (heightPixels / (float)picture.Height);
        device.Draw(new TexturedQuad(texture, Box2.FromSize(position, size)));
    }
}
