namespace Vantor;

/// <summary>Base of the pins that count the completed collections of one type.</summary>
public abstract class AllOfTypeGameplayPin(CollectionType type) : BaseGameplayPin
{
    protected int totalCollections;

    protected override int? GetCurrentPinCountValue() =>
        DataContainers.Get<RuntimeCollectionsScriptable>().CurrentData.GetAmountCompletedCollectionsByType(type);

    protected override void SetCountValue()
    {
        totalCollections = DataContainers.Get<SettingsCollectionsScriptable>().Data.GetTotalCollectionsByType(type);
        SetCommonCountValue(gameplayPinSaveData.countValue, totalCollections);
    }

    protected override void SetCountBar() => SetCommonCountBar(gameplayPinSaveData.countValue, totalCollections);
}

/// <summary>Pin that sells items of all normal collections.</summary>
public class AllCollectionsGameplayPin() : AllOfTypeGameplayPin(CollectionType.NORMAL);

/// <summary>Pin that sells items of the great collections.</summary>
public class AllBigFivesGameplayPin() : AllOfTypeGameplayPin(CollectionType.BIG_5);

/// <summary>Pin that sells items of one category.</summary>
public class CategoryGameplayPin : BaseGameplayPin
{
    protected override void SetIcon() => ShowIcon(HelperCore.GetCategoryIconAddressableID(gameplayPinData.trackingId));

    protected override void SetNameLabel() => ShowName(HelperCore.GetLocalizedCategory(gameplayPinData.trackingId));
}
