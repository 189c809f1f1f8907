namespace Vantor;

/// <summary>Keeps the small pictures of items and categories that were shown last, so that cards can come and go without loading.</summary>
public sealed class PictureShelf
{
    /// <summary>All kinds of items and more; a picture takes some 150 KB.</summary>
    const int Places = 400;

    readonly Dictionary<string, AssetHandle<Picture>> pictures = [];
    readonly Queue<string> order = [];

    /// <summary>The picture of an item kind or a category, loading or loaded.</summary>
    /// <param name="address">Gives the address when the picture is not on the shelf.</param>
    public static AssetHandle<Picture> Take<T>(string name, T owner, Func<T, string> address)
    {
        var shelf = World.Current.Slot<PictureShelf>();
        if (shelf.pictures.TryGetValue(name, out var known))
            return known;
        if (shelf.order.Count == Places && shelf.pictures.Remove(shelf.order.Dequeue(), out var oldest))
            oldest.Release();
        shelf.order.Enqueue(name);
        return shelf.pictures[name] = World.Current.Assets.Load<Picture>(address(owner));
    }
}
