namespace Vantor;

/// <summary>A find that has a place among the collections is put there; else there is only the way back. The list stays where it stands.</summary>
public sealed class CollectionsWayOn : IWayOn
{
    static PagesData Pages => Containers.Get<RuntimePagesScriptable>().Data;

    /// <summary>A collection in view that has a place for a find.</summary>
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
