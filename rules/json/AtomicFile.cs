namespace Vantor;

/// <summary>Writes a file so that, after a crash, it has either the complete old content or the complete new content.</summary>
public static class AtomicFile
{
    /// <summary>Replaces the content of a file, or creates the file. Also creates its folder.</summary>
    /// <param name="isReadableByOwnerOnly">True for secrets, such as the data that identifies the player.
    /// Only the current user can read the file, and it is written to the disk immediately, so that a power cut can't destroy it.</param>
    public static void Write(string path, ReadOnlySpan<byte> content, bool isReadableByOwnerOnly = false)
    {
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (isReadableByOwnerOnly && !OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;

        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        var unfinishedPath = path + ".new";
        // such a file can remain after a crash; UnixCreateMode would have no effect on it
        File.Delete(unfinishedPath);

        using (var file = new FileStream(unfinishedPath, options))
        {
            file.Write(content);
            file.Flush(flushToDisk: isReadableByOwnerOnly);
        }

        RetryFileOperation(path, () => File.Move(unfinishedPath, path, overwrite: true));
    }

    const int MaxAttempts = 20;
    const int MillisecondsBetweenAttempts = 50;

    /// <summary>Repeats a failing file operation for up to a second, because a virus scanner may lock the file for a moment.</summary>
    static void RetryFileOperation(string path, Action operation)
    {
        for (var attempt = 1; ; attempt++)
        {
            try
            {
                operation();
                return;
            }
            catch (Exception failure) when (CanBeTemporary(failure))
            {
                if (attempt == MaxAttempts)
                    throw StorageException.FromException(failure, path);
            }

            Thread.Sleep(MillisecondsBetweenAttempts);
        }
    }

    /// <summary>Checks whether a file operation can succeed if it is repeated. A missing file or folder stays missing.</summary>
    static bool CanBeTemporary(Exception failure) => failure switch
    {
        FileNotFoundException or DirectoryNotFoundException => false,
        IOException or UnauthorizedAccessException => true,
        _ => false,
    };

    /// <summary>Returns the text of a file, or null if it doesn't exist. If another program has locked the file, tries again for up to a second.</summary>
    /// <exception cref="StorageException">The file still can't be read.</exception>
    public static string? ReadTextIfExists(string path)
    {
        try
        {
            var text = "";
            RetryFileOperation(path, () => text = File.ReadAllText(path));
            return text;
        }
        catch (Exception failure) when (failure is FileNotFoundException or DirectoryNotFoundException)
        {
            return null;
        }
    }

    /// <summary>Renames a damaged file, so that a new one can be created under its name. Files that were renamed earlier are kept.</summary>
    public static void RenameDamagedFile(string path)
    {
        var newPath = path + ".unreadable";
        for (var number = 2; File.Exists(newPath); number++)
            newPath = $"{path}.unreadable{number}";
        File.Move(path, newPath);
    }
}
