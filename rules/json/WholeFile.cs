namespace Vantor;

/// <summary>Writes files so that a crash leaves the old content or the new, never a part.</summary>
public static class WholeFile
{
    /// <param name="isSecret">Only this user can read it, and no power cut may take it: nothing else proves who the player is.</param>
    public static void Write(string path, ReadOnlySpan<byte> content, bool isSecret = false)
    {
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (isSecret && !OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        var unfinished = path + ".new";
        File.Delete(unfinished);
        using (var file = new FileStream(unfinished, options))
        {
            file.Write(content);
            file.Flush(flushToDisk: isSecret);
        }
        Insist(path, () => File.Move(unfinished, path, overwrite: true));
    }

    const int mostTries = 20;

    /// <summary>A virus scanner may hold a file for a moment.</summary>
    static void Insist(string path, Action attempt)
    {
        for (var tries = 1; ; tries++)
            try
            {
                attempt();
                return;
            }
            catch (Exception failure) when (failure is IOException and not (FileNotFoundException or DirectoryNotFoundException) or UnauthorizedAccessException)
            {
                if (tries == mostTries)
                    throw StorageFault.Of(failure, path);
                Thread.Sleep(50);
            }
    }

    /// <summary>A file's text, or null where there is none. One that another program holds is tried again for a moment.</summary>
    /// <exception cref="StorageFault">It stays out of reach.</exception>
    public static string? ReadText(string path)
    {
        var text = "";
        try
        {
            Insist(path, () => text = File.ReadAllText(path));
        }
        catch (Exception failure) when (failure is FileNotFoundException or DirectoryNotFoundException)
        {
            return null;
        }
        return text;
    }

    /// <summary>Keeps an unreadable file beside the one that will take its place, and beside those that were put aside before.</summary>
    public static void PutAside(string path)
    {
        var place = path + ".unreadable";
        for (var number = 2; File.Exists(place); number++)
            place = $"{path}.unreadable{number}";
        File.Move(path, place);
    }
}
