namespace Engine;

/// <summary>The location of the folder "content" with the game's data: beside the program or, during development, in one of the folders above it.</summary>
public static class ContentFolder
{
    /// <summary>Returns the path of a folder inside "content". If there is none, returns the path where it should be.</summary>
    public static string Find(string name)
    {
        for (var folder = new DirectoryInfo(AppContext.BaseDirectory); folder is not null; folder = folder.Parent)
            if (Path.Combine(folder.FullName, "content", name) is var path && Directory.Exists(path))
                return path;
        return Path.Combine(AppContext.BaseDirectory, "content", name);
    }
}
