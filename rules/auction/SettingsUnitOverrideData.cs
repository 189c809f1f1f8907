namespace Vantor.SettingsData;

/// <summary>A unit with items of its own.</summary>
public class SettingsUnitOverrideData
{
    public int unit;
    public List<SettingsItemProbabilityData> items = [];
}
