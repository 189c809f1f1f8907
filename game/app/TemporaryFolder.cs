namespace Vantor.App;

/// <summary>A temporary folder that is deleted when this object is disposed.</summary>
public sealed class TemporaryFolder : IDisposable
{
    public string FolderPath { get; } = Directory.CreateTempSubdirectory("vantor-").FullName;

    public void Dispose() => Directory.Delete(FolderPath, recursive: true);
}
