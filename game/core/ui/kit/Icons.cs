namespace Vantor.UI.Kit;

/// <summary>Loads the icons of the interface and the pictures of models by name. A missing picture is logged once, and null is returned.</summary>
public static class Icons
{
    const string MaterialPrefix = "models/material_";

    static readonly Dictionary<string, Picture?> loadedPictures = [];

    /// <summary>Maps "kind/name" to a file. Names are only looked up here and never used as paths.</summary>
    static readonly Dictionary<string, string> filesByKey = FindFiles();

    /// <summary>Finds all picture files. The name of a file's folder is its kind.</summary>
    static Dictionary<string, string> FindFiles()
    {
        var found = new Dictionary<string, string>();
        var folder = new DirectoryInfo(ContentFolder.GetSubfolderPath("pictures"));
        if (!folder.Exists)
            return found;

        foreach (var file in folder.EnumerateFiles("*.webp", SearchOption.AllDirectories))
        {
            var kind = file.Directory!.Name;
            found[GetKey(kind, Path.GetFileNameWithoutExtension(file.Name))] = file.FullName;
        }

        // the icon of a material, such as bricks, is the picture of its model
        var materials = found.Where(static entry => entry.Key.StartsWith(MaterialPrefix, StringComparison.Ordinal)).ToArray();
        foreach (var (key, file) in materials)
        {
            var materialName = key[MaterialPrefix.Length..];
            found[GetKey("icons", materialName)] = file;
        }

        return found;
    }

    public static bool HasIcon(string name) => filesByKey.ContainsKey(GetKey("icons", name));

    /// <summary>Returns the icon with this name.</summary>
    public static Picture? Get(string name) => Load("icons", name);

    public static bool HasModelPicture(string model) => filesByKey.ContainsKey(GetKey("models", model));

    /// <summary>Returns the picture of a model, such as an item, person or building. If there is none, returns the picture of a closed box.</summary>
    public static Picture? GetModelPicture(string model) => Load("models", model) ?? Get("inventory");

    static Picture? Load(string kind, string name)
    {
        var key = GetKey(kind, name);
        if (loadedPictures.TryGetValue(key, out var picture))
            return picture;

        if (filesByKey.TryGetValue(key, out var file))
            picture = PictureFiles.Load(file);
        else
            Log.Error($"There is no picture {key}");

        // also stores a missing picture, so that the error is logged only once
        loadedPictures[key] = picture;
        return picture;
    }

    static string GetKey(string kind, string name) => $"{kind}/{name}";
}
