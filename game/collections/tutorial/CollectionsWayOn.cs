namespace Vantor;

/// <summary>A find that has a place among the collections is put there; else there is only the way back.</summary>
public sealed class CollectionsWayOn : IWayOn
{
    static PagesData Pages => Containers.Get<RuntimePagesScriptable>().Data;

    static SceneObject? FreePlace => World.Current.Scenes.FindAll<PinCollection>().Find(static pin => pin.GetAddItemObject().ActiveInHierarchy)?.GetAddItemObject();

    static SceneObject? Back => World.Current.Scenes.FindAll<BackButtonUI>().Find(static back => back.button.IsWithinReach)?.Object;

    public TargetObjectSettingsData[]? Find()
    {
        if (Pages.HasPopupOpen || Pages.currentPage != CollectionPages.Building || WayOnTip.FindButton() is not null)
            return null;
        var wanted = new CollectionTarget { itemTargetType = ItemTargetType.ANY_ITEM };
        var set = wanted.CanGetTarget() && wanted.GetTarget() is { ActiveInHierarchy: true } found ? found : null;
        return (FreePlace ?? set ?? Back) is { } next ? [Glove.On(new LocalTarget { target = next })] : null;
    }
}
