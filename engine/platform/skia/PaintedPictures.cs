using SkiaSharp;

namespace Engine;

/// <summary>Pictures as the painting library takes them. Those that were painted last stay; any other is made again when it is painted again.</summary>
sealed class PaintedPictures : IDisposable
{
    /// <summary>Bytes: six screens full of pictures.</summary>
    const long Room = 24 << 20;

    readonly record struct Entry(Picture Picture, SKImage Image);

    readonly Dictionary<Picture, LinkedListNode<Entry>> entries = [];

    /// <summary>The one that was painted last is the last.</summary>
    readonly LinkedList<Entry> byUse = [];
    readonly List<Picture> wanted = [];
    long size;

    public SKImage Get(Picture picture)
    {
        if (!entries.TryGetValue(picture, out var node))
            return Add(picture, Make(picture));
        byUse.Remove(node);
        byUse.AddLast(node);
        return node.Value.Image;
    }

    /// <summary>Says that a picture is about to be painted.</summary>
    public void Expect(Picture picture)
    {
        if (!entries.ContainsKey(picture) && !wanted.Contains(picture))
            wanted.Add(picture);
    }

    /// <summary>Makes all that are expected, on all processors.</summary>
    public void MakeExpected()
    {
        if (wanted.Count > 1)
        {
            var images = new SKImage[wanted.Count];
            Parallel.For(0, images.Length, index => images[index] = Make(wanted[index]));
            for (var index = 0; index < images.Length; index++)
                Add(wanted[index], images[index]);
        }
        wanted.Clear();
    }

    SKImage Add(Picture picture, SKImage image)
    {
        entries[picture] = byUse.AddLast(new Entry(picture, image));
        size += SizeOf(picture);
        while (size > Room && byUse.First is { } oldest && oldest != byUse.Last)
            Remove(oldest);
        return image;
    }

    void Remove(LinkedListNode<Entry> node)
    {
        byUse.Remove(node);
        entries.Remove(node.Value.Picture);
        size -= SizeOf(node.Value.Picture);
        node.Value.Image.Dispose();
    }

    static long SizeOf(Picture picture) => 4L * picture.Width * picture.Height;

    static SKImage Make(Picture picture)
    {
        var info = new SKImageInfo(picture.Width, picture.Height, SkiaConversions.Pixels, SKAlphaType.Premul);
        if (picture.File is null)
            return SKImage.FromPixelCopy(info, picture.Pixels);
        using var pixels = SKData.Create(info.BytesSize64);
        PictureFiles.ReadPixels(picture, pixels.Data);
        return SKImage.FromPixels(info, pixels);
    }

    public void Dispose()
    {
        while (byUse.First is { } first)
            Remove(first);
    }
}
