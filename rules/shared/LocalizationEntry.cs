namespace Vantor;

/// <summary>Base class for texts that the server sends in several languages.</summary>
public class LocalizationEntry
{
    public string language = "";
}
