namespace Vantor.App;

/// <summary>A temporary folder that is deleted when this object is disposed.</summary>
public sealed class TemporaryFolder : IDisposable
{
    public string Path { get; } = Directory.CreateTempSubdirectory("vantor-").FullName;

    public void Dispose() => Directory.Delete(Path, recursive: true);
}
