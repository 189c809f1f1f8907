namespace Vantor;

/// <summary>The folder in which this device keeps what belongs to the player.</summary>
public sealed class DataFolder
{
    string path = "";

    static DataFolder Now => World.Current.Slot<DataFolder>();

    /// <summary>Empty when nothing is to be kept.</summary>
    public static string Path
    {
        get => Now.path;
        set => Now.path = value;
    }

    /// <summary>The place of one file; empty when nothing is to be kept.</summary>
    public static string File(string name) => Path.Length == 0 ? "" : System.IO.Path.Combine(Path, name);
}
