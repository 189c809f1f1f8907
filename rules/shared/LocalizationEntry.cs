namespace Vantor;

/// <summary>Base class for a text in one language that the server sends.</summary>
public class LocalizationEntry
{
    public string language = "";
}
