namespace Vantor.SettingsData;

/// <summary>The rewards for discovering kinds of items.</summary>
public class SettingsCatalogData : BaseData
{
    public CatalogMilestoneData[] milestones = [];
}
