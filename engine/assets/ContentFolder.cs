namespace Engine;

/// <summary>Finds the folder "content", which holds the game's data. It is beside the program or, during development, in one of the folders above
/// it.</summary>
public static class ContentFolder
{
    /// <summary>Returns the path of a folder inside "content". If the folder doesn't exist, returns the path where it should be.</summary>
    public static string GetSubfolderPath(string folderName)
    {
        for (var folder = new DirectoryInfo(AppContext.BaseDirectory); folder is not null; folder = folder.Parent)
        {
            var path = Path.Combine(folder.FullName, "content", folderName);
            if (Directory.Exists(path))
                return path;
        }

        return Path.Combine(AppContext.BaseDirectory, "content", folderName);
    }
}
