namespace Vantor;

/// <summary>Base class for map pins whose progress is the number of completed collections of one type.</summary>
public abstract class CollectionTypeGameplayPin(CollectionType type) : BaseGameplayPin
{
    protected int totalCollectionCount;

    protected override int? GetCurrentPinCountValue() =>
        GameData.Collections.GetAmountCompletedCollectionsByType(type);

    protected override void SetCountValue()
    {
        totalCollectionCount = GameData.CollectionSettings.GetTotalCollectionsByType(type);
        SetCommonCountValue(gameplayPinSaveData.countValue, totalCollectionCount);
    }

    protected override void SetCountBar() => SetCommonCountBar(gameplayPinSaveData.countValue, totalCollectionCount);
}

/// <summary>Pin on the map whose auctions contain items of all normal collections.</summary>
public class AllCollectionsGameplayPin() : CollectionTypeGameplayPin(CollectionType.NORMAL);

/// <summary>Pin on the map whose auctions contain items of all Big 5 collections.</summary>
public class AllBigFivesGameplayPin() : CollectionTypeGameplayPin(CollectionType.BIG_5);

/// <summary>Pin on the map whose auctions contain items of one category, such as toys.</summary>
public class CategoryGameplayPin : BaseGameplayPin
{
    protected override void SetIcon() => ShowIcon(HelperCore.GetCategoryIconAddressableID(gameplayPinData.trackingId));

    protected override void SetNameLabel() => ShowName(HelperCore.GetLocalizedCategory(gameplayPinData.trackingId));
}
