namespace Vantor;

/// <summary>Registers the collections building, the album of all items, and the data that both need.</summary>
public sealed class CollectionsFeature : IFeature
{
    public void AddTo(World world)
    {
        world.Scenes.Register(CollectionPages.Scene, static _ => CollectionsScene.Build());
        ScenePages.Add(world,
            new(CollectionPages.Building, CollectionsScene.BuildPage) { Scene = CollectionPages.Scene, KeepsTopBar = true, IsCreatedWithScene = true });
        ScenePages.Add(world, new(BuildingInteriors.GetPageName(BuildingType.COLLECTION),
            static canvas => Rooms.AddEntrancePage(canvas, CollectionPages.Scene, CollectionPages.Building)));
        ScenePages.Add(world, new(CollectionPages.Catalog, CatalogMenuView.Build) { KeepsTopBar = true, CoversCity = true });
        CityMainPage.AddButton(world, CityPageArea.Left, 20, CatalogNotificationTrigger.Build, CatalogNotificationTrigger.HasEarnedBox);
        PersistentSystems.Add(world,
            static owner => GlobalCollectionUnlockedView.Build(Canvas.Create("new collections", PersistentSystems.RewardsOrder + 1, owner).Object));
        var plan = world.GetSingleton<PreloadScriptablesController.PreloadPlan>();
        plan.Endpoints.Add(new(DataContainers.Get<RuntimeCollectionsScriptable>(),
            EndpointType.GetCollectionInfo, $"{BuildingType.COLLECTION}", PreloadType.NewItemInventoryUpdated));
        plan.Endpoints.Add(new(DataContainers.Get<RuntimeCatalogScriptable>(),
            EndpointType.GetCatalogInfo, $"{GameFeature.CATALOG}", PreloadType.NewItemInventoryUpdated));
        plan.Dependencies.Add(new($"{BuildingType.COLLECTION}", EndpointType.GetCatalogInfo));
    }
}
