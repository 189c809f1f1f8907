namespace Vantor;

/// <summary>A cache of small pictures of items and categories, so that cards can be shown again without loading.</summary>
public sealed class ItemPictureCache
{
    /// <summary>The maximum number of cached pictures. This is enough for all kinds of items. One picture takes about 150 KB.</summary>
    const int Capacity = 400;

    readonly Dictionary<string, AssetHandle<Picture>> pictures = [];

    /// <summary>The keys of the cached pictures. The picture that was loaded first comes first.</summary>
    readonly Queue<string> loadOrder = [];

    /// <summary>Returns the picture of a kind of item or of a category. The picture may still be loading.</summary>
    /// <param name="getAssetAddress">Returns the address of the picture's asset. Only called if the picture isn't in the cache.</param>
    public static AssetHandle<Picture> GetPicture<T>(string cacheKey, T itemOrCategory, Func<T, string> getAssetAddress)
    {
        var cache = World.Current.GetSingleton<ItemPictureCache>();
        if (cache.pictures.TryGetValue(cacheKey, out var cachedPicture))
            return cachedPicture;

        var isFull = cache.loadOrder.Count == Capacity;
        if (isFull)
            cache.RemoveOldestPicture();

        cache.loadOrder.Enqueue(cacheKey);
        var picture = World.Current.Assets.Load<Picture>(getAssetAddress(itemOrCategory));
        cache.pictures[cacheKey] = picture;
        return picture;
    }

    void RemoveOldestPicture()
    {
        var key = loadOrder.Dequeue();
        if (pictures.Remove(key, out var picture))
            picture.Release();
    }
}
