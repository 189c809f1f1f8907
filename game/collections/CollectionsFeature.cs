namespace Vantor;

/// <summary>Registers the collections building, the album of all items, and the data that both need.</summary>
public sealed class CollectionsFeature : IFeature
{
    public void AddTo(World world)
    {
        world.Scenes.Register(CollectionPages.SceneName, static _ => CollectionsScene.BuildScene());
        ScenePages.AddPage(world,
            new(CollectionPages.MainPage, CollectionsScene.BuildPage) { Scene = CollectionPages.SceneName, KeepsTopBar = true, IsCreatedWithScene = true });
        ScenePages.AddPage(world, new(BuildingPageRegistry.GetPageName(BuildingType.COLLECTION),
            static canvas => RoomRegistry.AddEntrancePage(canvas, CollectionPages.SceneName, CollectionPages.MainPage)));
        ScenePages.AddPage(world, new(CollectionPages.Catalog, CatalogMenuView.Build) { KeepsTopBar = true, CoversCity = true });
        CityMainPage.AddButton(world, CityPageArea.LeftEdge, 20, CatalogNotificationTrigger.AddAlbumButton, CatalogNotificationTrigger.HasEarnedBox);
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
