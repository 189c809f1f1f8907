namespace Vantor.SettingsData;

/// <summary>A weighted list of kinds of items.</summary>
public class SettingsItemPoolData : BaseData
{
    /// <summary>A pool that is switched off gives nothing.</summary>
    public bool enabled;
    public List<SettingsItemProbabilityData> items = [];

    /// <summary>The same kinds with their shares of the whole; all 0 where nothing has a weight.</summary>
    public List<SettingsItemProbabilityData> GetNormalizedProbabilities()
    {
        var sum = (float)items.Sum(static item => (double)item.probability);
        return items.ConvertAll(item => new SettingsItemProbabilityData
        {
            itemConfigId = item.itemConfigId,
            probability = sum > 0 ? item.probability / sum : 0,
        });
    }
}
