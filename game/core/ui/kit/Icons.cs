using Engine;
using Engine.Platform;

namespace Vantor.UI.Kit;

/// <summary>The interface's own small pictures, by name. A missing one is reported once and leaves its place empty.</summary>
public static class Icons
{
    static readonly Dictionary<string, Picture?> loaded = [];
    static readonly string folder = ContentFolder.Find("pictures");

    public static Picture? Get(string name) => Load("icons", name);

    /// <summary>The portrait of a model: an item, a person, a building. A closed box stands in for a missing one.</summary>
    public static Picture? Portrait(string model) => Load("models", model) ?? Get("inventory");

    static Picture? Load(string kind, string name)
    {
        // names come from content and code; whatever else arrives never becomes a path
        if (name.AsSpan().IndexOfAnyExcept(nameLetters) >= 0)
            return null;
        var key = $"{kind}/{name}";
        if (!loaded.TryGetValue(key, out var picture))
            loaded[key] = picture = PictureFiles.Load(Path.Combine(folder, kind, name + ".png"));
        return picture;
    }

    static readonly System.Buffers.SearchValues<char> nameLetters =
        System.Buffers.SearchValues.Create("abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ0123456789_-");
}
