namespace Vantor.SettingsData;

/// <summary>A list of items with their probabilities, from which auctions draw.</summary>
public class SettingsItemPoolData : BaseData
{
    /// <summary>False if the game may not choose random items from this item pool.</summary>
    public bool enabled;
    public List<SettingsItemProbabilityData> items = [];

    /// <summary>Returns the items with probabilities that add up to 1, or with 0 for all if no item has a probability.</summary>
    public List<SettingsItemProbabilityData> GetNormalizedProbabilities()
    {
        var sum = items.Sum(static item => item.probability);
        return items.ConvertAll(item => new SettingsItemProbabilityData
        {
            itemConfigId = item.itemConfigId,
            probability = sum > 0 ? item.probability / sum : 0,
        });
    }
}
