namespace Vantor.SettingsData;

/// <summary>One rule that shows or hides an entry of the store.</summary>
public class EntryRulesData
{
    public StoreSettings.BehaviourRules type;
    public StoreSettings.ComparisonType comparisonType;
    public int value;
    public string? extraValue;
}
