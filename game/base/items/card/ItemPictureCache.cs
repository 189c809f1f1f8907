namespace Vantor;

/// <summary>A cache of small pictures of items and categories, so that cards can be shown again without loading.</summary>
public sealed class ItemPictureCache
{
    /// <summary>The number of pictures in the cache. All item kinds fit; one picture takes about 150 KB.</summary>
    const int Capacity = 400;

    readonly Dictionary<string, AssetHandle<Picture>> pictures = [];
    readonly Queue<string> order = [];

    /// <summary>Returns the picture of an item kind or a category, which may still be loading.</summary>
    /// <param name="address">Returns the picture's address. Only called if the picture isn't in the cache.</param>
    public static AssetHandle<Picture> GetPicture<T>(string name, T owner, Func<T, string> address)
    {
        var cache = World.Current.GetSingleton<ItemPictureCache>();
        if (cache.pictures.TryGetValue(name, out var known))
            return known;
        if (cache.order.Count == Capacity && cache.pictures.Remove(cache.order.Dequeue(), out var oldest))
            oldest.Release();
        cache.order.Enqueue(name);
        return cache.pictures[name] = World.Current.Assets.Load<Picture>(address(owner));
    }
}
