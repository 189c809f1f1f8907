namespace Vantor.App;

/// <summary>A folder that goes when it is disposed of.</summary>
public sealed class PassingFolder : IDisposable
{
    public string Path { get; } = Directory.CreateTempSubdirectory("vantor-").FullName;

    public void Dispose() => Directory.Delete(Path, recursive: true);
}
