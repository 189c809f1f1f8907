namespace Vantor.RuntimeData;

/// <summary>Additional flags in the data of a player. The game stores them, but doesn't use them at the moment.</summary>
[PlayerRecord("ExtrasData")]
public class ExtrasData
{
    public bool hasTasks;
}
