namespace Vantor;

/// <summary>Registers the collections building, the album of all items, and the data that both need.</summary>
public sealed class CollectionsFeature : IFeature
{
    public void AddTo(World world)
    {
        world.Scenes.Register(CollectionPages.Scene, static _ => CollectionsScene.Build());
        ScenePages.Add(world, new(CollectionPages.Building, CollectionsScene.BuildPage) { Scene = CollectionPages.Scene, KeepsTopBar = true, HearsEvents = true });
        ScenePages.Add(world, new(Interiors.NameOf(BuildingType.COLLECTION), static canvas => Rooms.WayIn(canvas, CollectionPages.Scene, CollectionPages.Building)));
        ScenePages.Add(world, new(CollectionPages.Catalog, CatalogMenuView.Build) { KeepsTopBar = true, IsFull = true });
        CityMainPage.Add(world, CityEdge.Left, 20, CatalogNotificationTrigger.Build, CatalogNotificationTrigger.HasHadBox);
        LastingSystems.Add(world, static owner => GlobalCollectionUnlockedView.Build(Canvas.Create("new collections", LastingSystems.RewardsOrder + 1, owner).Object));
        var plan = world.Slot<PreloadScriptablesController.Plan>();
        plan.Endpoints.Add(new(Containers.Get<RuntimeCollectionsScriptable>(), EndpointType.GetCollectionInfo, $"{BuildingType.COLLECTION}", PreloadType.NewItemInventoryUpdated));
        plan.Endpoints.Add(new(Containers.Get<RuntimeCatalogScriptable>(), EndpointType.GetCatalogInfo, $"{GameFeature.CATALOG}", PreloadType.NewItemInventoryUpdated));
        plan.Dependencies.Add(new($"{BuildingType.COLLECTION}", EndpointType.GetCatalogInfo));
    }
}
