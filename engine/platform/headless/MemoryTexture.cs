using SkiaSharp;

namespace Engine.Platform;

/// <summary>A texture in main memory, without a graphics card.</summary>
sealed class MemoryTexture(int width, int height) : ITexture
{
    public SKBitmap? Bitmap { get; private set; } = new(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));

    public int Width => width;
    public int Height => height;

    public void UpdatePixels(ReadOnlySpan<byte> pixels, int rowBytes, int x, int y, int width, int height, PixelOrder order)
    {
        if (Bitmap is not { } bitmap)
            return;

        var bitmapPixels = bitmap.GetPixelSpan();
        for (var row = 0; row < height; row++)
        {
            var source = pixels.Slice(row * rowBytes, width * 4);
            var target = bitmapPixels.Slice((y + row) * bitmap.RowBytes + x * 4, width * 4);
            source.CopyTo(target);
            if (order == PixelOrder.Bgra)
                SwapRedAndBlue(target);
        }
    }

    static void SwapRedAndBlue(Span<byte> pixels)
    {
        for (var pixel = 0; pixel < pixels.Length; pixel += 4)
            (pixels[pixel], pixels[pixel + 2]) = (pixels[pixel + 2], pixels[pixel]);
    }

    public Picture ReadPixels() => new(width, height, Bitmap?.GetPixelSpan().ToArray() ?? new byte[width * height * 4]);

    public void Dispose()
    {
        Bitmap?.Dispose();
        Bitmap = null;
    }
}
