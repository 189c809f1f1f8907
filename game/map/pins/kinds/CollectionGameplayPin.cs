namespace Vantor;

/// <summary>Base of the pins that count the items of one collection.</summary>
public abstract class OneCollectionGameplayPin : BaseGameplayPin
{
    /// <summary>The collection that the pin follows; null if the settings don't have it. For a season pin it changes with the season.</summary>
    protected CollectionData? collectionData => gameplayPinData.GetCollection();

    protected int amountCollectionItems => collectionData?.slotsData.Length ?? 0;

    protected override int? GetCurrentPinCountValue() => gameplayPinData.GetFoundItems().Count(static isFound => isFound);

    // shows the saved count instead of the current one, so that the player sees it grow in the upgrade animation
    protected override void SetCountValue() => SetCommonCountValue(amountCollectionItems == 0 ? null : gameplayPinSaveData.countValue, amountCollectionItems);

    protected override void SetCountBar() => SetCommonCountBar(gameplayPinSaveData.countValue, amountCollectionItems);

    protected override void SetNameLabel() => ShowName(gameplayPinData.GetCollectionName());
}

/// <summary>Pin that sells items of one collection. A badge shows the collection's rarity.</summary>
public class CollectionGameplayPin : OneCollectionGameplayPin
{
    public BoxGraphic rarityBgImage = null!;
    public Image rarityIconImage = null!;

    /// <summary>Indexed by <see cref="Rarity"/>.</summary>
    public BoxStyle[] raritiesBgImages = [];

    public override void UpdatePinVisual()
    {
        base.UpdatePinVisual();
        rarityBgImage.Object.SetActive(collectionData is not null);
        if (collectionData is not null)
            rarityBgImage.Style = raritiesBgImages[(int)collectionData.rarity];
    }
}

/// <summary>Pin that sells items of a seasonal or special collection.</summary>
public class SpecialGameplayPin : OneCollectionGameplayPin;
