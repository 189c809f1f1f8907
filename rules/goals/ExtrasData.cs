namespace Vantor.RuntimeData;

/// <summary>Additional flags of a player.</summary>
[PlayerRecord("ExtrasData")]
public class ExtrasData
{
    public bool hasTasks;
}
