namespace Vantor;

/// <summary>
/// Points at the next useful button among the collections: a slot or a collection where an item can be placed, or else the way back. It never scrolls the list.
/// </summary>
public sealed class CollectionsNextStepTip : INextStepTip
{
    /// <summary>The button of a visible collection that has an empty slot for one of the player's items.</summary>
    public static SceneObject? FillableCollectionButton
    {
        get
        {
            var menu = World.Current.Scenes.Find<CollectionsBuildingMenu>();
            return menu?.isInitialized == true ? menu.GetCollectionScrollView().FindPlaceableCell()?.collectionButton.Object : null;
        }
    }

    /// <summary>The plus button of a slot in the open collection for which the player has the item.</summary>
    public static SceneObject? FillableSlotButton =>
        World.Current.Scenes.FindAll<PinCollection>().Find(static pin => pin.GetAddItemObject().IsActiveInHierarchy)?.GetAddItemObject();

    static SceneObject? BackButton => World.Current.Scenes.FindAll<BackButtonUI>().Find(static back => back.button.CanBeTapped)?.Object;

    public TargetObjectSettingsData[]? FindNextStepTargets()
    {
        var isInCollections = GameData.Pages.currentPage == CollectionPageNames.MainPage && !GameData.Pages.HasPopupOpen;
        if (!isInCollections)
            return null;

        // if a button reacts to the Enter key, the general tip points at that button
        if (IdleTip.FindButtonForEnterKey() is not null)
            return null;

        var nextButton = FillableSlotButton ?? FillableCollectionButton ?? BackButton;
        if (nextButton is null)
            return null;

        var pointingTarget = new LocalTarget { target = nextButton };
        return [PointingHandFactory.CreatePointingHandSettings(pointingTarget)];
    }
}
