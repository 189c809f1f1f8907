namespace Vantor;

/// <summary>A cache of small pictures of items and categories, so that cards can be shown again without loading.</summary>
public sealed class ItemPictureCache
{
    /// <summary>The maximum number of cached pictures. This is enough for all kinds of items. One picture takes about 150 KB.</summary>
    const int Capacity = 400;

    readonly Dictionary<string, AssetHandle<Picture>> pictures = [];
    readonly Queue<string> loadOrder = [];

    /// <summary>Returns the picture of a kind of item or of a category. The picture may still be loading.</summary>
    /// <param name="getAssetAddress">Returns the address of the picture's asset. Only called if the picture isn't in the cache.</param>
    public static AssetHandle<Picture> GetPicture<T>(string cacheKey, T itemOrCategory, Func<T, string> getAssetAddress)
    {
        var cache = World.Current.GetSingleton<ItemPictureCache>();
        if (cache.pictures.TryGetValue(cacheKey, out var known))
            return known;

        if (cache.loadOrder.Count == Capacity && cache.pictures.Remove(cache.loadOrder.Dequeue(), out var oldest))
            oldest.Release();
        cache.loadOrder.Enqueue(cacheKey);
        return cache.pictures[cacheKey] = World.Current.Assets.Load<Picture>(getAssetAddress(itemOrCategory));
    }
}
