namespace Vantor.SettingsData;

/// <summary>Gives one storage unit of an auction its own list of items.</summary>
public class SettingsUnitOverrideData
{
    public int unit;
    public List<SettingsItemProbabilityData> items = [];
}
