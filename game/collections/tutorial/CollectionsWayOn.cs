namespace Vantor;

/// <summary>
/// Points at the next useful button among the collections: a slot or a collection where an item can be placed, or else the way back. It never scrolls the list.
/// </summary>
public sealed class CollectionsWayOn : IWayOn
{
    static PagesData Pages => Containers.Get<RuntimePagesScriptable>().Data;

    /// <summary>The button of a visible collection that has an empty slot for one of the player's items.</summary>
    public static SceneObject? Wanted => World.Current.Scenes.Find<CollectionsBuildingMenu>() is { isInitialized: true } menu ? menu.GetCollectionScrollView().FindWanted()?.collectionButton.Object : null;

    public static SceneObject? FreePlace => World.Current.Scenes.FindAll<PinCollection>().Find(static pin => pin.GetAddItemObject().ActiveInHierarchy)?.GetAddItemObject();

    static SceneObject? Back => World.Current.Scenes.FindAll<BackButtonUI>().Find(static back => back.button.IsWithinReach)?.Object;

    public TargetObjectSettingsData[]? Find()
    {
        if (Pages.HasPopupOpen || Pages.currentPage != CollectionPages.Building || WayOnTip.FindButton() is not null)
            return null;
        return (FreePlace ?? Wanted ?? Back) is { } next ? [Glove.On(new LocalTarget { target = next })] : null;
    }
}
