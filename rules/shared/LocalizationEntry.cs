namespace Vantor;

/// <summary>Base of the texts that the server sends for each language.</summary>
public class LocalizationEntry
{
    public string language = "";
}
