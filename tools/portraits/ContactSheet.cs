/// <summary>Combines many pictures into a single one, which shows them side by side.</summary>
static class ContactSheet
{
    public static Picture Draw(Picture[] pictures, int thumbnailSizePixels)
    {
        var columns = Math.Clamp((int)MathF.Ceiling(MathF.Sqrt(pictures.Length * 1.6f)), 1, Math.Max(1, 1600 / thumbnailSizePixels));
        var rows = (pictures.Length + columns - 1) / columns;
        using var device = new HeadlessDevice(columns * thumbnailSizePixels, rows * thumbnailSizePixels);
        device.BeginFrame();
        using var ground = device.CreateTexture(1, 1);
        ground.UpdatePixels([255, 255, 255, 255], 4, 0, 0, 1, 1);
        for (var index = 0; index < pictures.Length; index++)
        {
            var picture = pictures[index];
            var cell = Box2.FromSize(new Vector2(index % columns, rows - 1 - index / columns) * thumbnailSizePixels, new Vector2(thumbnailSizePixels));
            device.Draw(new TexturedQuad(ground, cell, Matrix3x2.Identity, Colour.FromHex((index % columns + index / columns) % 2 == 0 ? "EAF1F4" : "DCE7EC")));
            var texture = device.CreateTexture(picture.Width, picture.Height);
            texture.UpdatePixels(picture.Pixels, picture.Width * 4, 0, 0, picture.Width, picture.Height);
            device.Draw(new TexturedQuad(texture,
                Box2.FromSize(cell.Min, new Vector2(picture.Width, picture.Height) * (thumbnailSizePixels / (float)picture.Height))));
        }

        return device.CaptureScreenshot();
    }
}
