namespace Vantor.RuntimeData;

/// <summary>Further flags of a player.</summary>
public class ExtrasData
{
    public bool hasTasks;
}
