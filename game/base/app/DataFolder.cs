namespace Vantor;

/// <summary>The folder in which this device saves the player's files.</summary>
public sealed class DataFolder
{
    string path = "";

    static DataFolder Current => World.Current.GetSingleton<DataFolder>();

    /// <summary>The path of the folder for the player's files. Empty if the game shouldn't save anything.</summary>
    public static string FolderPath
    {
        get => Current.path;
        set => Current.path = value;
    }

    /// <summary>Returns the path of a file in this folder, or an empty text if the game shouldn't save anything.</summary>
    public static string GetFilePath(string name) => FolderPath.Length == 0 ? "" : System.IO.Path.Combine(FolderPath, name);
}
