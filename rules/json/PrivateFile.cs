namespace Vantor;

/// <summary>Files that hold a secret.</summary>
public static class PrivateFile
{
    /// <summary>Writes a file that only this user can read; it is there whole or not at all.</summary>
    public static void Write(string path, ReadOnlySpan<byte> content)
    {
        var options = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        var unfinished = path + ".new";
        File.Delete(unfinished);
        using (var file = new FileStream(unfinished, options))
            file.Write(content);
        File.Move(unfinished, path, overwrite: true);
    }
}
