namespace Vantor;

/// <summary>Follows one collection.</summary>
public abstract class OneCollectionGameplayPin : BaseGameplayPin
{
    /// <summary>None when no collection has the id that the pin follows. Another season brings another one.</summary>
    protected CollectionData? collectionData => gameplayPinData.GetCollection();

    protected int amountCollectionItems => collectionData?.slotsData.Length ?? 0;

    protected override int? GetCurrentPinCountValue() => gameplayPinData.GetFoundPieces().Count(static isFound => isFound);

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
public class SpecialGameplayPin : OneCollectionGameplayPin;
