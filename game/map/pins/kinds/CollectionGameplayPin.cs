namespace Vantor;

/// <summary>Base class for map pins whose progress is the number of found items of one collection.</summary>
public abstract class SingleCollectionGameplayPin : BaseGameplayPin
{
    /// <summary>
    /// The collection whose items the map pin sells, or null if the settings don't contain it. The season's pin has a different collection in each season.
    /// </summary>
    protected CollectionData? collectionData => gameplayPinData.GetCollection();

    protected int collectionItemCount => collectionData?.slotsData.Length ?? 0;

    protected override int? GetCurrentPinCountValue() => gameplayPinData.GetFoundCollectionItemFlags().Count(static isFound => isFound);

    protected override void SetCountValue()
    {
        // shows the saved number of items, so that the player sees it increase in the upgrade animation
        var foundItems = collectionItemCount == 0 ? null : gameplayPinSaveData.countValue;
        SetCommonCountValue(foundItems, collectionItemCount);
    }

    protected override void SetCountBar() => SetCommonCountBar(gameplayPinSaveData.countValue, collectionItemCount);

    protected override void SetNameLabel() => ShowName(gameplayPinData.GetCollectionName());
}

/// <summary>Map pin for auctions with items of one collection. A badge on the pin's sign shows the rarity of the collection.</summary>
public class CollectionGameplayPin : SingleCollectionGameplayPin
{
    public BoxGraphic rarityBgImage = null!;
    public Image rarityIconImage = null!;

    /// <summary>Background styles of the badge, one for each <see cref="Rarity"/> in the order of its values.</summary>
    public BoxStyle[] raritiesBgImages = [];

    public override void UpdatePinVisual()
    {
        base.UpdatePinVisual();
        rarityBgImage.Object.SetActive(collectionData is not null);
        if (collectionData is not null)
            rarityBgImage.Style = raritiesBgImages[(int)collectionData.rarity];
    }
}

/// <summary>
/// Map pin for auctions with items of a collection that is only available for a limited time: the collection of a season or of a special auction.
/// </summary>
public class SpecialGameplayPin : SingleCollectionGameplayPin;
