namespace Vantor;

/// <summary>
/// Points at the next useful button among the collections: a slot or a collection where an item can be placed, or else the way back. It never scrolls the list.
/// </summary>
public sealed class CollectionsNextStepTip : INextStepTip
{
    /// <summary>The button of a visible collection that has an empty slot for one of the player's items.</summary>
    public static SceneObject? FillableCollectionButton => World.Current.Scenes.Find<CollectionsBuildingMenu>() is { isInitialized: true } menu
        ? menu.GetCollectionScrollView().FindPlaceableCell()?.collectionButton.Object : null;

    public static SceneObject? FillableSlotButton =>
        World.Current.Scenes.FindAll<PinCollection>().Find(static pin => pin.GetAddItemObject().IsActiveInHierarchy)?.GetAddItemObject();

    static SceneObject? BackButton => World.Current.Scenes.FindAll<BackButtonUI>().Find(static back => back.button.CanBeTapped)?.Object;

    public TargetObjectSettingsData[]? FindNextStepTargets()
    {
        if (GameData.Pages.HasPopupOpen || GameData.Pages.currentPage != CollectionPageNames.MainPage || IdleTip.FindButtonForEnterKey() is not null)
            return null;
        return (FillableSlotButton ?? FillableCollectionButton ?? BackButton) is { } next
            ? [PointingHandFactory.CreatePointingHandSettings(new LocalTarget { target = next })] : null;
    }
}
