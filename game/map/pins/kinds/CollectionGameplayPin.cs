namespace Vantor;

/// <summary>Follows one collection.</summary>
public abstract class OneCollectionGameplayPin : BaseGameplayPin
{
    /// <summary>None when no collection has the id that the pin follows.</summary>
    protected CollectionData? collectionData;
    protected int amountCollectionItems;

    protected static RuntimeCollectionScriptableData Collections => Containers.Get<RuntimeCollectionsScriptable>().CurrentData;

    public override void Fill(GameplayPinData pinData, GameplayLocalPinSaveData? saveRecord)
    {
        collectionData = pinData.GetCollection();
        amountCollectionItems = collectionData?.slotsData.Length ?? 0;
        base.Fill(pinData, saveRecord);
    }

    protected override int? GetCurrentPinCountValue() => collectionData is null ? 0 : Collections.GetCollectAmountPlacedItems(collectionData.collectionId);

    protected int CountDiscovered() => collectionData?.slotsData.Count(static slot => Catalog.HasDiscoveredItem(slot.itemConfigId)) ?? 0;

    // the count of its last change is shown, not the present one: the player sees it grow
    protected override void SetCountValue() => SetCommonCountValue(amountCollectionItems == 0 ? null : gameplayPinSaveData.countValue, amountCollectionItems);

    protected override void SetCountBar() => SetCommonCountBar(gameplayPinSaveData.countValue, amountCollectionItems);

    protected override void SetNameLabel() => ShowName(gameplayPinData.GetCollectionName());
}

/// <summary>Sells pieces of one collection, whose rarity colours its sign.</summary>
public class CollectionGameplayPin : OneCollectionGameplayPin
{
    public Shape rarityBgImage = null!;
    public Image rarityIconImage = null!;

    /// <summary>By <see cref="Rarity"/>.</summary>
    public BoxStyle[] raritiesBgImages = [];

    public override void UpdatePinVisual()
    {
        base.UpdatePinVisual();
        rarityBgImage.Object.SetActive(collectionData is not null);
        if (collectionData is not null)
            rarityBgImage.Style = raritiesBgImages[(int)collectionData.rarity];
    }
}

/// <summary>Sells pieces of a set that comes with a season or an occasion.</summary>
public class SpecialGameplayPin : OneCollectionGameplayPin
{
    protected override int? GetCurrentPinCountValue() => gameplayPinData.mapPinType == MapPinType.SEASON ? CountDiscovered() : base.GetCurrentPinCountValue();
}
