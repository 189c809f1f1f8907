namespace Vantor;

/// <summary>Pin on the map that sells storage units. It shows how many of the possible items the player has found.</summary>
public class StorageGameplayPin : BaseGameplayPin
{
    /// <summary>The items that can be won at this map pin and that count for its progress.</summary>
    protected List<SettingsItemScriptable> totalItems = [];
    protected int foundItems;

    /// <summary>Returns whether an item counts for the progress that the map pin shows.</summary>
    protected virtual bool IsItemCounted(SettingsItemScriptable item) => true;

    public override void Fill(GameplayPinData pinData, GameplayLocalPinSaveData? saveRecord)
    {
        var maxPlayerLevel = GameData.Get<SettingsPlayerLevelScriptable>().Data.GetMaxLevel();
        totalItems = pinData.GetAllPossibleAuctionItems(maxPlayerLevel).FindAll(IsItemCounted);
        base.Fill(pinData, saveRecord);
    }

    /// <summary>Returns the level of the items. When it rises, the map shows the pin as upgraded. The label shows the number of found items instead.</summary>
    protected override int? GetCurrentPinCountValue() => GetPoolLevelAtLastAuction();

    protected override void SetCountValue()
    {
        foundItems = totalItems.Count(static item => GameData.Catalog.HasDiscoveredItem(item.Data.id));
        SetCommonCountValue(foundItems, totalItems.Count);
    }
}

/// <summary>Map pin for auctions of the contents of old barns. Its progress bar counts only the vehicles among the items that the player has found.</summary>
public class BarnFindGameplayPin : StorageGameplayPin
{
    protected override bool IsItemCounted(SettingsItemScriptable item) => item.Data.IsFrame();

    /// <summary>Shows the number of found items with the icon of a vehicle, because only vehicles are counted.</summary>
    protected override void SetCountValue()
    {
        base.SetCountValue();
        pinReferences.countIcon.Picture = Icons.Get("truck");
    }

    protected override void SetCountBar() => SetCommonCountBar(foundItems, totalItems.Count);
}
