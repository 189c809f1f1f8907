namespace Vantor;

/// <summary>Pin that sells storage units. It counts how many of their possible items the player has found.</summary>
public class StorageGameplayPin : BaseGameplayPin
{
    protected List<SettingsItemScriptable> totalItems = [];
    protected int foundItems;

    /// <summary>Returns whether an item is included in this pin's count.</summary>
    protected virtual bool IsCounted(SettingsItemScriptable item) => true;

    public override void Fill(GameplayPinData pinData, GameplayLocalPinSaveData? saveRecord)
    {
        totalItems = pinData.GetAllPossibleAuctionItems(DataContainers.Get<SettingsPlayerLevelScriptable>().Data.GetMaxLevel()).FindAll(IsCounted);
        base.Fill(pinData, saveRecord);
    }

    protected override int? GetCurrentPinCountValue() => GetPoolLevelAtLastAuction();

    protected override void SetCountValue()
    {
        foundItems = totalItems.Count(static item => Catalog.HasDiscoveredItem(item.Data.id));
        SetCommonCountValue(foundItems, totalItems.Count);
    }
}

/// <summary>Pin that sells old barns. It counts only the vehicles that can be found there.</summary>
public class BarnFindGameplayPin : StorageGameplayPin
{
    protected override bool IsCounted(SettingsItemScriptable item) => item.Data.IsFrame();

    /// <summary>Shows a vehicle icon, because only vehicles are counted.</summary>
    protected override void SetCountValue()
    {
        base.SetCountValue();
        pinReferences.countIcon.Picture = Icons.Get("truck");
    }

    protected override void SetCountBar() => SetCommonCountBar(foundItems, totalItems.Count);
}
