namespace Vantor.RuntimeData;

/// <summary>Further flags of a player.</summary>
[PlayerRecord("ExtrasData")]
public class ExtrasData
{
    public bool hasTasks;
}
