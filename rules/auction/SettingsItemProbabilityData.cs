namespace Vantor.SettingsData;

/// <summary>One kind of item in a pool, and how likely it is.</summary>
public class SettingsItemProbabilityData
{
    public string itemConfigId = "";
    public float probability;
}
