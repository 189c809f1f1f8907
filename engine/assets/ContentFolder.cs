namespace Engine;

/// <summary>Finds the game's data: beside the program, or above it while it is being developed.</summary>
public static class ContentFolder
{
    /// <summary>The path of a folder below "content"; where it should be, if it isn't there.</summary>
    public static string Find(string name)
    {
        for (var folder = new DirectoryInfo(AppContext.BaseDirectory); folder is not null; folder = folder.Parent)
            if (Path.Combine(folder.FullName, "content", name) is var path && Directory.Exists(path))
                return path;
        return Path.Combine(AppContext.BaseDirectory, "content", name);
    }
}
