namespace Vantor;

/// <summary>Sells storage units; counts what the player has found of all that can lie in them.</summary>
public class StorageGameplayPin : BaseGameplayPin
{
    protected List<SettingsItemScriptable> totalItems = [];
    protected int foundItems;

    /// <summary>Which of the possible finds count here.</summary>
    protected virtual bool Counts(SettingsItemScriptable item) => true;

    public override void Fill(GameplayPinData pinData, GameplayLocalPinSaveData? saveRecord)
    {
        totalItems = pinData.GetAllPossibleAuctionItems(Containers.Get<SettingsPlayerLevelScriptable>().Data.GetMaxLevel()).FindAll(Counts);
        base.Fill(pinData, saveRecord);
    }

    protected override int? GetCurrentPinCountValue() => GetPoolLevelAtLastAuction();

    protected override void SetCountValue()
    {
        foundItems = totalItems.Count(static item => Catalog.HasDiscoveredItem(item.Data.id));
        SetCommonCountValue(foundItems, totalItems.Count);
    }
}

/// <summary>Old barns, in which vehicles wait for somebody.</summary>
public class BarnFindGameplayPin : StorageGameplayPin
{
    protected override bool Counts(SettingsItemScriptable item) => item.Data.IsFrame();

    /// <summary>Its vehicles, among all that lies there.</summary>
    protected override void SetCountValue()
    {
        base.SetCountValue();
        pinReferences.countIcon.Picture = Icons.Get("truck");
    }

    protected override void SetCountBar() => SetCommonCountBar(foundItems, totalItems.Count);
}
