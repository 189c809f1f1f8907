using SkiaSharp;

namespace Engine;

/// <summary>A cache of pictures that are converted to the format of the painting library. It keeps those that were used last.</summary>
sealed class PictureCache : IDisposable
{
    /// <summary>The maximum size of the cache in bytes, enough for six full screens.</summary>
    const long MaxSize = 24 << 20;

    readonly Dictionary<Picture, LinkedListNode<Entry>> entries = [];

    /// <summary>All cached pictures. The one that was used last is at the end.</summary>
    readonly LinkedList<Entry> byUse = [];
    readonly List<Picture> queued = [];
    long size;

    public SKImage Get(Picture picture)
    {
        if (!entries.TryGetValue(picture, out var node))
            return Add(picture, Make(picture));
        byUse.Remove(node);
        byUse.AddLast(node);
        return node.Value.Image;
    }

    /// <summary>Queues a picture that will be painted soon, so that <see cref="ConvertQueued"/> converts it.</summary>
    public void Enqueue(Picture picture)
    {
        if (!entries.ContainsKey(picture) && !queued.Contains(picture))
            queued.Add(picture);
    }

    /// <summary>Converts all queued pictures at the same time, on all processor cores.</summary>
    public void ConvertQueued()
    {
        if (queued.Count > 1)
        {
            var images = new SKImage[queued.Count];
            Parallel.For(0, images.Length, index => images[index] = Make(queued[index]));
            for (var index = 0; index < images.Length; index++)
                Add(queued[index], images[index]);
        }
        queued.Clear();
    }

    SKImage Add(Picture picture, SKImage image)
    {
        entries[picture] = byUse.AddLast(new Entry(picture, image));
        size += SizeOf(picture);
        while (size > MaxSize && byUse.First is { } oldest && oldest != byUse.Last)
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

    readonly record struct Entry(Picture Picture, SKImage Image);
}
