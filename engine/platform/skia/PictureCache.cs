using SkiaSharp;

namespace Engine;

/// <summary>A cache of pictures that are converted to the format of the painting library. It keeps those that were used last.</summary>
sealed class PictureCache : IDisposable
{
    /// <summary>The maximum size of the cache in bytes, enough for six pictures of 1280 x 720 pixels.</summary>
    const long MaxBytes = 24 << 20;

    readonly Dictionary<Picture, LinkedListNode<CachedPicture>> entries = [];

    /// <summary>All cached pictures. The one that was used last is at the end.</summary>
    readonly LinkedList<CachedPicture> byLastUse = [];
    readonly List<Picture> queuedPictures = [];
    long byteSize;

    public SKImage GetImage(Picture picture)
    {
        if (!entries.TryGetValue(picture, out var node))
        {
            var image = ConvertToImage(picture);
            return Add(picture, image);
        }

        // now it is the one that was used last
        byLastUse.Remove(node);
        byLastUse.AddLast(node);
        return node.Value.Image;
    }

    /// <summary>Adds a picture to the queue for <see cref="ConvertQueuedPictures"/>, unless the cache already contains it.</summary>
    public void EnqueueForConversion(Picture picture)
    {
        if (!entries.ContainsKey(picture) && !queuedPictures.Contains(picture))
            queuedPictures.Add(picture);
    }

    /// <summary>Converts the queued pictures into images that the Skia library can paint. Several pictures are converted at the same time, on all processor
    /// cores. A single queued picture isn't converted here, but when it is painted.</summary>
    public void ConvertQueuedPictures()
    {
        if (queuedPictures.Count > 1)
            ConvertAndAdd(queuedPictures);
        queuedPictures.Clear();
    }

    void ConvertAndAdd(List<Picture> pictures)
    {
        var images = new SKImage[pictures.Count];
        Parallel.For(0, images.Length, index => images[index] = ConvertToImage(pictures[index]));

        // the cache itself can only be changed by one thread
        for (var index = 0; index < images.Length; index++)
            Add(pictures[index], images[index]);
    }

    /// <summary>Adds an image to the cache, and removes the oldest ones if the cache has become too large.</summary>
    SKImage Add(Picture picture, SKImage image)
    {
        entries[picture] = byLastUse.AddLast(new CachedPicture(picture, image));
        byteSize += GetByteSize(picture);

        // the new image stays, even if it alone is too large
        while (byteSize > MaxBytes && byLastUse.Count > 1)
            Remove(byLastUse.First!);
        return image;
    }

    void Remove(LinkedListNode<CachedPicture> node)
    {
        byLastUse.Remove(node);
        entries.Remove(node.Value.Picture);
        byteSize -= GetByteSize(node.Value.Picture);
        node.Value.Image.Dispose();
    }

    static long GetByteSize(Picture picture) => 4L * picture.Width * picture.Height;

    static SKImage ConvertToImage(Picture picture)
    {
        var info = new SKImageInfo(picture.Width, picture.Height, SkiaConversions.PixelFormat, SKAlphaType.Premul);
        var isInMemory = picture.FilePath is null;
        if (isInMemory)
            return SKImage.FromPixelCopy(info, picture.Pixels);

        using var pixels = SKData.Create(info.BytesSize64);
        PictureFiles.ReadPixels(picture, pixels.Data);
        return SKImage.FromPixels(info, pixels);
    }

    public void Dispose()
    {
        while (byLastUse.First is { } first)
            Remove(first);
    }

    readonly record struct CachedPicture(Picture Picture, SKImage Image);
}
